-- Starts a battle that a developer has set up, through the test scene.
local BattleStart, Kinds, Practice = require("Game/Battle/BattleStart"), require("Game/Battle/Kinds"), require("Game/Battle/Practice")
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance
local Http = CS.Vellaro.Match3.Services.HttpService.Instance

local EditorBattle = {}

-- `options`: parameters as read by `Game/Battle/Practice`.
function EditorBattle.Play(options)
    local function nothing() end
    BattleStart.stage = {
        Found = nothing,
        Leave = nothing,
        WhenSeen = function(open)
            if Kinds.Now().scene == "Match3" then
                return Configs:LoadScene("TestScene", Configs.CurSceneName)
            end
            EditorBattle.SetEditorDebugBattle()
            open()
        end,
    }
    Http.UserIcon = require("Game/Lobby/Lobby").Avatar()
    Practice.Begin(options)
end

-- Called by the test scene just before it loads the battle's scene.
function EditorBattle.SetEditorDebugBattle()
    Practice.SettleHere()
end

return EditorBattle
