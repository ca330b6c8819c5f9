-- Shown once, when the first character rests: how to wake it.
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance

local CardTip = require("Game/UI/Base/Window").extend()

-- `tip`: the `card` that rests, and `wake`, which offers to end its rest.
function CardTip:Fill(tip)
    self:Show("window/said/name", false)
    self:Text("window/said/words", self.Say("film.card.doc", self.Say("card." .. tip.card)))
    self:Picture("window/picture", Configs:GetCardConfig(tip.card).icon)
    self:Text("window/buttons/no", self.Say("cards.buy.no"))
    self:Press("window/buttons/no", self.Close)
    self:Text("window/buttons/yes", self.Say("cards.film"))
    self:Press("window/buttons/yes", function()
        self:Close()
        tip.wake()
    end)
end

return CardTip
