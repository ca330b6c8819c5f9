-- A battle's earnings, flying from the character to the counters.
local Goods = require("Game/UI/Base/Goods")
local Orrin = CS.Orrin

local SECONDS_TO_SEE, ASIDE = 0.4, 1.3

local Flight = require("Game/UI/Base/View").extend()

function Flight:Init() end

-- `name`: "coins" or "cups". Returns the seconds until the first arrives; nothing flies if there are fewer than before.
function Flight:Fly(name, isMore)
    local view, isCoins = self.view, name == "coins"
    if not isMore then
        return SECONDS_TO_SEE
    end
    local arrival = Goods.Fly(isCoins and view._coinEndTrans or view._crownEndTrans, isCoins and view._coinStartTrans or view._crownStartTrans,
        isCoins and -ASIDE or ASIDE, SECONDS_TO_SEE, isCoins and "Fly_Coins" or "MC_fly_crown")
    CS.Vellaro.Tools.TansyTools.Instance:DOLateExec(arrival, self.gameObject, function() self:FinishFlyCrown() end)
    return arrival
end

function Flight:OnComplete(done)
    self.done = done
end

function Flight:FinishFlyCrown()
    local done = self.done
    self.done = nil
    if done then
        done()
    end
end

function Flight:GetCoinIconTransform()
    return self.view._coinEndTrans
end

function Flight:DesObj(piece)
    Orrin.EngineObject.Destroy(piece)
end

return Flight
