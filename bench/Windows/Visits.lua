-- A player who comes to the lobby after each battle, with much that would like to open by itself.
local UIMgr = require("Game/UI/Base/UIMgr").GetInstance()
local Windows, Due, Limits = require("Game/UI/Base/Windows"), require("Game/UI/Base/Due"), require("Game/UI/Base/Limits")
local Search = require("Game/Lobby/Search")

-- How often each is due; all others once in three visits.
local CHANCES = { SeasonEnd = 0.01, CommonReward = 0.1, Offer = 0.3, SuperSale = 0.1, LocalSelect = 0.1, Praise = 1 }
local OFFERS = { CoinGift = true, SuperSale = true, LocalSelect = true }

player = { totalGameCount = 0, currentWinCount = 0, team = { max_cup = 0 } }
local shown = {}

for _, row in ipairs(require("Game/Config/popup_config")) do
    Due[row.name] = function() return math.random() < (CHANCES[row.name] or 0.33) end
end

-- All of them as windows of scripts, so that none needs its template.
function Windows.Push(name)
    UIMgr.queue:PushLuaWindow(name == "Offer" and "CoinGift" or name, -1, false, nil)
end

function UIMgr:OpenPopupWindow_CSharp(name)
    shown[#shown + 1] = name
    if OFFERS[name] then
        Limits.NoteOffer()
    end
end

function UIMgr:IsFree()
    return not Search.IsOpen()
end

local Visits = {}

-- Answers the names of the windows that opened, offers with a star.
function Visits.Play(queue)
    player.totalGameCount = player.totalGameCount + 1
    player.currentWinCount = math.random() < 0.5 and player.currentWinCount + 1 or 0
    player.team.max_cup = player.team.max_cup + player.currentWinCount * 3
    UIMgr.queue, shown = queue, {}
    UIMgr:ShowOne()
    queue.CheckNextCB()
    for i, name in ipairs(shown) do
        shown[i] = OFFERS[name] and name .. "*" or name
    end
    return table.concat(shown, " ")
end

return Visits
