-- What the store of play money asks. Its answer is told once; then the dialog goes.
local Orrin = CS.Orrin
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local StoreDialog = require("Game/UI/Base/View").extend()

function StoreDialog:Ask()
    local view = self.view
    self:Text("window/price", view.Price)
    self:Text("window/purse", self.Say("store.doc", ("$%.2f"):format(view.Purse)))
    for _, choice in ipairs { "buy", "later", "cancel" } do
        self:Press("window/" .. choice, function() self:Close(choice) end)
    end
    self:ShowOwed()
end

-- The oldest payment that was put off.
function StoreDialog:ShowOwed()
    local view = self.view
    local isOwing = view.Owed.Count > 0
    self:Show("window/owed", isOwing)
    if isOwing then
        local owed = view.Owed[0]
        self:Text("window/owed/what", self.Say("store.owed", owed.price))
        for name, pays in pairs { pay = true, drop = false } do
            self:Press("window/owed/" .. name, function()
                view.Settle(owed, pays)
                self:ShowOwed()
            end)
        end
    end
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
