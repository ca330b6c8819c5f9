-- The player's name and number. Connecting an account earns coins, once.
local Goods = require("Game/UI/Base/Goods")
local Lobby = require("Game/Lobby/Lobby")
local Wares = require("Game/Lobby/Wares")
local Match3 = CS.Vellaro.Match3
local Datas, Http = Match3.Datas, Match3.Services.HttpService.Instance
local Social = CS.Vellaro.Tools.FacebookAdapter.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance
local App, Escape = CS.Orrin.App, CS.Orrin.RichText.Escape

local PRESENT = 50025
local CONNECT = "window/buttons/yes"

local Ask = require("Game/UI/Base/Ask")

local Account = Ask.extend()

function Account:Fill()
    local login = Http.LoginResult
    local number = ("<link=number><color=#3a6fd8>%s</color></link>"):format(login.uid)
    Ask.Fill(self, {
        title = self.Say("settings.account"), words = self.Say("account.doc", Escape(login.nickName), number),
        picture = "ConfigImages/" .. Lobby.AvatarName() .. ".png", yes = self.Say("account.connect"),
    })
    self.view._linkHelper.OnClickLink = function()
        App.Clipboard = login.uid
        Tools:OpenTextTip(self.Say("win.setting.copy.tip"), nil)
    end
    self:ShowState()
end

function Account:ShowState()
    local isConnected = Social:IsLogin()
    self:Text("window/coins", isConnected and self.Say("account.connected") or self.Say("shop.fb.login.coins", Wares.Goods(PRESENT)[1].count))
    self:Picture("window/coins/icon", isConnected and "UI/check.png" or "UI/coin.png")
    self:Text(CONNECT, self.Say(isConnected and "home.done" or "account.connect"))
    self:Press(CONNECT, isConnected and self.Close or self.Connect)
end

function Account:Connect()
    self:Allow(CONNECT, false)
    Social:Login(function()
        -- The server learns about it through a new log-in.
        require("Game/Start/Start").LogIn(function()
            Http:RequestAddCoin(0, "account", function(coins) self:Receive(coins) end, function() self:Refused(CONNECT) end)
        end)
    end, function() self:Refused(CONNECT) end)
end

function Account:Receive(coins)
    if not self.gameObject:IsValid() then
        return
    end
    self:Allow(CONNECT, true)
    self:ShowState()
    if coins > 0 then
        local reply, given, held = Datas.SPurchaseCommodityResult(), Datas.Commodity(), Datas.UserCommodity()
        given.id, given.count, held.coin = 1, coins, Http.LoginResult.team.coin + coins
        reply.productList, reply.userProduct = CS.System.Collections.Generic.List(Datas.Commodity)(), held
        reply.productList:Add(given)
        Goods.Give(reply, Datas.CommodityType.None, self:At("window/coins"))
    end
end

return Account
