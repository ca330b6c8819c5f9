-- Shows a friend's picture and the kind of battle in their challenge.
local Challenge = require("Game/Lobby/Challenge")
local Lobby = require("Game/Lobby/Lobby")
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance

local ChallengeView = require("Game/UI/Base/View").extend()

local WORDS = { ["9"] = "friend.doc.rumble", ["11"] = "friend.doc.together" }

-- Runs after the native view, which shows a generic picture.
function ChallengeView:Watch()
    self:Listen("OnRequestFriendMatch", function(data)
        self:Text("question/window/ribbon", self.Say(data.msg == "11" and "team.together" or "friend.title"))
        self:Text("question/window/words", self.Say(WORDS[data.msg] or "friend.doc"))
        self:ShowPicture("question/window/picture", data.icon)
    end)
    self:Listen("OnReplyFriendMatch", function(data) self:ShowPicture("banner/answer/picture", data.icon) end)
end

function ChallengeView:ShowPicture(where, name)
    local picture = (name or "") ~= "" and Configs:GetUserLocalIconImage(name)
    if picture then
        self:At(where):GetComponent(CS.Orrin.Image).Sprite = picture
    end
end

return ChallengeView
