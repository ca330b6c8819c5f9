-- Native views whose settings name a manager ("CardManager", "PerksManager") get their scripts made and released here.
local living = {}

function CreateScriptInstanceByManager(manager, path)
    local instance = require(path).new()
    living[manager] = living[manager] or {}
    living[manager][instance] = true
    return instance
end

-- Once the view's own parameters are in it.
function OnPostCreateScriptInstance(_, instance)
    if instance.OnCreated then
        instance:OnCreated()
    end
end

function DestroyScriptInstanceByManager(manager, instance)
    if living[manager] then
        living[manager][instance] = nil
    end
end
