-- All windows that scripts open, by their names, each with its template. A new one is a row here. Those with a type of their own in
-- the program's queue, such as Sign, stand there.
local Match3, Orrin = CS.Vellaro.Match3, CS.Orrin
local Configs = Match3.Managers.ConfigResourceLoader.Instance

local SCRIPTED = -1

local templates = {
    Ask = "AskWindow",
    Settings = "SettingsWindow",
    Profile = "ProfileWindow",
    Perks = "PerksWindow",
}

local Windows = { templates = templates }

-- Opens a window for the player: above the one that is shown, else through the queue. `param` is for its `Fill`; `closed` runs when
-- it closes, with what it was closed with.
function Windows.Open(name, param, closed)
    local queue = require("Game/UI/Base/UIMgr").GetInstance().queue
    local request = { param = param, closed = closed }
    if queue.CurWindow and queue.CurWindow:IsValid() then
        Windows.Make(name, request, true)
    else
        Windows.Push(queue, name, true, request)
    end
end

-- Also those that have a type of their own.
function Windows.Push(queue, name, isPositive, request)
    if templates[name] then
        queue:PushLuaWindow(name, SCRIPTED, isPositive, request)
    else
        queue:PushWindow(name, isPositive, request)
    end
end

-- Answers the window's script; none without a template.
function Windows.Make(name, request, isPositive)
    local template = templates[name] and Configs:GetHomeUIPrefab(templates[name])
    if not template then
        return nil
    end
    local object = Orrin.Templates.Instantiate(template, Match3.MainPageController.Instance.Transform)
    if not object:GetComponent(CS.Vellaro.PopupWindow) then
        object:AddComponent(CS.Vellaro.LUAPopupWindow)
    end
    local script = object:GetComponent(CS.ZEPHEngine.Lua.LuaObjectBehaviour)
    script:InitBinder()
    local window = script.Table
    window.popName, window.closed = name, request.closed
    window:Begin(request.param, isPositive)
    return window
end

return Windows
