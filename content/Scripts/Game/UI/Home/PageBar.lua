-- The bar at the bottom, and the pages that it opens next to the first one.
local Tabs = require("Game/UI/Home/Tabs")
local Unlock = require("Game/Lobby/Unlock")
local Match3, Orrin = CS.Vellaro.Match3, CS.Orrin
local Configs = Match3.Managers.ConfigResourceLoader.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance
local Vector2 = CS.System.Numerics.Vector2

local WIDTH, SLIDE, SECONDS = 1080, 200, 0.18

local PageBar = require("Game/UI/Base/View").extend()

function PageBar:Init()
    self.pages, self.current, self.there = {}, "home", {}
    self.view = self.gameObject:GetComponent(Match3.Views.UIHomeBottomView)
    for place, tab in ipairs(Tabs) do
        local isThere = tab.template == nil or Orrin.Assets.Exists(tab.template .. ".prefab")
        self:Show(tab.name, isThere)
        if isThere then
            self.there[#self.there + 1] = tab
            self:Press(tab.name, function() self:Ask(place) end)
        end
    end
    for place, tab in ipairs(self.there) do
        self:At(tab.name).Rect.AnchoredPosition = Vector2((place - 0.5) * WIDTH / #self.there - WIDTH / 10, 0)
    end
    require("Game/Managers/RedBadgeManager").GetInstance():Add("album", require("Game/UI/Album/Stickers").HasNews)
    for _, slot in ipairs { "OnSetShopRedPointState", "OnSetSettingRedPointState" } do
        self:Listen(slot, function() self:Refresh() end)
    end
    self:Refresh()
end

-- Shows which page is open, which are locked, and where something new is waiting.
function PageBar:Refresh()
    local dots = require("Game/Managers/RedBadgeManager").GetInstance()
    -- Coins lead to the shop from the first minute on, and then this is the way back.
    self:Show(nil, self.current ~= "home" or #self.there > 1 and Unlock.IsOpen("pages"))
    for _, tab in ipairs(self.there) do
        local button, isOpen = self:At(tab.name), self:IsOpen(tab)
        self:Show(button:Find("lit"), tab.name == self.current)
        self:Show(button:Find("lock"), not isOpen)
        dots:Show(self, button:Find("badge"), isOpen and tab.name ~= self.current and tab.dot or nil)
    end
    self:Mark(self:At(self.current))
end

-- Where other scripts find what marks the open page.
function PageBar:Mark(button)
    local view, arrows = self.view, button:Find("lit/arrows")
    view._buttonBg, view._name = button:Find("lit"):GetComponent(Orrin.Image), button:Find("word"):GetComponentInChildren(Orrin.Label, true)
    view._arrows, view._leftarrows, view._rightarrows = arrows, arrows:Find("left"), arrows:Find("right")
    view._leftarrows:SetActive(self.current ~= self.there[1].name)
    view._rightarrows:SetActive(self.current ~= self.there[#self.there].name)
end

function PageBar:IsOpen(tab)
    return not tab.opens or Unlock.IsOpen(tab.opens)
end

function PageBar:Ask(place)
    local tab = Tabs[place]
    if self:IsOpen(tab) then
        -- Players may leave the page and come back before it has its answers.
        Orrin.Button.Act(nil, function() self:Open(tab.name) end)
    else
        Tools:OpenTextTip(self.Say("spin.unlock", Unlock.At(tab.opens)), nil)
    end
end

-- `wish` tells the page what to show first.
function PageBar:Open(name, wish)
    if name == self.current then
        return
    end
    local before = self.current
    local page = self:Page(name)
    local isRight = self:Place(name) > self:Place(before)
    self.current = name
    self:Show(self:Page(before).gameObject, false)
    self:Tell(before, "Hidden")
    self:Show(page.gameObject, true)
    self:SlideIn(page.gameObject.Rect, isRight and SLIDE or -SLIDE)
    self:Tell(name, "Shown", wish)
    CS.Vellaro.Tools.Moments.Tell(name)
    self:Refresh()
    local tell = self.view.uiPageView.OnPageChanged
    if tell ~= nil then
        tell(self:Place(name) - 1)
    end
end

-- Returns to the first page, and says whether another was open. A page that gets covered would stop halfway, so it jumps.
function PageBar:GoHome(isCovered)
    local isAway = self.current ~= "home"
    self:Open("home")
    if isAway and isCovered then
        Orrin.Tween.Kill(self:Page("home").gameObject.Rect, true)
    end
    return isAway
end

function PageBar:Place(name)
    for place, tab in ipairs(Tabs) do
        if tab.name == name then
            return place
        end
    end
    error("no page " .. name, 2)
end

-- The page's script, created at the first visit. What fails then may work the next moment.
function PageBar:Page(name)
    if not (self.pages[name] or self:Make(name) or self:Make(name)) then
        Tools:OpenTextTip(self.Say("game.allinfo.fail"), nil)
        error("no page " .. name, 0)
    end
    return self.pages[name]
end

-- False if the page's script fails.
function PageBar:Make(name)
    local lobby = Match3.MainPageController.Instance
    if name == "home" then
        self.pages.home = lobby.HomePagePresenter:GetComponent(CS.ZEPHEngine.Lua.LuaObjectBehaviour).Table
        return true
    end
    local template = Configs:GetHomeUIPrefab(Tabs[self:Place(name)].template)
    local object = Orrin.Templates.Instantiate(template, lobby.Object:Find("places").Transform)
    local script = object:GetComponent(CS.ZEPHEngine.Lua.LuaObjectBehaviour)
    script:InitBinder()
    self.pages[name] = script.Table
    local isThere, why = pcall(script.Table.Init, script.Table)
    if not isThere then
        self.pages[name] = nil
        Orrin.EngineObject.DestroyNow(object)
        CS.Vellaro.Tools.VLDebug.LogError(why)
    end
    return isThere
end

function PageBar:Tell(name, what, wish)
    local page = self.pages[name]
    if page[what] then
        page[what](page, wish)
    end
end

function PageBar:SlideIn(rect, from)
    Orrin.Tween.Kill(rect)
    local home = Vector2(0, rect.AnchoredPosition.Y)
    rect.AnchoredPosition = home + Vector2(from, 0)
    rect:AnchorTo(home, SECONDS)
    -- Whoever goes home may press the large button at once. Elsewhere, there could be a price at that place.
    local rest = self.current == "home" and Orrin.PointerEvents.RestFamiliar or Orrin.PointerEvents.Rest
    rest(rect.Object, SECONDS)
end

-- Called by the program to open a page, by its place from the left.
function PageBar:MoveController(place, isSliding)
    self:Open(Tabs[place + 1].name)
    if isSliding == false then
        Orrin.Tween.Kill(self:Page(self.current).gameObject.Rect, true)
    end
end

return PageBar
