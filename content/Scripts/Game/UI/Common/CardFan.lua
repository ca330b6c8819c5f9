-- Several copies of a character's card.
local CardFan = require("Game/UI/Base/View").extend()

function CardFan:ShowSkill(card)
    CS.Vellaro.Tools.TansyTools.Instance:OpenTextTip(self.Say("skill." .. card.id), nil)
end

return CardFan
