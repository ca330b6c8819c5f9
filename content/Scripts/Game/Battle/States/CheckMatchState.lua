-- Checks whether swapping two pieces makes a match. A skill may also ask for the existing matches, without a swap.
local Battle = require("Game/Battle/Battle")
local Guests = require("Game/Battle/Modes/Guests")
local Matches = require("Game/Battle/Matches")
local CheckMatch = require("Game/Battle/States/BaseState").extend { pace = 1 }

function CheckMatch:Run()
    local level, cells = self.level, self.cells
    Battle.isMoveOpen = true
    if level.IsStraightCheckMatch then
        level.IsStraightCheckMatch = false
        cells:ResetMovedCells()
        return self:Send(Matches.Find(level) and "Match" or "Unmatch")
    end

    level.IsExChange = false
    local outcome = self:WaitFor(function(done)
        cells:SwapCells(function() done("Back") end, function() done("Swapped") end, function() done("MergeSpecial") end)
    end)
    if outcome == "Swapped" and Guests.GoesOff(cells) then
        outcome = "MergeSpecial"
    end
    if outcome == "Back" and Battle.Alive(level.FXPresenter) then
        level.FXPresenter:ShakeItems({ cells.MovedCell0, cells.MovedCell1 })
    end
    if outcome ~= "Swapped" then
        return self:Send(outcome)
    end
    if not Matches.Find(level) then
        return self:Send("Unmatch")
    end
    Battle.Raise("OnPauseTime")
    self:DoubleScore()
    self:AskCarnation()
    Battle.AcceptMove(self.agent, level.MatchCombos)
    self:Send("Match")
end

-- An armed perk doubles the match that the player made with the moved pieces.
function CheckMatch:DoubleScore()
    if Battle.Signals.OnDoubleScore == nil then
        return
    end
    Battle.Raise("OnDoubleScore")
    for _, match in ipairs(self.level.MatchCombos) do
        local isMoved = match.ComboCells:Contains(self.cells.MovedCell0) or match.ComboCells:Contains(self.cells.MovedCell1)
        for _, cell in ipairs(match.ComboCells) do
            if isMoved and cell.MatchItem ~= nil then
                cell.MatchItem.Multiple = cell.MatchItem.Multiple * 2
            end
        end
    end
end

-- The carnation's skill adds its own cells; the matches that it takes over leave no special piece.
function CheckMatch:AskCarnation()
    if Battle.Signals.OnSkillCarnation == nil then
        return
    end
    local extra, taken = self:WaitFor(function(done)
        Battle.Raise("OnSkillCarnation", self.level.MatchCombos, done)
    end)
    if extra ~= nil then
        self.level.ExplodeWithMatchCells:AddRange(extra)
    end
    Matches.taken = taken
end

return CheckMatch
