-- The odds of each draw: the boxes with their cards, listed by the program, and the wheels. The server uses the same tables.
local Numbers = CS.Vellaro.Tools.LocalNumbers

local Rates = require("Game/UI/Base/Window").extend()

function Rates:Fill()
    self:Press("window/boxes", function() self.view:OpenView("shop") end)
    self:Press("window/wheels", function() self.view:OpenView("wheels") end)
end

function Rates:ShowTab(isBoxes)
    self:Show("window/boxes/lit", isBoxes)
    self:Show("window/wheels/lit", not isBoxes)
end

function Rates:RefreshShopRate()
    self.view:ShopPageRate()
end

function Rates:SpinPageView()
    if self.hasWheels then
        return
    end
    self.hasWheels = true
    self:List("window/wheelPage/rows", self.Wheels(), function(cell, row)
        local item = cell.gameObject:GetComponent(CS.Vellaro.Match3.Views.SpinRateItem)
        if row.chance then
            item:Init(row.id, row.count, row.chance)
        else
            item:InitTipText(self.Say(row.name))
        end
    end)
end

-- All places of a ring are equally likely; equal prizes count together.
local function addRing(rows, name, prizes)
    rows[#rows + 1] = { name = name }
    local places, byPrize = 0, {}
    for id, count in prizes:gmatch("%d+,(%d+),(%d+)") do
        local key = id .. "," .. count
        places = places + 1
        if not byPrize[key] then
            byPrize[key] = { id = tonumber(id), count = tonumber(count), often = 0 }
            rows[#rows + 1] = byPrize[key]
        end
        byPrize[key].often = byPrize[key].often + 1
    end
    for _, prize in pairs(byPrize) do
        prize.chance = Numbers.Percent(prize.often / places, 1)
    end
end

function Rates.Wheels()
    local rows = {}
    for _, wheel in ipairs(require("Game/Config/spin_config")) do
        addRing(rows, wheel.Name, wheel.outsideRewards)
        addRing(rows, "wheel.ring", wheel.insideRewardcs)
    end
    return rows
end

return Rates
