-- Asks whether to keep a changed choice of emotes. `answered` gets true or false, or nothing if the player doesn't answer.
local Ask = require("Game/UI/Base/Ask")

local Confirm = Ask.extend()

function Confirm:Fill(answered)
    self.closed = answered
    Ask.Fill(self, { title = self.Say("menu.emotes"), words = self.Say("emotes.unsaved"), yes = self.Say("emotes.keep"), no = self.Say("emotes.drop") })
end

return Confirm
