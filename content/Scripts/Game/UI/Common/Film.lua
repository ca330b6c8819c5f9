-- A character shows what it can do, for as long as a little film lasts. Who leaves before its end gets nothing.
local Figures = require("Game/UI/Card/Figures")
local SkillFilm = require("Game/UI/Card/SkillFilm")
local Match3, Orrin = CS.Vellaro.Match3, CS.Orrin
local Configs = Match3.Managers.ConfigResourceLoader.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local SECONDS, SCALE = 8, 1.4

local Film = require("Game/UI/Base/View").extend()

function Film:DoStart()
    self.left = SECONDS
    local cards = {}
    for _, card in ipairs(require("Game/Config/card_config")) do
        if card.release == 1 then
            cards[#cards + 1] = card
        end
    end
    local card = cards[Tools:GetTimeStamp(true) % #cards + 1]
    self:Text("window/name", self.Say("card." .. card.id))
    self:Text("window/about", self.Say("skill." .. card.id))
    local skin = Configs:GetSkinConfig(100000 + card.id * 100)
    local figure = Figures.Put(self.figure, skin, SCALE)
    SkillFilm.new(self.film, function()
        Figures.Act(figure, "Skill")
    end):Play(card)
    self:Press("window/close", function() self:Leave(false) end)
    self:Tell()
end

function Film:Tell()
    self:Text("window/time", self.left)
    if self.left == 0 then
        return self:Leave(true)
    end
    self.left = self.left - 1
    Tools:DOLateExec(1, self.gameObject, function() self:Tell() end)
end

function Film:Leave(isWatched)
    self.gameObject:GetComponent(Match3.Views.UIFilmView):Finish(isWatched)
    Orrin.EngineObject.Destroy(self.gameObject)
end

return Film
