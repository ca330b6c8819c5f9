-- A perk in two pack sizes. A perk that was bought goes into the next battle if a place is free.
local Choice = require("Game/Lobby/Choice")
local Shop = require("Game/Lobby/Shop")

local MOST_PERKS = 2

local BuyPerk = require("Game/UI/Base/Window").extend()

function BuyPerk:Fill(perk)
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
end

return BuyPerk
