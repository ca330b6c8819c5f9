-- A battle without lobby and server, for whoever works on battles: `./play --script Game/Battle/Practice`.
require("Game/ScriptManagers")
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance
local SECONDS, ROUNDS, STEPS, COLOURS, ENERGY = 30, 3, 2, 5, 6
local NINJA, COWGIRL = 110, 106
local FIRST_FREE_LEVEL = 5

local Practice = {}

local function begin(login)
    local record = Match3.Datas.WInitBattleInfoResult()
    record.time, record.rounds, record.step, record.colorNum = SECONDS, ROUNDS, STEPS, COLOURS
    record.leader, record.random, record.roomNo = login.uid, os.time() % 100000 + 1, "practice"
    record.uid, record.nickName, record.robotLevel = "computer", "Rival", 10
    record.cardId, record.charge, record.selfCardId, record.selfCharge = COWGIRL, ENERGY, NINJA, ENERGY
    local hammer, column = Match3.Datas.WPerksItem(), Match3.Datas.WPerksItem()
    hammer.itemId, hammer.unlock, column.itemId, column.unlock = 201, true, 203, true
    for _, list in ipairs({ "selfItemArray", "itemArray" }) do
        record[list] = { hammer, column }
    end
    -- No server settles it: the higher score wins, and giving up loses.
    local Signals = Match3.SignalBus
    local function settle(gaveUp)
        local user, op = Match3.Datas.BattleInfo.UserInfo, Match3.Datas.BattleInfo.OpInfo
        local result = Match3.Datas.WBattleOverResult()
        result.myscore, result.oppositeScore, result.star, result.coins = user.Score, op.Score, 3, 10
        result.win = not gaveUp and user.Score > op.Score
        result.wintype = not gaveUp and user.Score == op.Score and require("Game/Battle/Battle").DRAW or 0
        Match3.Match3Controller.Instance.LevelPresenter:HandleEndBattle(result)
    end
    Signals.OnRoundChange = function()
        Signals.OnLeaveBattle = settle
        Signals.OnPressSurrender = function() settle(true) end
    end
    require("Game/Battle/BattleStart").Begin(record, Match3.Services.PlayType.LocalAI)
end

function Practice.DoStart()
    local services = CS.Orrin.SceneObject("Services")
    services:KeepAcrossScenes()
    services:AddComponent(CS.Vellaro.Tools.CoroutineHelper)

    local login = { uid = "practice", nickName = "You" }
    Http.LoginResult = login
    Match3.Services.PersistentService.Instance:SaveTutorialLevel(FIRST_FREE_LEVEL)
    -- The pictures that battles share with the lobby are loaded once; the tables are read anew, as they may have changed.
    local loader = Match3.Managers.ConfigResourceLoader.Instance
    loader:LoadResource(function()
        loader:ReadConfigs()
        begin(login)
    end)
end

return Practice
