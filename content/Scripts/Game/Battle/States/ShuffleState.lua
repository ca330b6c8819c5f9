-- Shuffles the colours. If there is still no move after that, the turn ends instead of shuffling forever.
local Battle = require("Game/Battle/Battle")
local Tools = CS.Vellaro.Tools.TansyTools.Instance
local Vector3 = CS.System.Numerics.Vector3
local Shuffle = require("Game/Battle/States/BaseState").extend { pace = 1 }

local MOST_TRIES, BANNER_SECONDS = 5, 1.25

function Shuffle:Run()
    local isAgain = self.lastEnd ~= nil and CS.Orrin.Time.Step - self.lastEnd < 5
    self.tries = isAgain and self.tries + 1 or 1
    if self.tries > MOST_TRIES then
        CS.Vellaro.Tools.VLDebug.LogWarning("No shuffle gives this board a move")
        self.level.IsTimeup = true
        return self:Send("Available")
    end
    if self.tries == 1 then
        self:Announce()
    end
    self:Wait(self.level:ShuffleItems(false, 0))
    self.lastEnd = CS.Orrin.Time.Step
    self:Send("Next")
end

function Shuffle:Announce()
    local effects = self.level.FXPresenter
    Battle.Raise("OnPlayAudio", "VS_perks_shuffle")
    if Battle.Alive(effects) then
        local loader = CS.Vellaro.Match3.Managers.BattleResourceLoader.Instance
        local banner = loader:CreateFXWithName("FX_Shuffle", self.cells.Transform.Position, Vector3(0, 0, 0), effects.Transform)
        Tools:DOLateExec(BANNER_SECONDS, function()
            if Battle.Alive(effects) then
                effects:RemoveFX(banner)
            end
        end)
    end
end

return Shuffle
