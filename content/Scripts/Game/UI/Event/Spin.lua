-- The wheels; the program turns them.
local View = require("Game/UI/Base/View")
local Windows = require("Game/UI/Base/Windows")
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance

local NORMAL, SUPER = 4, 5

local Spin = View.extend()

function Spin:Begin(_, isPositive)
    local view = self.view
    self.native = view
    view._normalSpincount, view._superSpincount = Http:GetSpinCount(NORMAL), Http:GetSpinCount(SUPER)
    view.ProductId, view.GoodsId = "pkg299" .. Match3.Defines.ShopItemId.Suffix, 50034
    self:Show("window/rates", Windows.Has("BoxRateView"))
    self:Press("window/rates", function() Windows.Open("BoxRateView") end)
    view:Init()
    view:Open(isPositive)
end

function Spin:DoDestroy()
    View.DoDestroy(self)
    if self.closed then
        self.closed()
    end
end

return Spin
