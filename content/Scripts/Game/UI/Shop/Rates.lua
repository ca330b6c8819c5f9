-- What is drawn how often: the boxes with their cards, and the wheels. The server draws from the same tables.
local Match3 = CS.Vellaro.Match3
local Configs = Match3.Managers.ConfigResourceLoader.Instance

local INK, WHITE = CS.Orrin.Color.Parse("#2a1657"), CS.Orrin.Color.White

local Rates = require("Game/UI/Base/Window").extend()

function Rates:Fill()
    self:Tabs({ "window/boxes", "window/wheels" }, function(place)
        local rows = place == 1 and self.Boxes() or self.Wheels()
        self:List("window/rows", rows, function(cell, row) self:Row(cell, row) end)
    end)
end

function Rates:Row(cell, row)
    local item = Configs:GetIdConfig(row.id)
    cell:Picture("icon", item.icon)
    cell:Text("name", self.Say(row.name or item.localizeKey) .. (row.count and row.count > 1 and " x" .. row.count or ""))
    cell:At("name"):GetComponent(CS.Orrin.Label).Color = row.chance and INK or WHITE
    cell:Text("chance", row.chance or "")
    cell:Show("head", not row.chance)
end

function Rates.Boxes()
    local rows = {}
    for _, box in ipairs(Configs:GetRateConfigs()) do
        rows[#rows + 1] = { id = box.id }
        for _, card in ipairs(box.rate) do
            rows[#rows + 1] = { id = card.cardId, chance = card.rate }
        end
    end
    return rows
end

-- All sectors are equally likely; equal prizes count together.
function Rates.Wheels()
    local rows = {}
    for _, wheel in ipairs(require("Game/Config/spin_config")) do
        rows[#rows + 1] = { id = wheel.id, name = wheel.Name }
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
