-- New characters and looks, one after another on the stage.
local Figures = require("Game/UI/Cards/Figures")
local Share = require("Game/Lobby/Share")
local Tools = CS.Vellaro.Tools.TansyTools.Instance
local Match3 = CS.Vellaro.Match3
local Configs = Match3.Managers.ConfigResourceLoader.Instance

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
    self:Text("window/collect", self.Say("reward.great"))
    local skin = Configs:GetSkinConfig(isCard and OWN_LOOKS + id * 100 or item.goods_id)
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
