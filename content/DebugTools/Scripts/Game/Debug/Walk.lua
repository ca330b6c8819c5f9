-- The script side of the window measurements.
local Windows = require("Game/UI/Base/Windows")
local UIMgr = require("Game/UI/Base/UIMgr")
local Events = require("Game/Lobby/Events")
local Match3 = CS.Vellaro.Match3
local Types = Match3.Types.PopupWindowType

-- Sample data for windows that need some to open.
local function thing(id, count)
    local thing = Match3.Datas.Commodity()
    thing.id, thing.count = id, count
    return thing
end

local function list(...)
    local list = CS.System.Collections.Generic.List(Match3.Datas.Commodity)()
    for _, thing in ipairs { ... } do
        list:Add(thing)
    end
    return list
end

local function box()
    local reply, chest = Match3.Datas.SPurchaseCommodityResult(), thing(20016, 1)
    chest.boxProductList = list(thing(1, 120), thing(110, 2), thing(203, 3))
    reply.productList = list(chest, thing(4, 1))
    return { reply = reply, kind = Match3.Datas.CommodityType.Shop }
end

local function look()
    for _, skin in ipairs(require("Game/Config/skin_config")) do
        if skin.skin_type ~= 0 then
            return skin.skin_id
        end
    end
end

local function team()
    local team = Match3.Datas.TeamInfoResult()
    team.tid, team.t_name, team.t_desc, team.t_icon = "7", "The Wandering Owls", ("Somebody is always awake here. "):rep(4), "flag5"
    team.item_count, team.team_limit, team.t_type, team.t_check, team.totalStar = 49, 50, 1, 5000, 99999
    return team
end

local samples = {
    Book = require("Game/UI/Album/Stickers").Books()[1],
    JoinOrLeaveTeam = team(), TeamEdit = team(),
    OpenBox = box(), Looks = 110,
    AdCardViewTip = { card = 110, wake = function() end },
    BuyPerk = Match3.Managers.ConfigResourceLoader.Instance.PropConfigs[4],
    SkinInfoView = Match3.Managers.ConfigResourceLoader.Instance:GetSkinConfig(look()),
    Asking = { uid = "7", name = "Night Owl" },
    Recovery = { name = "Night Owl", avatar = "Avatar_3", cups = 12400, coins = 98250 },
    Ask = {
        title = "Leave the team?", name = "Night Owls", picture = "UI/team.png", no = "Stay", yes = "Leave",
        words = "Your stars stay with the team, and you can come back whenever there is room for you.",
    },
}

-- The same windows again, with other contents. Offers get theirs below.
local others = {
    Book = require("Game/UI/Album/Stickers").Books()[2],
    Looks = 101, AdCardViewTip = { card = 131, wake = function() end },
    BuyPerk = Match3.Managers.ConfigResourceLoader.Instance.PropConfigs[9],
    Asking = { uid = "8", name = "Al" },
    Recovery = { name = "Al", avatar = "Avatar_5", cups = 0, coins = 5 },
    Ask = { title = "Quit?", picture = "UI/person.png", words = "See you!", no = "Stay", yes = "Quit" },
}

local Walk = {}

-- Sets up what must exist before a window opens.
local before = {
    CommonReward = function()
        local Datas = Match3.Datas
        local parcel = Datas.CommonRewardItemData()
        parcel.title = "parcel.season"
        parcel.rewardList = CS.System.Collections.Generic.List(Datas.BaseCommodity)()
        for _, id in ipairs { 1, 203, 110, 20016, 5, 20032 } do
            local thing = Datas.BaseCommodity()
            thing.id, thing.count = id, id == 1 and 250 or 3
            parcel.rewardList:Add(thing)
        end
        local info = Match3.Services.HttpService.Instance.InitInfo
        info.commonRewardList = CS.System.Collections.Generic.List(Datas.CommonRewardItemData)()
        info.commonRewardList:Add(parcel)
    end,
}

-- The window empties its list.
function before.NewSkin()
    samples.NewSkin = { 110, look() }
end

-- Makes one event active, with its data, unless it is going on anyway.
local function event(kind, data)
    return function()
        if Events.Get(kind.Value) then
            return
        end
        local Datas = Match3.Datas
        local events, run = Datas.ActivityInfoV2(), Datas.ActivityInfoListV2()
        run.activityId, run.activityInfo = kind, Datas.ActivityInfo()
        run.endTime = CS.Vellaro.Tools.TansyTools.Instance:GetTimeStamp(false) + 100000000
        run.activityInfo.data = data
        events.items = CS.System.Collections.Generic.List(Datas.ActivityInfoListV2)()
        events.items:Add(run)
        Match3.Services.HttpService.Instance.Ver2ActivityInfos = events
    end
end
before.RichMan = event(Match3.Datas.ActivityType.RichMan, [[{"claim":12,"showRewards":[
    {"id":1,"count":60,"index":1},{"id":206,"count":5,"index":3},{"id":1,"count":100,"index":5},
    {"id":110,"count":1,"index":8},{"id":20016,"count":1,"index":20},{"id":110,"count":2,"index":45}]}]])
before.LotteryTicket = event(Match3.Datas.ActivityType.LotteryTicket,
    '{"claim":7,"minExchange":5,"maxExchange":10,"showRewards":[{"id":1,"count":80}],"minRewards":[{"id":1,"count":60,"type":3}],"maxRewards":[{"id":20016,"count":1,"type":3}]}')

-- Offers that run for an hour and sell these rows of goods_config: a single one, or several stages.
local function later()
    return CS.Vellaro.Tools.TansyTools.Instance:GetTimeStamp(false) + 3600000
end

local function offer(type, first, ...)
    local own = require("Game/UI/Offers/Gift").Own
    local gift = own(first, type, later())
    gift.multiGift = CS.System.Collections.Generic.List(Match3.Datas.GiftDataItem)()
    for _, goods in ipairs { first, ... } do
        gift.multiGift:Add(own(goods, type, 0).gift)
    end
    return gift
end

for name, of in pairs {
    CoinGift = { -1, 50140 }, IceBreakGift = { 10005, 50101 }, BigRView = { 10005, 50101 }, SelectGift = { 10003, 50102 }, TearView = { 10004, 50189 },
    SkinView = { 10006, 50130 }, LoginGift = { 10001, 50151 }, Zo_LoginGift = { 10001, 50151 }, Yq_LoginGift = { 10001, 50151 }, IceLogin = { 10001, 50151 },
    LoginGift_Season = { 10007, 50152 }, LoginGift_Activity = { 10009, 50164 }, BackGift = { 11, 50160 }, PerksGiftView = { 910011, 50907 },
    StageGift = { 10002, 50110, 50111, 50112 }, StageGift_Season = { 10008, 50161, 50162, 50163 }, StageGift_Activity = { 10010, 50165, 50166, 50167 },
    StageGift_Daily = { 10011, 50150 }, StageGift_Grow = { 10013, 50120, 50121, 50122, 50123 }, RankGiftView = { 10012, 50103, 50104 },
} do
    samples[name] = offer(table.unpack(of))
end
samples.PerksGiftView.gift.title = "pkg_title_perks"
for name, type in pairs { LoginGift = 10001, LoginGift_Season = 10007, LoginGift_Activity = 10009, BackGift = 11, IceBreakGift = 10005 } do
    others[name] = offer(type, 50104)
end
for name, type in pairs { StageGift = 10002, StageGift_Season = 10008, StageGift_Activity = 10010, StageGift_Grow = 10013 } do
    others[name] = offer(type, 50123, 50150, 50162)
end

local Local = Match3.Managers.UserGiftLocalManager.Instance
function before.CoinGift() Match3.Managers.GiftManager.Instance:SetGiftData(-1, samples.CoinGift) end
before.IceBreakGift = before.CoinGift
-- The window empties its list.
function before.NewSkin() samples.NewSkin = { 110, look() } end
function before.DoubleView() Local:SetDBEndTime(later()) end
function before.LocalIce() Local:SetLCIEndTime(later()) end
function before.LocalSelect() Local:SetLcSelectEndTime(later()) end
function before.RewardView() Match3.Managers.ADTradeManager.Instance:OfferOnfire(later()) end
function before.SuperSale()
    Events.all[Events.SALE] = Events.Get(Events.SALE) or { beginTime = 0, endTime = later(), showTime = 0, activityInfo = { id = "1" } }
end

-- The lobby's pages, by the names in Game/UI/Home/Tabs, and the choice of characters. Each is opened from the first page.
local PAGES = { home = true, shop = true, album = true, team = true, rank = true, characters = true }

local function characters()
    return Match3.MainPageController.Instance.CardSelectPresenter
end

local function openPage(name)
    if name == "characters" then
        characters():Open(Match3.Datas.BattleType.None)
    else
        require("Game/Lobby/Lobby").Pages():Open(name)
    end
end

local function closePage(name)
    if name == "characters" then
        characters():Close()
    else
        require("Game/Lobby/Lobby").Pages():GoHome()
    end
end

-- The names of all pages and windows, always in the same order.
function Walk.Names()
    local names = {}
    for name in pairs(PAGES) do
        names[#names + 1] = name
    end
    table.sort(names)
    return table.concat(names, " ") .. " " .. table.concat(Windows.Names(), " ")
end

-- Opens a page or window as if the player had asked for it; `isOther`: with other contents than usual, if there are any.
function Walk.Open(name, isOther)
    Walk.name = name
    if PAGES[name] then
        return openPage(name)
    end
    if before[name] then
        before[name]()
    end
    Windows.Push(name, true, isOther and others[name] or samples[name])
end

-- Only returns the page or window that was requested last.
function Walk.Window()
    if PAGES[Walk.name] then
        return Walk.name == "characters" and characters().Object or require("Game/Lobby/Lobby").Pages():Page(Walk.name).gameObject
    end
    local queue = UIMgr.GetInstance().queue
    local window, record = queue.CurWindow, private(queue)._opened
    return window and window:IsValid() and record and record.PopName == Walk.name and window.Object or nil
end

-- The open window, and the name of the topmost object.
function Walk.Shown()
    local queue, top = UIMgr.GetInstance().queue, require("Game/UI/Base/Window").Top()
    local record = private(queue)._opened
    return ("%s, %s"):format(record and record.PopName or "no window", top and top.gameObject.Name or "the page")
end

function Walk.IsShown()
    local window = Walk.Window()
    local inner = window and window:Find("window") or window
    return inner and inner.ActiveInHierarchy or false
end

-- Closes with the back key; windows that wait for their goods to be collected are closed directly.
function Walk.Close()
    if PAGES[Walk.name] then
        closePage(Walk.name)
        Walk.name = nil
        return
    end
    local window = Walk.Window()
    if not window then
        return
    end
    Match3.Managers.MobileTaskManager.Instance:CloseTopViewWrapper()
    local script = window:GetComponent(CS.ZEPHEngine.Lua.LuaObjectBehaviour).Table
    -- The others have already closed themselves.
    if script.Close and not script.isClosing then
        script:Close()
    end
end

-- As at launch, for a player who has finished the guide's tour.
function Walk.LogIn(done)
    local Seen, Store = require("Game/Tutorial/Seen"), Match3.Services.PersistentService.Instance
    local progress = Store:LoadTutorialData()
    for _, step in ipairs(require("Game/Tutorial/TourSteps")) do
        if step.track then
            progress[step.kept] = math.max(progress[step.kept], step.index)
        else
            Seen.Add(step.name)
        end
    end
    Store:SaveTutorialData(progress)
    CS.Orrin.Preferences.SetInt("UnlockTeam", 1)
    require("Game/Start/Start").LogIn(done)
end

-- Reopens the lobby in another language, as after a change in the settings.
function Walk.Speak(code, done)
    local state = Match3.Managers.ConfigStateManager.Instance
    state.TransitionStatusType = Match3.Managers.TransitionStatusType.Language
    CS.Vellaro.Tools.VLLocalizationSettings.CurrentLanguage = code
    Match3.Managers.ConfigResourceLoader.Instance:InitLocale(function()
        require("Game/Lobby/Lobby").Open("MainPage")
        done()
    end)
end

return Walk
