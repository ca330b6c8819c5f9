-- The whirl: all colours are dealt out anew, and the board has a move again.
local Match3 = CS.Vellaro.Match3

local FEW_MOVES = 4

local Shuffle = require("Game/Perks/FreePerk").extend { kind = Match3.Types.PerksType.Shuffle, sound = "VS_perks_shuffle" }

function Shuffle:Work()
    self.battle:StopCheckInput()
    self:Later(self._tipShowupDelay, function()
        self:FadeTip(1)
        self:Confirm()
        self:ShowSymbol(self._perksSymbol.Object, self.level.CellPresenter.Transform.Position)
        self:Later(self._shuffleDelay, function() self:Deal() end)
    end)
end

function Shuffle:Deal()
    self.level:FadeHideMask(self._startDarkDuration)
    local seconds = self.level:ShuffleItems(false, 0)
    self:Later(seconds + self._tipHideDelay, function() self:FinishPerks() end)
end

-- The computer keeps it for a board that offers little.
function Shuffle:CheckAIInput()
    return #Match3.Utilities.DetectUtil.DetectPossibleSwaps() <= FEW_MOVES
end

return Shuffle
