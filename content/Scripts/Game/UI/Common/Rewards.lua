-- Says where granted goods start to fly; the native view does the rest.
local Match3 = CS.Vellaro.Match3
local Datas, SignalBus = Match3.Datas, Match3.SignalBus
local Http = Match3.Services.HttpService.Instance

local Rewards = require("ZEPHLua/Utility/Class").extend()

-- The coins may change even without any among the goods, because the price was paid.
local function book(result)
    local held = result.userProduct
    if held and held.coin >= 0 then
        SignalBus.OnCoinFromServer(held.coin)
    end
end

-- Goods that include a box wait at the server until it has been seen. Where nobody opens boxes, they come at once.
local function unpack(result, kind, give, failed)
    if not result.hasBox or SignalBus.OnOpenBox ~= nil then
        return give(result)
    end
    local param = Datas.SConfirmRewardParam()
    param.type, param.receiveId = kind, result.receiveId
    Http:RequestConfirmReward(param, give, function(code, message)
        if failed then
            failed(code, message)
        end
    end)
end

-- New characters make their entrance once everything has arrived.
function Rewards:Hand(result, kind, done, to, failed)
    local function finish()
        if done then
            done()
        end
        require("Game/UI/Base/UIMgr").GetInstance():GreetCharacters()
    end
    unpack(result, kind, function(given)
        book(given)
        self.view:RewardHandle(given, kind, finish, to, failed)
    end, failed)
end

function Rewards:SendRewardNormal(result, kind, done, from, to, failed)
    self.view._startPositions = nil
    self.view._startTranfore = from or self.view._startPosition
    self:Hand(result, kind, done, to, failed)
end

function Rewards:SendRewardListPosition(result, kind, done, places, to, failed)
    self.view._startPositions = places
    self:Hand(result, kind, done, to, failed)
end

return Rewards
