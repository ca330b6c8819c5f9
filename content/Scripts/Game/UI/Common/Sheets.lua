-- Toggles of which exactly one is on, like the tabs of a page.
local Orrin = CS.Orrin
local Sheets = {}

-- `opened(place)`, if given, runs whenever another toggle is switched on. Returns a function that selects one by its place.
function Sheets.In(view, names, opened)
    local toggles = {}
    for place, name in ipairs(names) do
        local toggle = view:At(name):GetComponent(Orrin.Toggle)
        toggles[place] = toggle
        toggle:add_Changed(function(isOn)
            toggle.Interactable = not isOn
            if isOn then
                for other, one in ipairs(toggles) do
                    if other ~= place then
                        one.IsOn = false
                    end
                end
                if opened then
                    opened(place)
                end
            end
        end)
    end
    return function(place) toggles[place].IsOn = true end
end

return Sheets
