-- What the store of play money asks. Its answer is told once; then the dialog goes.
local IAPTools = require("Game/Managers/IAPTools")
local Orrin = CS.Orrin
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local StoreDialog = require("Game/UI/Base/View").extend()

function StoreDialog:Ask()
    local view = self.view
    self:Text("window/price", view.Price)
    self:Text("window/purse", self.Say(view.IsShort and "store.short" or "store.doc", IAPTools.Purse()))
    for _, choice in ipairs { "buy", "later", "cancel" } do
        self:Press("window/" .. choice, function() self:Close(choice) end)
    end
    IAPTools.ShowOwed(self, "window/owed")
end

function StoreDialog:Close(choice)
    if self.isClosing then
        return
    end
    self.isClosing = true
    self.window:Play("Close")
    Tools:DOLateExec(self.window:Length("Close"), function() Orrin.EngineObject.Destroy(self.gameObject) end)
    self.view.Answer(choice)
end

function StoreDialog:MobileBackDismiss()
    self:Close("cancel")
    return true
end

return StoreDialog
