-- Adds to the native result of a battle between friends: flags, draws, and a way out if the friend is unreachable.
local Battle = require("Game/Battle/Battle")
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local SECONDS_TO_CONNECT = 4

local Rematch = require("Game/UI/Base/View").extend()

function Rematch:DoStart()
    local view, Info = self.view, Battle.Info
    for image, player in pairs { [view._selfFlagImg] = Info.UserInfo, [view._otherFlagImg] = Info.OpInfo } do
        image.Object:SetActive(player.Flag ~= nil)
        image.Sprite = player.Flag
    end
    if Battle.IsDraw() then
        Tools:SetLocalizedSpriteEvent(view._resultImg, "Game_Draw", "BattleSpriteTable", true)
    end
    Tools:DOLateExec(SECONDS_TO_CONNECT, self.gameObject, function()
        if not CS.Vellaro.Match3.Services.ChatService.Instance.IsConnected then
            for _, part in ipairs { view._topWinImg, view._vspanel, view._nobtn } do
                part:SetActive(true)
            end
        end
    end)
end

return Rematch
