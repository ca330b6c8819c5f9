-- Asks for a new name. It closes with true if there is one.
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance

local SHORTEST, LONGEST = 2, 20

local ChangeName = require("Game/UI/Base/Window").extend()

function ChangeName:Fill()
    self.field = self.view.ChangeNameInputField
    self.field.Text = Http.LoginResult.nickName
    self:Press("window/ok", self.Keep)
    self.field:add_Submitted(function() self:Keep() end)
    self.field:add_Changed(function() self:Text("window/note", "") end)
    self.field:Focus()
    self.field:SelectAll()
end

-- What is wrong with a name, as a text key.
function ChangeName:Fault(name)
    local length = self.view:GetLength(name)
    return length < SHORTEST and "rename.fail.doc1" or length > LONGEST and "rename.fail.doc2"
        or not name:find("[%a\128-\255]") and "rename.fail.doc3" or nil
end

function ChangeName:Keep()
    local name = self.field.Text:match("^%s*(.-)%s*$")
    local fault = self:Fault(name)
    if fault then
        self:Text("window/note", self.Say(fault))
        self.field:Focus()
    elseif name == Http.LoginResult.nickName then
        self:Close()
    else
        self:Send(name)
    end
end

function ChangeName:Send(name)
    local param = Match3.Datas.SChangeNickNameParam()
    param.nickName = name
    self:Allow("window/ok", false)
    Http:ChangeNickName(param, function()
        Match3.SignalBus.OnChangeNickName(name)
        self:Close(true)
    end, function() self:Refused("window/ok", "team.edit.fail.msg") end)
end

return ChangeName
