-- The script side of a visit to the lobby: its pages, and the guide, who teaches everything once more.
local Seen, Steps, Tour = require("Game/Tutorial/Seen"), require("Game/Tutorial/TourSteps"), require("Game/Tutorial/Tour")
local Tabs, Window = require("Game/UI/Home/Tabs"), require("Game/UI/Base/Window")
local Match3, Orrin = CS.Vellaro.Match3, CS.Orrin
local Store = Match3.Services.PersistentService.Instance

local Visit = {}

-- What she has taught on this visit, by name; nil if she stays silent.
local taught

local names, has, add = {}, Seen.Has, Seen.Add
for _, step in ipairs(Steps) do
    names[step.name or ""] = not step.track
end

function Seen.Has(name)
    if taught and names[name] then
        return taught[name] == true
    end
    return has(name)
end

function Seen.Add(name)
    if taught and names[name] then
        taught[name] = true
    else
        add(name)
    end
end

local function pages()
    return require("Game/Lobby/Lobby").Pages()
end

local function isDone(step)
    return step.track and Store:LoadTutorialData()[step.kept] >= step.index or not step.track and Seen.Has(step.name)
end

-- Every visit begins on the first page.
function Visit.Pages()
    local all = { "home" }
    for _, tab in ipairs(Tabs) do
        if tab.name ~= "home" then
            all[#all + 1] = tab.name
        end
    end
    return table.concat(all, " ")
end

-- Scrolls everything on the page to its end, or back.
function Visit.Scroll(isToEnd)
    for _, list in ipairs(pages():Page(pages().current).gameObject:GetComponentsInChildren(Orrin.ScrollView)) do
        list.NormalizedPosition = CS.System.Numerics.Vector2(isToEnd and 1 or 0, isToEnd and 0 or 1)
    end
end

-- Begins or ends a visit on which the guide speaks.
function Visit.Teach(isTaught)
    taught = isTaught and {} or nil
    local progress = Store:LoadTutorialData()
    for _, step in ipairs(Steps) do
        if step.track then
            progress[step.kept] = isTaught and 0 or math.max(progress[step.kept], step.index)
        end
    end
    Store:SaveTutorialData(progress)
end

-- How many things the guide may still teach where the player is now.
function Visit.Lessons()
    local top, native, left = Window.Top(), require("Game/UI/Base/UIMgr").GetInstance().queue.CurWindow, 0
    local window = top and top.gameObject or native and native:IsValid() and native.Object
    local place = window and window.Name:gsub("%(Clone%)$", "") or pages().current
    for _, step in ipairs(Steps) do
        if step.place == place and not isDone(step) then
            left = left + 1
        end
    end
    return left
end

-- The first page and the windows of the events that are going on.
function Visit.OfEvents()
    local Events, windows = require("Game/Lobby/Events"), { "home" }
    for _, row in ipairs(require("Game/UI/Home/Sides")) do
        if row.event and Events.Get(row.event) then
            windows[#windows + 1] = row.window
        end
    end
    return table.concat(windows, " ")
end

-- What the guide says at the moment; nil if she only points at something.
function Visit.Guide()
    local view = Match3.MainPageController.Instance.Object:GetComponentInChildren(Match3.Views.UITutorialClickView, true)
    return Match3.Managers.TutorialManager.Instance.IsShowing and view and view.Object.ActiveInHierarchy and view.Object or nil
end

-- The player has read it.
Visit.GoOn = Tour.Leave

return Visit
