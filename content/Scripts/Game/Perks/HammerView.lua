-- The mallet: a tap on any piece bursts it. Special pieces go off as usual.
local Battle = require("Game/Battle/Battle")
local Match3 = CS.Vellaro.Match3
local ItemType = Match3.ItemType
local Vector3 = CS.System.Numerics.Vector3

local THINKING = 1
local WORTH_HITTING = { ItemType.Lightning, ItemType.Bomb, ItemType.HRocket, ItemType.VRocket }

local Hammer = require("Game/Perks/FreePerk").extend { sound = "VS_perks_hammer" }

function Hammer:Work()
    local view = self.selfBehaviour
    view:StartCheckingClick()
    view:ShowTip()
    if Battle.IsOwnTurn() or Battle.Net().IsNetwork then
        return
    end
    view:After(THINKING, function()
        local cell = self:Choose()
        if cell then
            return view:OnNetClickCell({ X = cell.X, Y = cell.Y })
        end
        view:CancelPerks()
    end)
end

function Hammer:Strike(cell)
    local view, level = self.selfBehaviour, Match3.Match3Controller.Instance.LevelPresenter
    self:Confirm()
    view:FadeOutTip()
    -- It swings in from the middle of the board, where the screen has room for it.
    local side = cell.X * 2 < level.GridPresenter.Width and 1 or -1
    self._hammerGo.Transform.LocalScale = Vector3(side, 1, 1)
    self:ShowSymbol(self._hammerGo, cell.Position)
    view:After(self._darkHideDelay, function() level:FadeHideMask(self._startDarkDuration) end)
    view:After(self._explodeDelay, function()
        level.CellPresenter:StrikeCell(cell, function() view:FinishPerks() end, nil)
    end)
end

-- The computer ----------------------------------------------------------------------------------------------------------

-- The strongest special piece that nothing covers.
function Hammer:Choose()
    for _, wanted in ipairs(WORTH_HITTING) do
        for _, cell in ipairs(Match3.Match3Controller.Instance.LevelPresenter.GridPresenter.ExistingCells) do
            local piece = cell.MatchItem
            if piece ~= nil and piece.ItemType == wanted and piece.Cover == nil then
                return cell
            end
        end
    end
end

function Hammer:CheckAIInput()
    return self:Choose() ~= nil
end

return Hammer
