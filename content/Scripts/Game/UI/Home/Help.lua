-- Everything that explains the game.
local Community = require("Game/Lobby/Community")
local Lessons = require("Game/Tutorial/Lessons")

-- The name of a window, or a function to run instead; then picture and words.
local LINES = {
    { "Welcome", "UI/play.png", "help.film" },
    { Lessons.Practise, "ConfigImages/TutoriaIcon131.png", "help.play" },
    { "Rules", "UI/info.png", "help.rules" },
    { "Community", "UI/friends.png", "help.community", isThere = function() return #Community.Links() > 0 end },
}
local HEAD, LINE = 196, 194

local Help = require("Game/UI/Base/Window").extend()

function Help:Fill()
    local there = {}
    for _, line in ipairs(LINES) do
        if not line.isThere or line.isThere() then
            there[#there + 1] = line
        end
    end
    self:At("window").Rect.Height = HEAD + LINE * #there
    self:List("lines", there, function(cell, line)
        local way, picture, words = table.unpack(line)
        cell:Picture("seat/icon", picture)
        cell:Text("name", self.Say(words))
        cell:Press(nil, function()
            if type(way) == "string" then
                self:GiveWay(way)
            else
                self:Close()
                way()
            end
        end)
    end)
end

return Help
