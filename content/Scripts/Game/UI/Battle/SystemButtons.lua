-- Settings and the white flag.
local Kinds = require("Game/Battle/Kinds")

local SystemButtons = require("ZEPHLua/Utility/Class").extend()

-- What giving up costs, where it isn't trophies.
local function price()
    if Kinds.Now().isRound then
        return "cup.giveup"
    elseif CS.Vellaro.Match3.Datas.BattleInfo.UserInfo.ProtectStatus or require("Game/Model/ModelManager").GetInstance():IsTutorialGame() then
        return "kind.giveup"
    end
end

function SystemButtons:Init()
    local view = self.view
    view._netService = CS.Vellaro.Match3.Services.NetService.Instance
    view._match3Controller = CS.Vellaro.Match3.Match3Controller.Instance
    local words = price()
    if words then
        view._exitConfirmPnl:Find("window/words"):GetComponent(CS.Vellaro.Tools.SetLocalizedStringKey).localStringKey = words
    end
    for button, act in pairs({ _exitBtn = "ShowExitPnl", _leaveBtn = "ShureExit", _cancelBtn = "CancelExit", _settingBtn = "OpenSettings" }) do
        view[button]:RemoveAllListeners()
        view[button]:add_Clicked(function()
            local play = CS.Vellaro.Match3.SignalBus.OnPlayAudio
            if play then
                play("AL_Normal_Click")
            end
            view[act](view)
        end)
    end
end

return SystemButtons
