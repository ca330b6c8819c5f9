-- The film about the game: a battle in half a minute, with the three things that players have to know. Lines are written as
-- in Game/UI/Cards/demos, plus:
--     swipe 6-10      a finger swaps two pieces
--     fall gry        pieces fall into the gaps, new ones of these colours from above, column by column
--     score 3         the player's points count up to this
local Figures = require("Game/UI/Cards/Figures")
local SkillDemo = require("Game/UI/Cards/SkillDemo")
local Orrin, Configs = CS.Orrin, CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance
local Vector2, Vector3 = CS.System.Numerics.Vector2, CS.System.Numerics.Vector3

local SCENES = {
    { words = "film.three", score = 0, demo = { "rgpyybrgbpbrgryp", "swipe 6-10", "hit 9,10,11", "fall gry", "score 3" } },
    {
        words = "film.four", score = 3,
        demo = {
            "rbgybybbbrbppgry", "swipe 2-6", "put rocket 6", "hit 5,7,8", "fall pyr", "score 7",
            "swipe 6-10", "hit 10 9,11 12", "fall gprg", "score 11",
        },
    },
    {
        words = "film.bolt", score = 11, isSkill = true,
        demo = { "brgyygbrrbpygrbp", "put dart 6,11", "hit 6,2,10,14 11,9,10,12", "fall rgyrpbg", "score 21" },
    },
}
local SECONDS = 10
local OWN, RIVAL = 106, 108
local SIDE, STEP = 4, 64
local SECONDS_TO_FALL = 0.3

local Board = SkillDemo.extend()

function Board:swipe(sequence, at, pair)
    local from, to = pair:match("(%d+)-(%d+)")
    local finger = self:At("finger").Rect
    local function above(place)
        return Vector2(((place - 1) % SIDE - 1.5) * STEP + 10, (1.5 - (place - 1) // SIDE) * STEP - 26)
    end
    sequence:Insert(at, Orrin.Tween.After(0, function()
        finger.AnchoredPosition = above(tonumber(from))
        self:Show("finger", true)
    end))
    sequence:Insert(at + 0.01, finger:AnchorTo(above(tonumber(to)), 0.3))
    sequence:Insert(at + 0.5, Orrin.Tween.After(0, function() self:Show("finger", false) end))
    self:swap(sequence, at, pair)
end

function Board:score(sequence, at, points)
    sequence:Insert(at, Orrin.Tween.After(0, function() self.scored(tonumber(points)) end))
end

function Board:fall(sequence, at, colours)
    sequence:Insert(at, Orrin.Tween.After(0, function()
        local next = 1
        for column = 1, SIDE do
            next = self:FallIn(column, colours, next)
        end
    end))
end

-- From the bottom up: pieces above a gap come down, then new ones. Returns which colour is next.
function Board:FallIn(column, colours, next)
    local gaps = 0
    for row = SIDE, 1, -1 do
        local cell = self.cells[(row - 1) * SIDE + column]
        if cell.place.LocalScale.X < 0.5 then
            gaps = gaps + 1
        elseif gaps > 0 then
            self:Drop(self.cells[(row - 1 + gaps) * SIDE + column], cell.picture.Sprite, gaps)
        end
    end
    for row = gaps, 1, -1 do
        self:Drop(self.cells[(row - 1) * SIDE + column], self:Sprite(colours:sub(next, next)), gaps)
        next = next + 1
    end
    return next
end

function Board:Drop(cell, sprite, rows)
    cell.picture.Sprite = sprite
    cell.place.LocalScale = Vector3(1, 1, 1)
    cell.place.AnchoredPosition = Vector2(0, rows * STEP)
    cell.place:AnchorTo(Vector2(0, 0), SECONDS_TO_FALL):SetEase(Orrin.Ease.OutBack):BindTo(self.gameObject)
end

local Film = require("Game/UI/Base/View").extend()

function Film:Play()
    local figures = {}
    for side, card in pairs { own = OWN, rival = RIVAL } do
        figures[side] = Figures.Put(self:At(side), Configs:GetWornSkin(card, 0), 0.62)
    end
    self.board = Board.new(self:At("board"), function()
        self.points = self.scene.score
        self:Text("ownScore", self.points)
        if self.scene.isSkill then
            Figures.Act(figures.own, "Skill")
        end
    end)
    self.board.finger = self.finger
    self.board.scored = function(points)
        local from = self.points
        self.points = points
        Orrin.Tween.Value(from, points, 0.5, function(value) self:Text("ownScore", math.floor(value + 0.5)) end):BindTo(self.gameObject)
    end
    for i, scene in ipairs(SCENES) do
        Orrin.Tween.After((i - 1) * SECONDS, function() self:ShowScene(scene) end):BindTo(self.gameObject)
    end
end

function Film:ShowScene(scene)
    self.scene = scene
    self:Text("words", self.Say(scene.words))
    self:Show("bolt", scene.isSkill)
    self.board:Run(scene.demo)
end

return Film
