-- What a look does in a battle.
local SkinInfo = require("Game/UI/Base/Window").extend()

function SkinInfo:Fill()
    self:Show("window/buttons/no", false)
    self:Text("window/buttons/yes", self.Say("home.done"))
    self:Press("window/buttons/yes", self.Close)
end

-- Called by native code with the look to show.
function SkinInfo:onRefreshSkinUI(skin)
    self:Text("window/said/name", self.Say(skin.name_id))
    self:Text("window/said/words", self.Say("looks.type" .. skin.skin_type, skin.param1))
    self:Picture("window/picture", skin.skin_portrait)
end

return SkinInfo
