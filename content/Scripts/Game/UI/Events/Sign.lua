-- A present for every day the player comes, and more for many days in the season. A video brings one for a missed day.
local Goods = require("Game/UI/Base/Goods")
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance
local Configs = Match3.Managers.ConfigResourceLoader.Instance
local Videos = Match3.Managers.VLADManager.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local TODAY, TARGET, MISSED = 1, 2, 3
local TO_COME, DUE, TAKEN, GONE = 0, 1, 2, 3
local LAST_DAY = 7
local PICTURES = { [TO_COME] = "blue", [DUE] = "green", [TAKEN] = "pale", [GONE] = "pale" }
local PLACE = "SignView"
local SECONDS_TO_SEE = 0.8

local Sign = require("Game/UI/Base/Window").extend()

function Sign:Fill()
    self:Show("window/collect", false)
    self:Show("window/next", false)
    local function tell()
        local nextDay = (self.info or Http.InitInfo.sign).signFreshTime
        self:Text("window/next", self.Say("sign.next", Tools:GetFormatSTimeLeft(nextDay)))
        if self.info and nextDay <= Tools:GetTimeStamp(false) then
            self:Ask()
        end
    end
    tell()
    Tools:DOLoopExec(1, self.gameObject, tell)
    self:Ask()
end

function Sign:Ask()
    local known = Http.InitInfo.sign
    self:Await("window", function(done, failed) Http:RequestSignInfo(done, failed) end, function(info) self:ShowDays(info) end,
        known.signFreshTime > Tools:GetTimeStamp(false) and known)
end

function Sign:ShowDays(info)
    Http.InitInfo.sign, self.info = info, info
    local due, missed = nil, nil
    for _, day in ipairs(info.daySignList) do
        local cell = self:At("window/days/day" .. day.day)
        self:ShowDay(cell, day)
        due = due or day.status == DUE and day or nil
        missed = missed or day.status == GONE and day or nil
    end
    self:ShowMonth(info)
    self:Show("window/collect", due or missed)
    self:Show("window/next", not (due or missed))
    if due then
        self:Text("window/collect", self.Say("persion.btn.claim"))
        self:Press("window/collect", function() self:Take(TODAY, due, -1) end)
    elseif missed then
        self:Text("window/collect", self.Say("sign.film", missed.day))
        self:Press("window/collect", function() self:WatchFor(missed) end)
    end
end

function Sign:ShowDay(cell, day)
    local prize = day.rewardList[0]
    local view = cell:GetComponent(Match3.Views.UISignDayItemView)
    view.DayIndex, view.Info = day.day, day
    local isGold = day.day == LAST_DAY and day.status == TO_COME
    self:Picture(cell, "UI/button-" .. (isGold and "gold" or PICTURES[day.status]) .. ".png")
    view._dayTexts[0].Text = self.Say("reward.daily.day1", day.day)
    self:Picture(view._prizeImg, Configs:GetIdConfig(prize.id):IconOf(prize.count))
    view._normalCountText.Text = prize.count > 1 and "x" .. prize.count or ""
    self:Show(view._checkMark, day.status == TAKEN)
end

-- The number of days this season, and the presents for reaching many of them.
function Sign:ShowMonth(info)
    self:Meter("window/month", info.signCount / info.monthSignList[info.monthSignList.Count - 1].day)
    self:Text("window/signed", self.Say("sign.month", info.signCount))
    for place, target in ipairs(info.monthSignList) do
        local cell = self:At("window/targets/target" .. place + 1)
        local view = cell:GetComponent(Match3.Views.UISignTargetView)
        view.Info, view._dayText.Text = target, tostring(target.day)
        self:Picture(cell:Find("icon"), Configs:GetIdConfig(target.rewardList[0].id):IconOf(target.rewardList[0].count))
        self:Show(view._checkedPnl, target.status == TAKEN)
        self:Show(view._light, target.status == DUE)
        self:Press(cell, function()
            if target.status == DUE then
                self:Take(TARGET, target, -1)
            else
                Match3.Views.UITipsView.Instance:showClickInfo_rect(cell.Transform, target.rewardList[0].id, target.rewardList[0].count)
            end
        end)
    end
end

function Sign:Take(kind, day, missed)
    self:Allow("window/collect", false)
    Http:RequestSign(kind, day.day, missed, function(reply)
        day.status = TAKEN
        if kind ~= TARGET then
            self:CountDay()
        end
        if self.gameObject:IsValid() then
            self:ShowDays(self.info)
        end
        Match3.Managers.RedPointManage.Instance:SettingSignRedPointState(false)
        Goods.Give(reply, Match3.Datas.CommodityType.SignIn, self:At("window/days"), function()
            if self.gameObject:IsNull() then
                return
            end
            self:Allow("window/collect", true)
            if self.native.IsPositive or kind ~= TODAY or self.hasReached then
                self:Ask()
            else
                Tools:DOLateExec(SECONDS_TO_SEE, self.gameObject, function() self:Close() end)
            end
        end)
    end, function(code) self:RefusedAnew("window/collect", code) end)
end

-- One more day this season, which may bring the present for many.
function Sign:CountDay()
    self.info.signCount = self.info.signCount + 1
    for _, target in ipairs(self.info.monthSignList) do
        if target.status == TO_COME and target.day <= self.info.signCount then
            target.status, self.hasReached = DUE, true
        end
    end
end

function Sign:WatchFor(day)
    if Videos:IsRewardReady(PLACE) then
        Videos:ShowReward(PLACE, PLACE, function() self:Take(MISSED, day, day.day) end, nil)
    else
        Tools:OpenTip("error.no.video.tittle", "error.no.video.doc", "error.no.video.btn", nil)
    end
end

return Sign
