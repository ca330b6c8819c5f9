-- The script side of pieces that have one, from creation to removal.
local ItemManager = {}
local items = {}

function ItemManager.CreateItem(itemType)
    local item = { type = itemType, isOnBoard = false }
    items[#items + 1] = item
    return item
end

function ItemManager.InitItem(item)
    item.isOnBoard = true
end

-- Shown, but not part of the board.
function ItemManager.SimpleInitItem(item)
    item.isOnBoard = false
end

function ItemManager.ResetItem(item)
    item.isOnBoard = false
end

function ItemManager.ReleaseItem(item)
    for i = #items, 1, -1 do
        if items[i] == item then
            table.remove(items, i)
        end
    end
end

function ItemManager.ReleaseAll()
    items = {}
end

return ItemManager
