-- What the player has won, one thing after the other. It stays until it was collected: those built on it have `Collect()`, which ends
-- with `Close`.
local Vector3 = CS.System.Numerics.Vector3
local Orrin = CS.Orrin

local SECONDS_BETWEEN, SECONDS_TO_GROW = 0.12, 0.3

local Reveal = require("Game/UI/Base/Window").extend { ways = {} }

function Reveal:MayClose()
    return false
end

-- `goods`: a list of things with `id` and `count`.
function Reveal:ShowGoods(goods)
    self:List("window/goods", goods, function(cell, thing, place)
        cell:Reward(nil, thing.id, thing.count)
        local shape = cell.gameObject.Transform
        shape.LocalScale = Vector3(0, 0, 1)
        shape:ScaleTo(1, SECONDS_TO_GROW):SetEase(Orrin.Ease.OutBack):SetDelay(place * SECONDS_BETWEEN)
    end)
    self:Press("window/collect", function()
        self:Allow("window/collect", false)
        self:Collect()
    end)
end

return Reveal
