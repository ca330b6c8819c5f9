-- Which four emotes go into battles. Pressing a place selects it; pressing an emote puts it there.
local Choice = require("Game/Lobby/Choice")
local Windows = require("Game/UI/Base/Windows")
local Orrin = CS.Orrin
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local PICTURE, STILL = 1, 900
-- The opacity of emotes that the player doesn't own yet.
local ASLEEP = 0.55

local Window = require("Game/UI/Base/Window")

local Emotes = Window.extend { place = 1, isChanged = false }

function Emotes:Fill()
    self.chosen, self.own, self.all = Choice.Emotes(), {}, {}
    for _, id in ipairs(Choice.OwnEmotes()) do
        self.own[id] = true
    end
    for _, emote in ipairs(Configs.ExpressionConfigs) do
        if emote.id ~= STILL then
            self.all[#self.all + 1] = emote
        end
    end
    self:Press("ok", function()
        self:Keep()
        self:Close()
    end)
    self:ShowEmotes()
end

function Emotes:ShowEmotes()
    local taken = {}
    self:List("places", self.chosen, function(cell, id, place)
        taken[id] = true
        self:ShowEmote(cell, Configs:GetExpressionConfig(id), true)
        cell:Show("lit", place == self.place)
        cell:Press(nil, function()
            self.place = place
            self:ShowEmotes()
        end)
    end)
    self:List("cells", self.all, function(cell, emote)
        self:ShowEmote(cell, emote, self.own[emote.id])
        cell:Show("taken", taken[emote.id])
        cell:Press(nil, function() self:Take(emote.id) end)
    end)
end

function Emotes:ShowEmote(cell, emote, isOwn)
    local isPicture = emote.type == PICTURE
    cell:Show("picture", isPicture)
    cell:Show("words", not isPicture)
    if isPicture then
        cell:Picture("picture", emote.icon)
    else
        cell:Text("words", self.Say("item." .. emote.id))
    end
    cell:Show("lock", not isOwn)
    for _, face in ipairs { "picture", "words" } do
        local graphic = cell:At(face):GetComponent(Orrin.Graphic)
        graphic.Color = graphic.Color:WithAlpha(isOwn and 1 or ASLEEP)
    end
    cell:Show("taken", false)
end

-- Puts it in the selected place; if it was in another place, the two swap. Then selects the next place.
function Emotes:Take(id)
    if not self.own[id] then
        return Tools:OpenTextTip(self.Say("emotes.closed"), nil)
    end
    for place, other in ipairs(self.chosen) do
        if other == id then
            self.chosen[place] = self.chosen[self.place]
        end
    end
    self.isChanged = self.isChanged or self.chosen[self.place] ~= id
    self.chosen[self.place] = id
    self.place = self.place % #self.chosen + 1
    self:ShowEmotes()
end

function Emotes:Keep()
    self.isChanged = false
    Choice.SetEmotes(self.chosen)
end

function Emotes:MayClose()
    return not self.isChanged
end

-- Asks before changes are lost.
function Emotes:Stay()
    Windows.Open("LayoutConfirmView", function(answer)
        if answer ~= nil then
            if answer then
                self:Keep()
            end
            self:Close()
        end
    end)
end

return Emotes
