-- The mallet: a tap on any piece, and it bursts. A special piece goes off as it always does.
local Battle = require("Game/Battle/Battle")
local Match3 = CS.Vellaro.Match3
local ItemType = Match3.ItemType

local THINKING = 1
local WORTH_HITTING = { ItemType.Lightning, ItemType.Bomb, ItemType.HRocket, ItemType.VRocket }

local Hammer = require("Game/Perks/FreePerk").extend { kind = Match3.Types.PerksType.Hammer, sound = "VS_perks_hammer", isTakenBack = true }

function Hammer:Work()
    self:StartCheckingClick()
    self:FadeTip(1)
    if not Battle.IsOwnTurn() and not Battle.Net().IsNetwork then
        self:Later(THINKING, function()
            local cell = self:Choose()
            if cell then
                return self:Strike(cell)
            end
            self:CancelPerks()
        end)
    end
end

function Hammer:OnClickCell(place)
    local cell = Match3.Utilities.Match3Util.GetCellView(place)
    if cell == nil or cell.MatchItem == nil then
        return
    end
    self:Input("StopCheckInput")
    if not self.isPassive then
        Battle.Net():SyncClickCell(cell.X, cell.Y)
    end
    self:Strike(cell)
end

function Hammer:OnNetClickCell(data)
    local cell = self.level.GridPresenter:GetCellView(data.X, data.Y)
    if cell ~= nil and cell.MatchItem ~= nil then
        self.level:FingerClick(cell.Position, nil)
        self:Strike(cell)
    end
end

function Hammer:Strike(cell)
    self.level:HandleClick(cell.transform)
    self:GiveInputBack()
    self:Confirm()
    self:FadeTip(0)
    self:ShowSymbol(self._hammerGo, cell.Position)
    self:Later(self._darkHideDelay, function() self.level:FadeHideMask(self._startDarkDuration) end)
    self:Later(self._explodeDelay, function()
        self.level.CellPresenter:StrikeCell(cell, function() self:FinishPerks() end, nil)
    end)
end

-- The computer ----------------------------------------------------------------------------------------------------------

-- The strongest special piece that lies bare.
function Hammer:Choose()
    for _, wanted in ipairs(WORTH_HITTING) do
        for _, cell in ipairs(self.level.GridPresenter.ExistingCells) do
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
