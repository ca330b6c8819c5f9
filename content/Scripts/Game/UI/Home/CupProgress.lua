-- Progress towards the next trophy prize. The bar opens the whole trail; prizes that are due are collected right here.
local TrophyRoad = require("Game/UI/Events/TrophyRoad")
local Lessons = require("Game/Tutorial/Lessons")
local Unlock = require("Game/Lobby/Unlock")
local Windows = require("Game/UI/Base/Windows")
local Match3 = CS.Vellaro.Match3
local Datas = Match3.Datas
local Http = Match3.Services.HttpService.Instance
local Configs = Match3.Managers.ConfigResourceLoader.Instance
local Prizes = CS.System.Collections.Generic.List(Datas.SeasonPrizeItem)
local Goodses = CS.System.Collections.Generic.List(Datas.BaseCommodity)

local CupProgress = require("Game/UI/Base/View").extend()

function CupProgress:Refresh()
    -- During the first battles it shows what they lead to.
    local isOpen = Unlock.IsOpen("road")
    self:Show(nil, isOpen or Lessons.AreOn())
    local _, next, last = TrophyRoad.Where()
    local have, view = Http.LoginResult.team.max_cup, self.view
    self.next, self.last = next, last
    local share = next and math.min(1, have / next.need) or 1
    view._progressBar.Width = view._minWidth + (view._maxWidth - view._minWidth) * share
    view._progressText.Text = not next and self.Say("home.road.done") or last and self.Say("persion.btn.claim") or TrophyRoad.Words(next)
    self:Press("bar", isOpen and function() Windows.Open("HighLadder") end or self.ShowNext)
    self:Show("prize", next)
    if next then
        self:Picture("prize/icon", Configs:GetIdConfig(next.free.id):IconOf(next.free.count))
        self:Press("prize", self.Collect)
        local player, pace = self:At("prize"):GetComponent(CS.Orrin.ClipPlayer), last and "Beat" or "Rest"
        if player.Current ~= pace then
            player:Play(pace)
        end
    end
end

function CupProgress:Collect()
    if not self.last then
        return self:ShowNext()
    end
    self:Allow("prize", false)
    TrophyRoad.Take(self.last, self:At("prize"), function()
        self:Allow("prize", true)
    end, function(code) self:Refused("prize", code) end)
end

-- Shows what the next prize is.
function CupProgress:ShowNext()
    local prizes, prize, goods = Prizes(), Datas.SeasonPrizeItem(), Goodses()
    local good = Datas.BaseCommodity()
    good.id, good.count = self.next.free.id, self.next.free.count
    goods:Add(good)
    prize.cro, prize.prize = self.next.need, goods
    prizes:Add(prize)
    self.bubble:Init(prizes, 0, false)
end

return CupProgress
