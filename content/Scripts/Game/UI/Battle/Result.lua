-- Who won, with the score and what it brought. Its button leads back to the lobby.
local Battle = require("Game/Battle/Battle")
local Orrin = CS.Orrin
local Vector3 = CS.System.Numerics.Vector3

local FANFARE_SECONDS = 3.5

local Result = require("ZEPHLua/Utility/Class").extend()

function Result:Init()
    self.view:Close()
    self.ok:RemoveAllListeners()
    self.ok:add_Clicked(function()
        self.ok.Interactable = false
        Battle.Raise("OnPlayAudio", "AL_Normal_Click")
        Battle.Raise("OnResult")
    end)
end

function Result:ShowWin()
    self:Show("battle.result.win", "UI/ribbon-blue.png", "VS_win")
end

function Result:ShowLose()
    if Battle.IsDraw() then
        self:Show("battle.result.draw", "UI/ribbon-violet.png", "VS_win")
    else
        self:Show("battle.result.lose", "UI/ribbon-red.png", "VS_lose")
    end
end

function Result:ShowFriendResult()
    if Battle.Info.UserInfo.IsWin then self:ShowWin() else self:ShowLose() end
end

function Result:Show(title, ribbon, sound)
    local result, user, other = Battle.Info.EndInfo, Battle.Info.UserInfo, Battle.Info.OpInfo
    self.title.Text = CS.Vellaro.Tools.TansyTools.Instance:GetLocalizedString(title)
    self.ribbon.Sprite = Orrin.Assets.Load(Orrin.Sprite, ribbon)
    for side, player in pairs({ user = user, other = other }) do
        self[side .. "Score"].Text = tostring(player.Score)
        self[side .. "Name"].Text = player.NickName or ""
        self[side .. "Icon"].Object:SetActive(player.Icon ~= nil)
        self[side .. "Icon"].Sprite = player.Icon
    end
    self.coins.Text = "+" .. (result and result.coins or 0)
    self.cups.Text = string.format("%+d", result and result.rewardCup or 0)
    self.ok.Interactable = true
    self.view:Open()
    self.window:Play("Default")
    self:Announce(sound)
    self:ShowStars(user.IsWin and result and result.star or 0)
end

-- The music steps back for it.
function Result:Announce(sound)
    Battle.Raise("OnLowerMusic")
    Battle.Raise("OnPlayAudio", sound)
    CS.Vellaro.Tools.TansyTools.Instance:DOLateExec(FANFARE_SECONDS, function()
        Battle.Raise("OnHigherMusic")
    end)
end

function Result:ShowStars(count)
    for i = 1, 3 do
        local full = self.stars:Find(i .. "/full")
        full:SetActive(false)
        if i <= count then
            CS.Vellaro.Tools.TansyTools.Instance:DOLateExec(0.25 + i * 0.22, self.stars, function()
                full:SetActive(true)
                full.Transform.LocalScale = Vector3(2.2, 2.2, 1)
                full.Transform:ScaleTo(Vector3(1, 1, 1), 0.18)
            end)
        end
    end
end

return Result
