-- Finds teams by part of their name.
local Search = require("Game/UI/Team/Teams").extend { none = "team.search.none", explains = false }

function Search:DoAwake()
    local field = self.view._teamSearchInput
    local function search()
        local word = field.Text:match("^%s*(.-)%s*$")
        if word == "" then
            return field:Focus()
        end
        self:RequestTeamList(word)
    end
    self:Press("go", search)
    field:add_Submitted(search)
end

return Search
