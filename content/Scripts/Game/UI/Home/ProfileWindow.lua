-- The player's name and picture.
local Lobby = require("Game/Lobby/Lobby")
local Match3, Orrin = CS.Vellaro.Match3, CS.Orrin
local Http = Match3.Services.HttpService.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local SHORTEST, LONGEST = 2, 16

local ProfileWindow = {}
ProfileWindow.__index = ProfileWindow

function ProfileWindow.new()
    return setmetatable({ marks = {} }, ProfileWindow)
end

function ProfileWindow:Open()
    self.avatar = Lobby.AvatarName()
    self.field.Text = Http.LoginResult.nickName
    self.close:add_Clicked(function() Lobby.CloseWindow(self) end)
    self.ok:add_Clicked(function() self:Keep() end)
    for _, row in ipairs(require("Game/Config/avata_config")) do
        if row.avataIcon ~= "" then
            self:AddPicture(row.avataIcon)
        end
    end
    self:ShowChosen()
end

function ProfileWindow:AddPicture(name)
    local picture = Orrin.Templates.Instantiate(self.picture, self.pictures.Transform)
    picture:SetActive(true)
    picture:GetComponent(Orrin.Image).Sprite = Lobby.Avatar(name)
    self.marks[name] = picture:Find("chosen")
    picture:GetComponent(Orrin.Button):add_Clicked(function()
        Lobby.Play("AL_Normal_Click")
        self.avatar = name
        self:ShowChosen()
    end)
end

function ProfileWindow:ShowChosen()
    for name, mark in pairs(self.marks) do
        mark:SetActive(name == self.avatar)
    end
end

function ProfileWindow:Keep()
    local name = self.field.Text:match("^%s*(.-)%s*$")
    local length = utf8.len(name) or 0
    if length < SHORTEST or length > LONGEST then
        self.note.Text = Tools:GetLocalizedString(length < SHORTEST and "rename.fail.doc1" or "rename.fail.doc2")
        return
    end
    self.ok.Interactable = false
    self:KeepName(name, function()
        self:KeepPicture(function() Lobby.CloseWindow(self) end)
    end)
end

function ProfileWindow:Failed(message)
    self.ok.Interactable = true
    self.note.Text = Tools:GetLocalizedString("team.edit.fail.msg")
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
