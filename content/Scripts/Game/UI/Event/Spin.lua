-- The wheels; the program turns them.
local View = require("Game/UI/Base/View")
local Windows = require("Game/UI/Base/Windows")
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance

local Configs, Tools = Match3.Managers.ConfigResourceLoader.Instance, CS.Vellaro.Tools.TansyTools.Instance

local NORMAL, SUPER = 4, 5
local STARS = 10

local Spin = View.extend()

function Spin:Begin(_, isPositive)
    local view = self.view
    self.native = view
    view._normalSpincount, view._superSpincount = Http:GetSpinCount(NORMAL), Http:GetSpinCount(SUPER)
    view.ProductId, view.GoodsId = "pkg299" .. Match3.Defines.ShopItemId.Suffix, 50034
    self:Show("window/rates", Windows.Has("BoxRateView"))
    self:Press("window/rates", function() Windows.Open("BoxRateView") end)
    for _, wheel in ipairs(require("Game/Config/spin_config")) do
        local hub = "window/" .. (wheel.id == SUPER and "super" or "normal") .. "/hub"
        self:Picture(hub .. "/icon", Configs:GetIdConfig(tonumber(wheel.insideRewardcs:match("%d+,(%d+)"))).icon)
        self:Press(hub, function() Tools:OpenTextTip(self.Say("wheel.stars", STARS), nil) end)
    end
    view:Init()
    view:Open(isPositive)
end

function Spin:ShowWheel(isSuper)
    self:Text("window/ribbon/title", self.Say(isSuper and "spin.super" or "spin.normal"))
end

-- Each spin lights one, and the last brings what is in the middle too.
function Spin:ShowStars(lit)
    for _, wheel in ipairs { "normal", "super" } do
        for i = 1, STARS do
            self:Show(("window/%s/hub/star%d/lit"):format(wheel, i), i <= lit)
        end
    end
end

function Spin:DoDestroy()
    View.DoDestroy(self)
    if self.closed then
        self.closed()
    end
end

return Spin
