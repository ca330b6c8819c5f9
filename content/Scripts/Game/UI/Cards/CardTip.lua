-- Shown once, when the first character rests: how to wake it.
local Choice = require("Game/Lobby/Choice")
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance

local CardTip = require("Game/UI/Base/Window").extend()

function CardTip:Fill()
    local card = Choice.Card()
    self:Show("window/said/name", false)
    self:Text("window/said/words", self.Say("film.card.doc", self.Say("card." .. card)))
    self:Picture("window/picture", Configs:GetCardConfig(card).icon)
    self:Show("window/buttons/no", false)
    self:Text("window/buttons/yes", self.Say("home.done"))
    self:Press("window/buttons/yes", self.Close)
end

return CardTip
