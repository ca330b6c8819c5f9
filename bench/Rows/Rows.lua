-- The lobby's side of the rows measurement: opens what shows a row, for a player who has it.
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance
local Windows, Due = require("Game/UI/Base/Windows"), require("Game/UI/Base/Due")
local Events, Gifts, Unlock = require("Game/Lobby/Events"), require("Game/Common/LuaGiftManager").GetInstance(), require("Game/Lobby/Unlock")

-- Each returns nothing if there is no window to wait for.
local uses = {}

-- Goods come in a parcel. The day's rules are in the table too.
function uses.id_config(id)
    Http:RefreshInitInfo(function()
        if Due.CommonReward() then
            return Windows.Open("CommonReward")
        end
        Http.InitInfo.modeList = CS.System.Collections.Generic.List(CS.System.Int32)()
        Http.InitInfo.modeList:Add(tonumber(id))
        Windows.Open("DailyMode")
    end)
    return true
end

function uses.gift_config(id)
    local type = require("ZEPHLua/Managers/ConfigManager").GetInstance():GetConfig("gift_config")[tonumber(id)].type
    Gifts:Load(function() Gifts:Open(Gifts:GetGiftData(type)) end)
    return true
end

-- Rankings of the season have a page of their own.
function uses.event_config(id)
    Events.Refresh(function()
        for _, row in ipairs(require("Game/Config/event_config")) do
            if tostring(row.id or row.aid) == id then
                id = row.aid
            end
        end
        for _, side in ipairs(require("Game/UI/Home/Sides")) do
            if side.event == id then
                return Windows.Open(side.window, side.about())
            end
        end
        Windows.Open("SeasonPass")
    end)
    return true
end

function uses.papa_ladder_config(id)
    Events.Refresh(function()
        local look = Events.Get(Events.LADDER).activityInfo.climbId
        if tostring(look) ~= id then
            error("the ladder has look " .. look)
        end
        Windows.Open("PapaLadder", Events.Get(Events.LADDER))
    end)
    return true
end

-- The others are shown with their goods, offers and events.
function uses.popup_config(id)
    local name = require("Game/Config/popup_config")[tonumber(id)].name
    if not Due[name] and not Windows.Has(name) then
        error("nothing is called " .. name)
    end
end

function uses.unlock_config(name)
    Http:RefreshInitInfo(function()
        if not Unlock.IsOpen(name) then
            error(name .. " stays closed")
        end
    end)
end

local Rows = {}

function Rows.Open(table, key)
    return uses[table](key) == true
end

function Rows.Learn()
    require("Game/Tutorial/Lessons").Start()
end

return Rows
