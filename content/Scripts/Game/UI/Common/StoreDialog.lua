-- The play-money store's question. It reports the answer once, then closes.
local IAPTools = require("Game/Managers/IAPTools")
local View = require("Game/UI/Base/View")
local Wares = require("Game/Lobby/Wares")
local Orrin = CS.Orrin
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance

-- This many goods fit side by side; more are shown smaller.
local MOST = 4.5

local StoreDialog = View.extend()

function StoreDialog:Ask()
    local view = self.view
    self.answer = view.Answer
    -- Whatever fails below, the player can still cancel.
    for _, choice in ipairs { "buy", "later", "cancel" } do
        self:Press("window/" .. choice, function() self:Close(choice) end)
    end
    local id = tonumber(view.Goods)
    local goods = Wares.Goods(id)
    local size = math.min(1, MOST / #goods)
    self:At("window/goods").Transform.LocalScale = CS.System.Numerics.Vector3(size, size, 1)
    self:List("window/goods", goods, function(cell, good)
        cell:Picture("icon", Configs:GetIdConfig(good.id):IconOf(good.count))
        cell:Text("count", good.count > 1 and "x" .. good.count or "")
    end)
    self:Text("window/what", Wares.Name(id))
    self:Text("window/price", view.Price)
    -- Cancelling another payment may bring enough.
    IAPTools.OnPrices(self, function()
        local isShort = view.IsShort()
        self:Text("window/purse", self.Say(isShort and "store.short" or "store.doc", IAPTools.Purse()))
        self:Allow("window/buy", not isShort)
        self:Allow("window/later", not isShort)
    end)
    IAPTools.ShowOwed(self, "window/owed")
    -- The player has paid for an earlier order of the same goods instead.
    self:Listen("OnSoldElsewhere", function(sold)
        if sold == id then
            self:Close("cancel")
        end
    end)
end

function StoreDialog:Close(choice)
    if self.isClosing then
        return
    end
    self.isClosing = true
    self.window:Play("Close")
    Tools:DOLateExec(self.window:Length("Close"), function() Orrin.EngineObject.Destroy(self.gameObject) end)
    self.answer(choice)
end

-- The lobby was loaded again, in another language for instance.
function StoreDialog:DoDestroy()
    View.DoDestroy(self)
    if not self.isClosing then
        self.answer("cancel")
    end
end

function StoreDialog:MobileBackDismiss()
    self:Close("cancel")
    return true
end

return StoreDialog
