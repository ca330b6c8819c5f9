-- The player's name and picture.
local Lobby = require("Game/Lobby/Lobby")
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance

local SHORTEST, LONGEST = 2, 16

local ProfileWindow = require("Game/UI/Base/Window").extend()

function ProfileWindow:Fill()
    self.avatar = Lobby.AvatarName()
    self.field.Text = Http.LoginResult.nickName
    self:Press("ok", self.Keep)
    self:ShowPictures()
end

function ProfileWindow:ShowPictures()
    local names = {}
    for _, row in ipairs(require("Game/Config/avata_config")) do
        if row.avataIcon ~= "" then
            names[#names + 1] = row.avataIcon
        end
    end
    self:List("pictures", names, function(picture, name)
        picture:At():GetComponent(CS.Orrin.Image).Sprite = Lobby.Avatar(name)
        picture:Show("chosen", name == self.avatar)
        picture:Press(nil, function()
            self.avatar = name
            self:ShowPictures()
        end)
    end)
end

function ProfileWindow:Keep()
    local name = self.field.Text:match("^%s*(.-)%s*$")
    local length = utf8.len(name) or 0
    if length < SHORTEST or length > LONGEST then
        self:Text("note", self.Say(length < SHORTEST and "rename.fail.doc1" or "rename.fail.doc2"))
        self.field:Focus()
        return
    end
    self:Allow("ok", false)
    self:KeepName(name, function()
        self:KeepPicture(function() self:Close() end)
    end)
end

function ProfileWindow:Failed(message)
    self:Allow("ok", true)
    self:Text("note", self.Say("team.edit.fail.msg"))
    CS.Vellaro.Tools.VLDebug.LogWarning("The profile was not kept: " .. tostring(message))
end

function ProfileWindow:KeepName(name, done)
    if name == Http.LoginResult.nickName then
        return done()
    end
    local param = Match3.Datas.SChangeNickNameParam()
    param.nickName = name
    Http:ChangeNickName(param, function()
        Http.LoginResult.nickName = name
        done()
    end, function(_, message) self:Failed(message) end)
end

function ProfileWindow:KeepPicture(done)
    if self.avatar == Lobby.AvatarName() then
        return done()
    end
    local param = Match3.Datas.SIconFlagParam()
    param.avatar = self.avatar
    Http:ChangeIconFlag(param, function()
        Http.LoginResult.avatar.avatar = param.avatar
        done()
    end, function(_, message) self:Failed(message) end)
end

return ProfileWindow
