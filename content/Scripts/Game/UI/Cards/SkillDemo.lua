-- Shows what a skill does on a little board, again and again. Skills that can't be used yet only show their picture.
local Demos = require("Game/UI/Cards/demos")
local Match3, Orrin = CS.Vellaro.Match3, CS.Orrin
local Configs = Match3.Managers.ConfigResourceLoader.Instance
local Vector2, Vector3 = CS.System.Numerics.Vector2, CS.System.Numerics.Vector3

local CELLS, SIDE, STEP = 16, 4, 64
local SECONDS_BEFORE, SECONDS_BETWEEN, SECONDS_OF_BURST, SECONDS_TO_MOVE, SECONDS_TO_FALL = 0.5, 0.16, 0.3, 0.24, 0.32
local SECONDS_AFTER = 0.7
local COLOURS = { b = "blue", r = "red", g = "green", y = "yellow", p = "purple", o = "orange" }
local SPECIAL = {
    rocket = "rocket-blue-h", boom = "boom-blue02", lightning = "lightning-blue", cross = "cross-blue", mushroom = "mushroom-blue",
    note = "note-blue", dart = "dart-blue",
}

local View = require("Game/UI/Base/View")

local SkillDemo = View.extend()

-- `struck` runs whenever the skill starts again.
function SkillDemo:Create(object, struck)
    View.Create(self, object)
    self.struck, self.sprites, self.cells = struck or function() end, {}, {}
    local template = object:Find("board/cell")
    for i = 1, CELLS do
        local cell = i == 1 and template or Orrin.Templates.Instantiate(template, template.Transform.Parent)
        local piece, burst = cell:Find("piece"), cell:Find("burst")
        self.cells[i] = {
            place = piece.Rect, picture = piece:GetComponent(Orrin.Image),
            ring = burst.Transform, light = burst:GetComponent(Orrin.Image),
        }
    end
end

function SkillDemo:Play(card)
    self:Stop()
    local demo = card.release == 1 and Demos[card.id]
    self:Show("board", demo)
    self:Show("skill", not demo)
    if demo then
        self:Run(demo)
    else
        self:Picture("skill", card.skill_icon)
    end
end

function SkillDemo:Run(demo)
    self:Stop()
    self.demo = demo
    self:Load(function() self:Begin() end)
end

function SkillDemo:Stop()
    self.demo = nil
    if self.sequence then
        self.sequence:Kill()
        self.sequence = nil
    end
end

-- Loads the demo's pictures that are still missing.
function SkillDemo:Load(done)
    local demo, missing = self.demo, 1
    local function arrive()
        missing = missing - 1
        if missing == 0 and self.demo == demo then
            done()
        end
    end
    local function want(name)
        if not self.sprites[name] then
            missing = missing + 1
            Configs:LoadAssetAsync(self.gameObject, Match3.Managers.AssetType.SpriteFullPath, "Pieces/" .. name .. ".png", function(sprite)
                self.sprites[name] = sprite
                arrive()
            end)
        end
    end
    for _, colour in pairs(COLOURS) do
        want(colour)
    end
    for i = 2, #demo do
        local kind = demo[i]:match("^put (%a+)")
        if kind then
            want(SPECIAL[kind])
        end
    end
    arrive()
end

function SkillDemo:Sprite(colour)
    return self.sprites[COLOURS[colour]]
end

function SkillDemo:Begin()
    local demo = self.demo
    for i, cell in ipairs(self.cells) do
        cell.picture.Sprite = self:Sprite(demo[1]:sub(i, i))
        cell.place.LocalScale = Vector3(0, 0, 1)
        cell.place.AnchoredPosition = Vector2(0, STEP * 1.5)
    end
    local sequence = Orrin.Sequence.Create()
    self.sequence = sequence
    for i, cell in ipairs(self.cells) do
        -- The lowest row arrives first.
        local at = (SIDE - 1 - (i - 1) // SIDE) * 0.05
        sequence:Insert(at, cell.place:AnchorTo(Vector2(0, 0), SECONDS_TO_FALL):SetEase(Orrin.Ease.OutBack))
        sequence:Insert(at, cell.place:ScaleTo(1, SECONDS_TO_FALL / 2))
    end
    local at = SECONDS_BEFORE
    sequence:Insert(at, Orrin.Tween.After(0, self.struck))
    for i = 2, #demo do
        at = self:Add(sequence, at, demo[i])
    end
    sequence:Insert(at + SECONDS_AFTER, Orrin.Tween.After(0, function()
        if self.demo == demo then
            self:Begin()
        end
    end))
    sequence:BindTo(self.gameObject)
end

-- Adds one line of the demo at the time `at`. Returns when the next can begin.
function SkillDemo:Add(sequence, at, line)
    local verb, rest = line:match("^(%a+) (.+)$")
    local what
    if verb == "paint" or verb == "put" then
        what, rest = rest:match("^(%a+) (.+)$")
    end
    for wave in rest:gmatch("%S+") do
        for part in wave:gmatch("[^,]+") do
            self[verb](self, sequence, at, part, what)
        end
        at = at + (verb == "hit" and SECONDS_BETWEEN or SECONDS_TO_MOVE)
    end
    return at + SECONDS_BETWEEN
end

function SkillDemo:Flash(sequence, at, cell, strength)
    sequence:Insert(at, Orrin.Tween.Value(strength, 0, SECONDS_OF_BURST, function(alpha)
        cell.light.Color = Orrin.Color(1, 1, 1, alpha)
        cell.ring.LocalScale = Vector3(1.5 - alpha, 1.5 - alpha, 1)
    end))
end

function SkillDemo:hit(sequence, at, place)
    local cell = self.cells[tonumber(place)]
    self:Flash(sequence, at, cell, 1)
    sequence:Insert(at, cell.place:ScaleTo(1.25, 0.07))
    sequence:Insert(at + 0.07, cell.place:ScaleTo(0, 0.13))
end

function SkillDemo:lift(sequence, at, place)
    local cell = self.cells[tonumber(place)]
    sequence:Insert(at, cell.place:AnchorTo(Vector2(0, STEP * 4), 0.7):SetEase(Orrin.Ease.InQuad))
    sequence:Insert(at, cell.place:ScaleTo(0.4, 0.7))
end

function SkillDemo:Turn(sequence, at, place, sprite)
    local cell = self.cells[tonumber(place)]
    self:Flash(sequence, at, cell, 0.6)
    sequence:Insert(at, cell.place:ScaleTo(Vector3(0, 1, 1), 0.1))
    sequence:Insert(at + 0.1, Orrin.Tween.After(0, function() cell.picture.Sprite = sprite end))
    sequence:Insert(at + 0.1, cell.place:ScaleTo(1, 0.14):SetEase(Orrin.Ease.OutBack))
end

function SkillDemo:paint(sequence, at, place, colour)
    self:Turn(sequence, at, place, self:Sprite(colour))
end

function SkillDemo:put(sequence, at, place, kind)
    self:Turn(sequence, at, place, self.sprites[SPECIAL[kind]])
end

-- The pieces fly to each other's cells; then the cells swap pictures and everything is back in its place.
function SkillDemo:Move(sequence, at, from, to)
    local cell = self.cells[from]
    local across, down = (to - 1) % SIDE - (from - 1) % SIDE, (to - 1) // SIDE - (from - 1) // SIDE
    sequence:Insert(at, cell.place:AnchorTo(Vector2(across * STEP, -down * STEP), SECONDS_TO_MOVE - 0.02))
    return cell
end

function SkillDemo:Settle(sequence, at, cells)
    sequence:Insert(at + SECONDS_TO_MOVE, Orrin.Tween.After(0, function()
        local sprites = {}
        for i, cell in ipairs(cells) do
            sprites[i] = cell.picture.Sprite
        end
        for i, cell in ipairs(cells) do
            cell.picture.Sprite = sprites[(i - 2) % #cells + 1]
            cell.place.AnchoredPosition = Vector2(0, 0)
        end
    end))
end

function SkillDemo:swap(sequence, at, pair)
    local a, b = pair:match("(%d+)-(%d+)")
    a, b = tonumber(a), tonumber(b)
    self:Settle(sequence, at, { self:Move(sequence, at, a, b), self:Move(sequence, at, b, a) })
end

function SkillDemo:push(sequence, at, row)
    local first, cells = (tonumber(row) - 1) * SIDE, {}
    for i = 1, SIDE do
        cells[i] = self:Move(sequence, at, first + i, first + i % SIDE + 1)
    end
    self:Settle(sequence, at, cells)
end

return SkillDemo
