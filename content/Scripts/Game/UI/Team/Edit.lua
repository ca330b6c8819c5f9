-- Lets the leader edit the team, except for its name. Closes with true when something has changed.
local Team = require("Game/Lobby/Team")

local Edit = require("Game/UI/Team/Form").extend()

function Edit:Fill(team)
    self.view._teamInfo, self.view._teamNameText.Text = team, Team.Name(team.t_name)
    self:Choose(team.t_icon, team.t_desc or "", team.t_type, team.t_check)
    self:Press("window/ok", self.Keep)
end

function Edit:Keep()
    self:Allow("window/ok", false)
    Team.Change(self:Read(), function()
        self:Close(true)
    end, function() self:Refused("window/ok", "team.edit.fail.msg") end)
end

return Edit
