-- List operations, also used by native views of Lua lists. Positions start at 0; -1 means absent.
local TableUtility = {}

function TableUtility.IndexOf(list, value)
    for i = 1, #list do
        if list[i] == value then
            return i - 1
        end
    end
    return -1
end

function TableUtility.ContainsValue(list, value)
    return TableUtility.IndexOf(list, value) >= 0
end

-- Removes the first occurrence of the value; true when there was one.
function TableUtility.RemoveValue(list, value)
    local index = TableUtility.IndexOf(list, value)
    if index < 0 then
        return false
    end
    table.remove(list, index + 1)
    return true
end

function TableUtility.Clear(list)
    for i = #list, 1, -1 do
        list[i] = nil
    end
end

return TableUtility
