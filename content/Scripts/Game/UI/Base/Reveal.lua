-- What the player has won, one thing after the other. It stays until it was collected: those built on it have `Collect()`, which ends
-- with `Close`.
local Vector2, Vector3 = CS.System.Numerics.Vector2, CS.System.Numerics.Vector3
local Orrin = CS.Orrin

local SECONDS_BETWEEN, SECONDS_TO_GROW = 0.12, 0.3
-- Nine things stand in threes, more in fives.
local BIG, SMALL, MOST_BIG = Vector2(250, 260), Vector2(168, 176), 9

local Reveal = require("Game/UI/Base/Window").extend { ways = {} }

function Reveal:MayClose()
    return false
end

-- One thing for each id, with all of its kind. `lists`: lists of things with `id` and `count`.
function Reveal.Join(lists)
    local joined, places = {}, {}
    for _, list in pairs(lists) do
        for _, thing in pairs(list) do
            local place = places[thing.id] or #joined + 1
            places[thing.id] = place
            joined[place] = { id = thing.id, count = thing.count + (joined[place] and joined[place].count or 0) }
        end
    end
    return joined
end

-- `goods`: a list of things with `id` and `count`.
function Reveal:ShowGoods(goods)
    local grid, isBig = self:At("window/goods"):GetComponent(Orrin.GridGroup), #goods <= MOST_BIG
    grid.CellSize, grid.Columns = isBig and BIG or SMALL, isBig and 3 or 5
    self:List("window/goods", goods, function(cell, thing, place)
        cell:Reward(nil, thing.id, thing.count)
        local shape = cell.gameObject.Transform
        shape.LocalScale = Vector3(0, 0, 1)
        shape:ScaleTo(1, SECONDS_TO_GROW):SetEase(Orrin.Ease.OutBack):SetDelay(place * SECONDS_BETWEEN)
    end)
    self:ReadyToCollect()
end

function Reveal:ReadyToCollect()
    self:Press("window/collect", function()
        self:Allow("window/collect", false)
        self:Collect()
    end)
end

return Reveal
