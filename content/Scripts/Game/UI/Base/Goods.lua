-- How goods reach the player: they fly to their counter, it counts up, and the program books them.
local View = require("Game/UI/Base/View")
local Match3, Orrin = CS.Vellaro.Match3, CS.Orrin
local Vector3 = CS.System.Numerics.Vector3

local FLYING, SECONDS_BETWEEN, SECONDS_TO_FIRST = 8, 0.05, 0.75
local SECONDS_TO_COUNT = 0.9

local Goods = {}

-- Flies a handful of copies to `picture`, past one side, after `after` seconds; each arrives with `sound`. Returns the time
-- until the first arrives.
function Goods.Fly(picture, from, side, after, sound)
    local start = from.Position
    for i = 1, FLYING do
        local piece = Orrin.Templates.Instantiate(picture.Object, from.Parent)
        piece.Transform.Position = start
        piece.Transform.LocalScale = Vector3(0, 0, 1)
        local turn = i * 2 * math.pi / FLYING
        local aside = start + Vector3(side + math.cos(turn) * 1.1, 1.5 + math.sin(turn), 0)
        Orrin.Sequence.Create():AppendInterval(after + i * SECONDS_BETWEEN)
            :Append(piece.Transform:ScaleTo(1.1, 0.2)):Join(piece.Transform:MoveTo(aside, 0.28))
            :Append(piece.Transform:MoveTo(picture.Position, 0.4):SetEase(Orrin.Ease.InQuad))
            :OnComplete(function()
                View.Sound(sound)
                Orrin.EngineObject.Destroy(piece)
            end):BindTo(piece):OnKill(function()
                -- Its page was closed during the flight.
                if piece:IsValid() then
                    Orrin.EngineObject.Destroy(piece)
                end
            end)
    end
    return after + SECONDS_TO_FIRST
end

-- Counts the label from one number to another after `after` seconds, while the picture next to it pulses.
function Goods.Count(label, before, now, picture, after)
    local function arrive()
        if label:IsValid() then
            label.Text, picture.LocalScale = tostring(now), Vector3(1, 1, 1)
        end
    end
    Orrin.Tween.Value(before, now, SECONDS_TO_COUNT, function(value)
        label.Text = tostring(math.floor(value + 0.5))
    end):SetDelay(after):BindTo(label.Object):OnComplete(function()
        -- The exact number: those in between are only approximate.
        label.Text = tostring(now)
    end):OnKill(arrive)
    Orrin.Sequence.Create():AppendInterval(after)
        :Append(picture:ScaleTo(1.4, 0.2)):Append(picture:ScaleTo(1, 0.6)):BindTo(label.Object)
end

-- Hands out what the server granted in its reply: it flies up from `from`, is booked, and `done` runs once everything has
-- arrived. `kind` is its source, a CommodityType. Boxes are opened first; `failed` runs if that goes wrong. `from` may have
-- been closed in the meantime.
function Goods.Give(reply, kind, from, done, failed)
    local rewards = Match3.MainPageController.Instance.uiRewardDistribution
    rewards:SendReward(reply, kind, done, (from:IsValid() and from or rewards).Transform, nil, failed)
end

return Goods
