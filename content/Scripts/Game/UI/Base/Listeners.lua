-- Functions that run whenever something has changed. Each belongs to an object and is forgotten with it, so that closed pages
-- don't stay in memory. An error in one doesn't keep the news from the others.
local Guard = CS.Orrin.Guard

local Listeners = require("ZEPHLua/Utility/Class").extend()

function Listeners:Create()
    self.all = {}
end

function Listeners:Add(object, listener)
    self:Forget()
    self.all[#self.all + 1] = { object = object, run = listener }
end

function Listeners:Tell()
    self:Forget()
    for _, one in ipairs { table.unpack(self.all) } do
        if one.object:IsValid() then
            Guard.Run(one.run)
        end
    end
end

function Listeners:Forget()
    for i = #self.all, 1, -1 do
        if self.all[i].object:IsNull() then
            table.remove(self.all, i)
        end
    end
end

return Listeners
