-- What is drawn how often: the boxes with their cards, which the program lists, and the wheels. The server draws from the same tables.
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

-- All sectors are equally likely; equal prizes count together.
function Rates.Wheels()
    local rows = {}
    for _, wheel in ipairs(require("Game/Config/spin_config")) do
        rows[#rows + 1] = { name = wheel.Name }
        local sectors, places = 0, {}
        for id, count in wheel.outsideRewards:gmatch("%d+,(%d+),(%d+)") do
            local key = id .. "," .. count
            sectors = sectors + 1
            if not places[key] then
                places[key] = { id = tonumber(id), count = tonumber(count), often = 0 }
                rows[#rows + 1] = places[key]
            end
            places[key].often = places[key].often + 1
        end
        for _, prize in pairs(places) do
            prize.chance = ("%.1f%%"):format(100 * prize.often / sectors)
        end
    end
    return rows
end

return Rates
