-- All perks: the free ones, those that the player has, those for sale, and the trophies that unlock the rest. Two go into
-- the next battle.
local Choice = require("Game/Lobby/Choice")
local Windows = require("Game/UI/Base/Windows")
local Match3 = CS.Vellaro.Match3
local Datas, Views = Match3.Datas, Match3.Views
local Configs = Match3.Managers.ConfigResourceLoader.Instance
local Http = Match3.Services.HttpService.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local PerksWindow = require("Game/UI/Base/Window").extend()

function PerksWindow:Fill()
    self:Press("ok", self.Close)
    self.free, self.paid = {}, {}
    for i, perk in ipairs(require("Game/Config/prop_config")) do
        table.insert(Choice.IsFree(perk.id) and self.free or self.paid, { id = perk.id, config = Configs.PropConfigs[i - 1] })
    end
    table.sort(self.paid, function(a, b) return a.config.unlocks < b.config.unlocks end)
    self:Follow(self.ShowPerks)
    self:ShowPerks()
end

function PerksWindow:ShowPerks()
    local chosen = {}
    for _, id in ipairs(Choice.Perks()) do
        chosen[id] = true
    end
    self:Text("window/hint", self.Say("home.perks.choose"))
    for _, list in ipairs { "free", "paid" } do
        self:List("window/rows/cells/" .. list, self[list], function(row, perk) self:ShowPerk(row, perk, chosen[perk.id]) end)
    end
end

function PerksWindow:ShowPerk(row, perk, isChosen)
    local view = row.gameObject:GetComponent(Views.UIPropBaseItemview)
    local held, isClosed = Datas.BaseCommodity(), perk.config.unlocks > Http.LoginResult.team.max_cup
    held.id, held.count = perk.id, Choice.PerkCount(perk.id)
    isClosed = isClosed and held.count == 0
    view.OnClickPerks = function() self:Take(perk, held.count, isClosed) end
    view:Init(perk.config, held, isClosed and Datas.PerksUseState.Lock or Datas.PerksUseState.None)
    view:SetSelectDisplayState(isChosen or false)
    row:Show("box", held.count > 0)
    row:Text("about", self.Say("item.info.guide" .. perk.id))
    if not Choice.IsFree(perk.id) then
        row:Show("add", held.count == 0 and not isClosed)
        row:Text("add", perk.config.item1_price)
        row:Show("closed", isClosed)
        row:Text("closed", perk.config.unlocks)
        row:Press("count", function() self:Buy(perk) end)
    end
end

function PerksWindow:Take(perk, count, isClosed)
    if isClosed then
        return
    elseif count == 0 then
        return self:Buy(perk)
    end
    local replaced = Choice.TogglePerk(perk.id)
    if replaced then
        Tools:OpenTextTip(self.Say("home.perks.two", self.Say(Configs:GetIdConfig(replaced).localizeKey)), nil)
    end
    self:ShowPerks()
end

function PerksWindow:Buy(perk)
    Windows.Open("BuyPerk", perk.config)
end

return PerksWindow
