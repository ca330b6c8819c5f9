-- The video that earns a prize: a character shows what it can do, followed by a tip for the board. Players who leave before
-- the end get nothing.
local Figures = require("Game/UI/Cards/Figures")
local SkillDemo = require("Game/UI/Cards/SkillDemo")
local Match3, Orrin = CS.Vellaro.Match3, CS.Orrin
local Configs = Match3.Managers.ConfigResourceLoader.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local SECONDS, SECONDS_OF_TIP, SCALE = 15, 7, 1.4

-- The texts, and what the board shows with them; see Game/UI/Cards/demos.
local TIPS = {
    { "film.four", { "rgbybybbbrbppgry", "swap 2-6", "put rocket 6", "hit 5,7,8", "hit 6 2,10 14" } },
    { "guide.game.eliminated.doc", { "rgpyybrgbpbrgryp", "put rocket 6", "put boom 7", "swap 6-7", "hit 6,7 2,3,5,8,10,11 1,4,9,12,14,15 13,16" } },
}

local Video = require("Game/UI/Base/View").extend()

function Video:DoStart()
    self:Try(self.Begin)
end

-- A video that fails breaks off instead of freezing.
function Video:Try(scene)
    local isFine, fault = pcall(scene, self)
    if not isFine then
        CS.Vellaro.Tools.VLDebug.LogError("The video broke off: " .. tostring(fault))
        Orrin.EngineObject.Destroy(self.gameObject)
    end
end

function Video:Begin()
    self.left = SECONDS
    local cards = {}
    for _, card in ipairs(require("Game/Config/card_config")) do
        if card.release == 1 then
            cards[#cards + 1] = card
        end
    end
    local card = cards[Tools:GetTimeStamp(true) % #cards + 1]
    self.tip = TIPS[Tools:GetTimeStamp(true) % #TIPS + 1]
    self:Text("window/name", self.Say("card." .. card.id))
    self:Text("window/about", self.Say("skill." .. card.id))
    local skin = Configs:GetSkinConfig(100000 + card.id * 100)
    local figure = Figures.Put(self.figure, skin, SCALE)
    self.board = SkillDemo.new(self.film, function()
        if self.left >= SECONDS_OF_TIP then
            Figures.Act(figure, "Skill")
        end
    end)
    self.board:Play(card)
    self:Press("window/close", function() self:Leave(false) end)
    self:Tell()
end

function Video:Tell()
    self:Text("window/time", self.left)
    if self.left == 0 then
        return self:Leave(true)
    elseif self.left == SECONDS_OF_TIP then
        self:Text("window/about", self.Say(self.tip[1]))
        self:Show(self.film:Find("board"), true)
        self:Show(self.film:Find("skill"), false)
        self.board:Run(self.tip[2])
    end
    self.left = self.left - 1
    Tools:DOLateExec(1, self.gameObject, function() self:Try(self.Tell) end)
end

function Video:Leave(isWatched)
    self.gameObject:GetComponent(Match3.Views.UIFilmView):Finish(isWatched)
    Orrin.EngineObject.Destroy(self.gameObject)
end

return Video
