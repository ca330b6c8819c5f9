-- Announces a newer version of the program, once after the start.
local Engine = CS.ZEPHEngine

local NewVersion = {}
local isNewer = false

-- `announcement`: from the entry service's reply.
function NewVersion.Note(own, announcement)
    for _, item in ipairs(announcement and announcement.announcements or {}) do
        if item.type == "version" and (item.content or ""):match("^%d+%.%d+%.%d+$") then
            isNewer = isNewer or Engine.VersionUtility.Compare(Engine.Version(item.content), Engine.Version(own)) > 0
        end
    end
end

function NewVersion.Tell()
    if isNewer then
        isNewer = false
        require("Game/UI/Base/Windows").Push("NewVersion", true)
    end
end

return NewVersion
