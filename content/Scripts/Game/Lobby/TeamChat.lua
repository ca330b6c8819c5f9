-- The player's team chat, followed from anywhere in the lobby, and what is new in it.
local json = require("rapidjson")
local Match3 = CS.Vellaro.Match3
local Preferences = CS.Orrin.Preferences
local Http = Match3.Services.HttpService.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance

-- The server's message types.
local ROOM, MESSAGE, WISH, TOO_FAST = 1, 2, 3, 4
local SEEN, MOST = "team_seen", 60
local HELPS, TAKEN = require("Game/Config/CustomData/constant_config").helpsForCard, "team_card"

-- `lines` run from oldest to newest, once the room `isKnown`; `changed(isRoom)`, if set, runs on every change, with `isRoom`
-- when players have come or gone; `unsaid` is a message refused for coming too soon after others.
local TeamChat = { lines = {}, isKnown = false, online = 0, changed = nil, MESSAGE = MESSAGE, WISH = WISH, HELPS = HELPS }

local function tell(isRoom)
    if TeamChat.changed then
        TeamChat.changed(isRoom)
    end
    require("Game/Managers/RedBadgeManager").GetInstance():SettingRedPointState()
end

-- When somebody helps with a wish, it arrives again and replaces its old line.
local function add(line)
    if line.type == WISH then
        for place, other in ipairs(TeamChat.lines) do
            if other.type == WISH and other.data.uid == line.data.uid and other.data.time == line.data.time then
                TeamChat.lines[place] = line
                return
            end
        end
    end
    table.insert(TeamChat.lines, line)
    if #TeamChat.lines > MOST then
        table.remove(TeamChat.lines, 1)
    end
end

local hear = {
    [ROOM] = function(message)
        -- Players who come or go may have joined or left the team.
        if TeamChat.online > 0 and message.online ~= TeamChat.online then
            local Team = require("Game/Lobby/Team")
            Team.Ask(Team.Id(), function() tell() end, function() end)
        end
        TeamChat.online = message.online
        -- Earlier messages arrive when the player enters, but not when others do.
        if message.cache then
            TeamChat.lines, TeamChat.isKnown = {}, true
            for _, text in ipairs(message.cache) do
                add(json.decode(text))
            end
        end
    end,
    [MESSAGE] = add,
    [WISH] = add,
    [TOO_FAST] = function(message)
        TeamChat.unsaid = message.msg
        Tools:OpenTextTip(Tools:GetLocalizedString("team.fast"), nil)
    end,
}

function TeamChat.Listen()
    Match3.Managers.ChatSocketManager.Instance.OnChatProtocol = function(kind, text)
        if hear[kind] then
            hear[kind](json.decode(text))
            tell(kind == ROOM)
        end
    end
    local dots = require("Game/Managers/RedBadgeManager").GetInstance()
    dots:Add("team", TeamChat.HasCard)
    dots:AddNew("team", function() return TeamChat.Unread() > 0 end)
end

function TeamChat.Clear()
    TeamChat.lines, TeamChat.isKnown, TeamChat.online = {}, false, 0
    tell()
end

-- The number of others' lines since the player last looked, and the time of the latest.
function TeamChat.Unread()
    local seen, count, last = tonumber(Preferences.GetString(SEEN, "0")) or 0, 0, 0
    for _, line in ipairs(TeamChat.lines) do
        local time = tonumber(line.sendTime) or 0
        if line.uid ~= Http.LoginResult.uid and time > seen then
            count, last = count + 1, math.max(last, time)
        end
    end
    return count, last
end

-- Whether the player has taken the card they wished for. A wish is identified by its time.
function TeamChat.IsTaken(time)
    return Preferences.GetString(TAKEN) == time
end

function TeamChat.Take(time)
    Preferences.SetString(TAKEN, time)
    require("Game/Managers/RedBadgeManager").GetInstance():SettingRedPointState()
end

-- Whether a card that the player wished for can be collected.
function TeamChat.HasCard()
    for _, line in ipairs(TeamChat.lines) do
        if line.type == WISH and line.uid == Http.LoginResult.uid and #line.data.users >= HELPS and not TeamChat.IsTaken(line.data.time) then
            return true
        end
    end
    return false
end

function TeamChat.See()
    local count, last = TeamChat.Unread()
    if count > 0 then
        Preferences.SetString(SEEN, tostring(last))
        require("Game/Managers/RedBadgeManager").GetInstance():SettingRedPointState()
    end
end

return TeamChat
