-- Some of the new pieces are notes. One that explodes sounds along both diagonals.
local Battle = require("Game/Battle/Battle")
local Match3 = CS.Vellaro.Match3
local Signals, ItemType, Random = Match3.SignalBus, Match3.ItemType, Match3.RandomTool

-- The time the sound takes to run along the diagonals.
local SECONDS, WAVE_SECONDS = 0.35, 1

-- The wave in the piece's colour. Everybody sees their own side in the first one.
local function waveOf(colour)
    local number = colour.Value - 1
    if number <= 2 and not Battle.Net().IsLeader then
        number = 3 - number
    end
    return Match3.Types.FXType["FX_Explode_MusicalNote" .. number]
end

local ModeMusicalNote = require("ZEPHLua/Utility/Class").extend()

function ModeMusicalNote:Init(mode)
    self.convert = function(_, itemType, colour, direction)
        if itemType == ItemType.NormalColor and Random.Range(0, 10000) <= mode.ratio and self:Count() < mode.max then
            itemType = ItemType.MusicalNote
        end
        return itemType, colour, direction
    end
    self.sound = function(cell, diagonals)
        local effects = self.LevelPresenter.FXPresenter
        if Battle.Alive(effects) then
            effects:CreateFX(waveOf(cell.MatchItem.ColorType), cell.Position, WAVE_SECONDS, nil)
            effects:ShowRainbow(cell, diagonals)
        end
        return SECONDS
    end
    Signals.add_OnPreItemCreate(self.convert)
    Signals.add_OnExplodeMusicalNote(self.sound)
end

function ModeMusicalNote:Count()
    local count = 0
    for _, item in ipairs(self.ItemPresenter.Items) do
        count = count + (item.ItemType == ItemType.MusicalNote and 1 or 0)
    end
    return count
end

function ModeMusicalNote:Release()
    Signals.remove_OnPreItemCreate(self.convert)
    Signals.remove_OnExplodeMusicalNote(self.sound)
end

return ModeMusicalNote
