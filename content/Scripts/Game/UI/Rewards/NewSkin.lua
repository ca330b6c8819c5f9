-- New characters and looks, one after another on the stage. A look can be put on right away.
local Choice = require("Game/Lobby/Choice")
local Figures = require("Game/UI/Cards/Figures")
local Share = require("Game/Lobby/Share")
local Tools = CS.Vellaro.Tools.TansyTools.Instance
local Match3 = CS.Vellaro.Match3
local Configs = Match3.Managers.ConfigResourceLoader.Instance
local Http = Match3.Services.HttpService.Instance

local SCALE, OWN_LOOKS = 1.6, 100000

local Reveal = require("Game/UI/Base/Reveal")
local NewSkin = Reveal.extend()

-- `arrivals`: the items that brought them. More may be added while the window is open.
function NewSkin:Fill(arrivals)
    self.arrivals = arrivals
    self:ShowNext()
end

function NewSkin:ShowNext()
    local id = self.arrivals[1]
    local item = Configs:GetIdConfig(id)
    local isCard = Match3.Utilities.Match3Util.GetIdType(id) == Match3.Datas.IdType.Card
    self:Show("window/goods", false)
    self:Show("window/photo", false)
    self:Text("window/head/ribbon/title", self.Say(isCard and "cards.new" or "looks.new"))
    self:Text("window/name", self.Say(item.localizeKey))
    self:Text("window/about", isCard and self.Say("skill." .. id) or "")
    local skin = Configs:GetSkinConfig(isCard and OWN_LOOKS + id * 100 or item.goods_id)
    -- Its character may not have come yet, or has already put it on.
    self.wearer = not isCard and Choice.OwnCard(skin.card_id) and Choice.SpecialSkin(skin.card_id) ~= skin.skin_id and skin.card_id
    self:Text("window/collect", self.Say(self.wearer and "looks.use" or "reward.great"))
    self:Show("window/close", self.wearer)
    self:Press("window/close", self.GoOn)
    Figures.Act(Figures.Put(self.figure, skin, SCALE), "Skill")
    self:Show("window/share", not isCard)
    self:Press("window/share", function() self:Share(skin, self.Say(item.localizeKey)) end)
    self.Sound(isCard and "New_hi" or "Show_card")
    self:ReadyToCollect()
end

function NewSkin:Share(skin, name)
    self:Allow("window/share", false)
    local photo = self:At("window/photo")
    Share.Look(skin, name, photo:GetComponent(CS.Orrin.RawImage), function(file)
        Tools:OpenTextTip(self.Say(file and "share.saved" or "game.allinfo.fail", file), nil)
        if photo:IsValid() then
            photo:SetActive(true)
            self:Allow("window/share", true)
        end
    end)
end

function NewSkin:MayClose()
    return true
end

function NewSkin:Collect()
    if self.wearer then
        local param = Match3.Datas.SRequestSkinParam()
        param.cardId, param.skinId = self.wearer, self.arrivals[1]
        Http:RequestUseSkin(param, Match3.SignalBus.OnSelectSkinFromServer, function()
            Tools:OpenTextTip(self.Say("game.allinfo.fail"), nil)
        end)
    end
    self:GoOn()
end

function NewSkin:GoOn()
    table.remove(self.arrivals, 1)
    if #self.arrivals == 0 then
        return self:Close()
    end
    self:Allow("window/collect", true)
    self:ShowNext()
end

-- The back key skips the rest.
function NewSkin:Close()
    for i = #self.arrivals, 1, -1 do
        self.arrivals[i] = nil
    end
    Reveal.Close(self)
end

return NewSkin
