-- A bar with three stars along it: it fills with the points, and each star that it reaches lights up.
local Battle = require("Game/Battle/Battle")
local Orrin = CS.Orrin
local Vector2, Vector3 = CS.System.Numerics.Vector2, CS.System.Numerics.Vector3

local SECONDS, LEAST = 0.35, 46

local Meter = require("ZEPHLua/Utility/Class").extend { reached = 0 }

-- `object` is a part "star-meter"; `goals` are the points needed for its stars.
function Meter:Create(object, goals)
    self.object, self.goals, self.bar = object, goals, object:Find("bar").Rect
    self.width = object.Rect.Size.X - 12
    for i, points in ipairs(goals) do
        local star = object:Find("star" .. i)
        star.Rect.AnchoredPosition = Vector2(6 + self.width * points / goals[#goals], 0)
        star:Find("points"):GetComponent(Orrin.Label).Text = tostring(points)
    end
    self:Fill(0)
end

function Meter:Fill(points)
    local share = math.min(1, points / self.goals[#self.goals])
    self.bar.Size = Vector2(math.max(LEAST, self.width * share), self.bar.Size.Y)
end

function Meter:Show(points)
    local from = self.points or 0
    self.points = points
    Orrin.Tween.Kill(self.bar)
    Orrin.Tween.Value(from, points, SECONDS, function(now) self:Fill(now) end):SetTarget(self.bar)
    while self.goals[self.reached + 1] and points >= self.goals[self.reached + 1] do
        self.reached = self.reached + 1
        self:Light(self.object:Find("star" .. self.reached))
    end
end

function Meter:Light(star)
    star:Find("full"):SetActive(true)
    star.Transform.LocalScale = Vector3(2, 2, 1)
    star.Transform:ScaleTo(Vector3(1, 1, 1), 0.3)
    Battle.Raise("OnPlayAudio", "VS_recover_step_1")
end

return Meter
