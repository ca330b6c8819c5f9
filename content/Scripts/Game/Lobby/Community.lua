-- Places on the web where players meet, from the program's settings: "community": { "Forum": "https://..." }.
local json = require("rapidjson")

local Community = {}

-- A list of { name, address }, sorted by name.
function Community.Links()
    local setting, links = CS.Vellaro.Extensions.VLBuildSettings.Text("community"), {}
    for name, address in pairs(setting ~= "" and json.decode(setting) or {}) do
        links[#links + 1] = { name, address }
    end
    table.sort(links, function(a, b) return a[1] < b[1] end)
    return links
end

return Community
