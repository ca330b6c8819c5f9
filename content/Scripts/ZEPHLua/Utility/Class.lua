-- The one way to make a class of scripts.
--
--     local Tree = Class.extend { height = 1 }          what every tree begins with
--     function Tree:Create(name) self.leaves = {} end   runs in `new`, with its arguments
--     local Oak = Tree.extend()                         knows all that a tree does; `Tree.Grow(self)` is the tree's own way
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
