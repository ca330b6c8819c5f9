-- A battle without lobby and server, for whoever works on battles: `./play --script Game/Battle/Practice`.
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance
local SECONDS, ROUNDS, STEPS, COLOURS, ENERGY = 30, 3, 2, 5, 12
local NINJA, COWGIRL = 110, 106
local FIRST_FREE_LEVEL = 5

local services = CS.Orrin.SceneObject("Services")
services:KeepAcrossScenes()
services:AddComponent(CS.Vellaro.Tools.CoroutineHelper)

local login = { uid = "practice", nickName = "You" }
Http.LoginResult = login
CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance:ReadConfigs()

Match3.Services.PersistentService.Instance:SaveTutorialLevel(FIRST_FREE_LEVEL)

local record = Match3.Datas.WInitBattleInfoResult()
record.time, record.rounds, record.step, record.colorNum = SECONDS, ROUNDS, STEPS, COLOURS
record.leader, record.random, record.roomNo = login.uid, os.time() % 100000 + 1, "practice"
record.uid, record.nickName, record.robotLevel = "computer", "Rival", 10
record.cardId, record.charge, record.selfCardId, record.selfCharge = COWGIRL, ENERGY, NINJA, ENERGY
require("Game/Battle/BattleStart").Begin(record, Match3.Services.PlayType.LocalAI)
