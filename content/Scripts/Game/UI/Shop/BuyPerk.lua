-- A perk in two pack sizes. A perk that was bought goes into the next battle if a place is free.
local Choice = require("Game/Lobby/Choice")
local Shop = require("Game/Lobby/Shop")

local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance

local MOST_PERKS = 2
-- The larger pack comes after the template and the smaller one.
local LARGE = 2

local BuyPerk = require("Game/UI/Base/Window").extend()

function BuyPerk:Fill(perk)
    self:Text("window/ribbon/title", self.Say(Configs:GetIdConfig(perk.id).localizeKey))
    self:Text("window/about", self.Say("item.info.guide" .. perk.id))
    self.view:Init()
    self.view.OnCloseBuyProp = function() self:Close() end
    self.view.OnCoinPay = function(isMissing)
        if isMissing then
            Shop.MissCoins()
        end
    end
    self.view.OnBuySuccess = function()
        self.Sound("MC_coins")
        local chosen = Choice.Perks()
        if #chosen < MOST_PERKS then
            chosen[#chosen + 1] = perk.id
            Choice.SetPerks(chosen)
        end
    end
    self.view:ShowIten(perk)
    local saved = 1 - perk.item2_price / perk.item2_count / (perk.item1_price / perk.item1_count)
    local large = self:At("window/packs").Transform:GetChild(LARGE).Object:Find("more")
    self:Show(large, saved > 0)
    self:Text(large, ("-%d%%"):format(math.floor(saved * 100 + 0.5)))
end

return BuyPerk
