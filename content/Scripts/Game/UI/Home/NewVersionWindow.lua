-- Announces a newer version; the native view opens its page.
local NewVersion = require("Game/UI/Base/Window").extend()

function NewVersion:Fill()
    self.view:Init()
    self:Picture("window/picture", "UI/gift.png")
    self:Text("window/ribbon/title", self.Say("version.title"))
    self:Show("window/said/name", false)
    self:Text("window/said/words", self.Say("version.doc"))
    self:Text("window/buttons/yes", self.Say("version.get"))
    self:Text("window/buttons/no", self.Say("loading.update.cancel"))
    self:Press("window/buttons/no", self.Close)
end

return NewVersion
