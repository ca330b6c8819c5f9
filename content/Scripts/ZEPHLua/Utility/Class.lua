-- Makes classes for scripts.
--
--     local Tree = Class.extend { height = 1 }          the fields that every tree starts with
--     function Tree:Create(name) self.leaves = {} end   runs in `new`, with its arguments
--     local Oak = Tree.extend()                         inherits from Tree; `Tree.Grow(self)` calls the base method
--     return Oak                                        native code and other scripts call `Oak.new(...)`
local function extend(base, class)
    class.__index = class
    function class.new(...)
        local instance = setmetatable({}, class)
        if class.Create then
            instance:Create(...)
        end
        return instance
    end
    function class.extend(values)
        return extend(class, values or {})
    end
    return setmetatable(class, base)
end

return extend(nil, {})
