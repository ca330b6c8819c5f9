-- What the player has already been shown, by name, so that it isn't repeated. Stored on this device for each player.
local Preferences = CS.Orrin.Preferences
local Http = CS.Vellaro.Match3.Services.HttpService.Instance
local json = require("rapidjson")

local Seen = {}
local owner, names

local function own()
    if owner ~= Http.Uid then
        owner, names = Http.Uid, {}
        local stored = Preferences.GetString(owner .. "Seen")
        for _, name in ipairs(stored ~= "" and json.decode(stored) or {}) do
            names[#names + 1], names[name] = name, true
        end
    end
    return names
end

function Seen.Has(name)
    return own()[name] == true
end

function Seen.Add(name)
    local seen = own()
    if not seen[name] then
        seen[#seen + 1], seen[name] = name, true
        Preferences.SetString(owner .. "Seen", json.encode(json.array({ table.unpack(seen) })))
        Preferences.Save()
    end
end

return Seen
