-- Founds a team.
local Team = require("Game/Lobby/Team")
local Http = CS.Vellaro.Match3.Services.HttpService.Instance

local PRICE, SHORTEST = require("Game/Config/CustomData/constant_config").teamPrice, 2

local NewTeam = require("Game/UI/Team/Form").extend()

function NewTeam:Fill()
    local view = self.view
    self:Choose(view._teamIconName, "", Team.OPEN, 0)
    view._creatCoinText.Text = tostring(PRICE)
    self:Press("window/found", self.Found)
    view._teamNameInput:Focus()
end

function NewTeam:Found()
    local form = self:Read()
    form.name = self.view._teamNameInput.Text:match("^%s*(.-)%s*$")
    if (utf8.len(form.name) or 0) < SHORTEST then
        self:Text("window/note", self.Say("rename.fail.doc1"))
        return self.view._teamNameInput:Focus()
    elseif Http.LoginResult.team.coin < PRICE then
        return self:Text("window/note", self.Say("prop.buy.no.Epic.cn"))
    end
    self:Allow("window/found", false)
    Team.Found(form, function()
        self:Close(true)
    end, function(code)
        if self.gameObject:IsValid() then
            self:Allow("window/found", true)
            self:Text("window/note", self.Say(code == 400 and "team.create.fail" or "team.win.msg4"))
        end
    end)
end

return NewTeam
