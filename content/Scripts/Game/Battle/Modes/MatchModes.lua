-- Battle modes that only change what a match does: it reaches beyond its own cells, or counts for more.
local Battle = require("Game/Battle/Battle")
local TurnModes = require("Game/Battle/Modes/TurnModes")
local Match3 = CS.Vellaro.Match3
local Util, Loader = Match3.Utilities.Match3Util, Match3.Managers.BattleResourceLoader

local MatchModes = {
    -- How many times pieces have matched since the side's move, skill or perk.
    waves = 0,
}

local LINE_SECONDS = 1.1

local SOUNDS = {
    OnArcadeSlashExplode = "VS_mode_slash", OnCrushDownExplode = "VS_mode_crush", OnColorBoomExplode = "VS_mode_colour",
}

-- Without a screen there is nothing to wait for.
local function show(effect, cells, done)
    if Battle.Signals[effect] ~= nil then
        Battle.Raise("OnPlayAudio", SOUNDS[effect])
        Battle.Raise(effect, cells, done)
    else
        done()
    end
end

-- By the slot that is set while the mode is on: show how far the matches reach, call `done`, and return the cells.
local reaches = {}

-- The whole row or column of each match. Two matches side by side don't form a column of their own.
function reaches.OnModeArcadeSlash(level, cells, done)
    local lines, known, hit = nil, {}, {}
    for _, match in ipairs(level.MatchCombos) do
        local swept = Util.GetArcadeRowColumnSplitCells(match.ComboCells)
        lines = lines or swept:GetRange(0, 0)
        for _, line in ipairs(swept) do
            local name = line[0].X .. " " .. line[0].Y .. " " .. line[1].X
            if not known[name] then
                known[name] = true
                lines:Add(line)
                for _, cell in ipairs(line) do
                    hit[#hit + 1] = cell
                end
            end
        end
    end
    show("OnArcadeSlashExplode", lines, done)
    return hit
end

-- Everything below the matches.
function reaches.OnModeCrushDown(level, cells, done)
    local starts, below = Util.GetCellViewBottomStartCellViews(level.GridPresenter, cells, {})
    show("OnCrushDownExplode", starts, done)
    return below
end

-- All pieces of each large match's colour.
function reaches.OnModeColorBoom(level, cells, done)
    local all
    for _, match in ipairs(level.MatchCombos) do
        if match.MatchType ~= Match3.MatchType.Line3 and not (all and all:Contains(match.ComboCells[0])) then
            local alike = Util.GetCellsWithColor(level.GridPresenter, match.ColorType)
            if all then
                all:AddRange(alike)
            else
                all = alike
            end
        end
    end
    if all then
        show("OnColorBoomExplode", all, done)
    else
        done()
    end
    return all
end

-- From the moved pieces to the next ones of their colour.
function reaches.OnModeLaserMatches(level, cells, done)
    local board, effects, hit, lines = level.CellPresenter, level.FXPresenter, {}, {}
    for _, pair in ipairs(Util.GetLaserMatchesStartAndEnd(level.MatchCombos)) do
        local from, to = pair[0], pair[1]
        if pair:Contains(board.MovedCell0) or pair:Contains(board.MovedCell1) then
            for x = from.X, to.X do
                for y = from.Y, to.Y do
                    hit[#hit + 1] = level:GetGrid(x, y)
                end
            end
            if Battle.Alive(effects) then
                lines[#lines + 1] = effects:CreateModeLine_424_LaserMatches(pair)
            end
        end
    end
    if #lines == 0 then
        done()
    else
        Battle.Raise("OnPlayAudio", "VS_mode_laser")
        CS.Vellaro.Tools.TansyTools.Instance:DOLateExec(LINE_SECONDS, function()
            for _, line in ipairs(lines) do
                Loader.Instance:RemoveFX(line)
            end
            done()
        end)
    end
    return hit
end

-- By slot: the multiplier for each piece of a match.
local worths = {}

-- A match that crosses a row contains a column too: its cells begin in the row and end outside it.
function worths.OnModeVerticalMultiple(match)
    local cells = match.ComboCells
    return cells[0].Y ~= cells[cells.Count - 1].Y and 2 or 1
end

function worths.OnModeBoosted(match)
    return match.MatchType ~= Match3.MatchType.Line3 and 3 or 1
end

function worths.OnModeScoreLadder()
    return MatchModes.waves
end

function worths.OnModeRampUp()
    return Battle.Info.GenInfo.Round
end

function worths.OnModeGreenBest(match)
    return match.ColorType == Match3.ColorType.Color3 and 2 or 1
end

function MatchModes.Count(level, plan)
    MatchModes.waves = MatchModes.waves + 1
    for slot, worth in sorted(worths) do
        if Battle.Signals[slot] ~= nil then
            for _, match in ipairs(level.MatchCombos or {}) do
                MatchModes.Multiply(level, match, worth(match))
            end
        end
    end
    for _, match in ipairs(level.MatchCombos or {}) do
        MatchModes.Multiply(level, match, TurnModes.Factor(match.ColorType))
        TurnModes.Meet(match.ColorType)
    end
end

function MatchModes.Multiply(level, match, times)
    if times <= 1 then
        return
    end
    for _, cell in ipairs(match.ComboCells) do
        if cell.MatchItem ~= nil then
            cell.MatchItem.Multiple = cell.MatchItem.Multiple * times
        end
    end
    if Battle.Alive(level.FXPresenter) then
        level.FXPresenter:ShowMultipleTip("x" .. times, match.ComboCells, 1)
    end
end

-- Only the move itself reaches further. If the matches that follow did too, boards would empty themselves.
function MatchModes.Reach(state, plan)
    if not plan.isMove then
        return
    end
    for _, slot in ipairs({ "OnModeArcadeSlash", "OnModeCrushDown", "OnModeColorBoom", "OnModeLaserMatches" }) do
        if Battle.Signals[slot] ~= nil then
            local hit
            state:WaitFor(function(done) hit = reaches[slot](state.level, plan.cells, done) end)
            for _, cell in ipairs(hit or {}) do
                if not plan.cells:Contains(cell) then
                    plan.cells:Add(cell)
                end
            end
        end
    end
end

return MatchModes
