-- Asks for consent before the first battle, in builds that send reports. Players who disagree leave.
local Orrin, Tools = CS.Orrin, CS.Vellaro.Tools
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance

local Privacy = require("Game/UI/Base/View").extend()

-- `done` runs at once if there is nothing to ask.
function Privacy.Pass(page, done)
    if not Tools.Consent.IsDue then
        return done()
    end
    local script = Orrin.Templates.Instantiate(Configs:GetHomeUIPrefab("PrivacyPolicy"), page.Transform):GetComponent(CS.ZEPHEngine.Lua.LuaObjectBehaviour)
    script:InitBinder()
    script.Table:Ask(done)
end

function Privacy:Ask(done)
    self.view.OnPrivacyAgreed = done
    self:Picture("window/picture", "UI/mail.png")
    self:Show("window/close", false)
    self:Show("window/said/name", false)
    self:Text("window/said/words", self.Say("report.away"))
    self:Text("window/buttons/yes", self.Say("report.yes"))
    self:Text("window/buttons/no", self.Say("report.no"))
    self:Press("window/buttons/yes", function() self.view:OnClickAgree() end)
    self:Press("window/buttons/no", function() self.view:OnClickDisagree() end)
end

return Privacy
