-- Ways into a battle: what both sides bring is known, then everything loads, then the scene opens.
local Match3 = CS.Vellaro.Match3
local Managers = Match3.Managers
local Scenes = CS.Vellaro.Tools.VLSceneManager

local BattleStart = {}

-- `record` is the battle's start record; `playType` says who the opponent is.
function BattleStart.Begin(record, playType)
    local net = Match3.Services.NetService.Instance
    net:Reset()
    net.PlayType = playType
    net:InitBattleInfo(record)
    BattleStart.Open()
end

-- Against the computer. `card` and `perks` are the player's choice; `failed` gets the server's code and words.
function BattleStart.Play(card, perks, failed)
    local param = Match3.Datas.SBattleSignupParam()
    param.cardId = card or 0
    param.itemList = perks
    Match3.Services.HttpService.Instance:RequestLocalBattleInitInfo(param, function(reply)
        local net = Match3.Services.NetService.Instance
        net:Reset()
        net.PlayType = Match3.Services.PlayType.LocalAI
        net:InitLocalBattleInfo(reply)
        BattleStart.Open()
    end, failed, CS.Vellaro.Tools.HttpRetryType.SilentLimitRetry)
end

function BattleStart.Open()
    Managers.BattleResourceLoader.Instance:LoadResource(function()
        Managers.ConfigResourceLoader.Instance:LoadScene("Match3", Scenes.CurSceneName)
    end)
end

return BattleStart
