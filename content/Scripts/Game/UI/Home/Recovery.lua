-- An account was found: { name = , avatar = , cups = , coins = }. Is it the player's? Closes with true or false, or nothing
-- without an answer.
local Ask = require("Game/UI/Base/Ask")

local Recovery = Ask.extend()

function Recovery:Fill(account)
    Ask.Fill(self, {
        title = self.Say("recovery.title"), name = account.name, words = self.Say("recovery.doc"), picture = "ConfigImages/" .. account.avatar .. ".png",
        yes = self.Say("recovery.yes"), no = self.Say("recovery.no"),
    })
    self:Text("window/cups", account.cups)
    self:Text("window/coins", account.coins)
end

return Recovery
