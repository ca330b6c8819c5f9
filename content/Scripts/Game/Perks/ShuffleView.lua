-- The whirl: deals out all colours again, so that the board has a move.
local Match3 = CS.Vellaro.Match3

local FEW_MOVES = 4

local Shuffle = require("Game/Perks/FreePerk").extend { sound = "VS_perks_shuffle" }

function Shuffle:Work()
    local view, battle = self.selfBehaviour, Match3.Match3Controller.Instance
    battle:StopCheckInput()
    view:After(self._tipShowupDelay, function()
        view:ShowTip()
        self:Confirm()
        self:ShowSymbol(self._perksSymbol.Object, battle.LevelPresenter.CellPresenter.Transform.Position)
        view:After(self._shuffleDelay, function() self:Deal(battle.LevelPresenter) end)
    end)
end

function Shuffle:Deal(level)
    local view = self.selfBehaviour
    level:FadeHideMask(self._startDarkDuration)
    view:After(level:ShuffleItems(false, 0) + self._tipHideDelay, function()
        view:FadeOutTip()
        view:FinishPerks()
    end)
end

-- The computer saves it for boards with few moves.
function Shuffle:CheckAIInput()
    return #Match3.Utilities.DetectUtil.DetectPossibleSwaps() <= FEW_MOVES
end

return Shuffle
