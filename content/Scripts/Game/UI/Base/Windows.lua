-- All windows that scripts open, by their names. A new one is a row here.
local Match3, Orrin = CS.Vellaro.Match3, CS.Orrin
local Configs = Match3.Managers.ConfigResourceLoader.Instance

local templates = {
    Ask = "AskWindow",
    Settings = "SettingsWindow",
    Profile = "ProfileWindow",
    Perks = "PerksWindow",
}

local Windows = {}

-- `param` is for the window's `Fill`, `closed` runs when it closes.
function Windows.Open(name, param, closed)
    local template = templates[name] or error("there is no window " .. name, 2)
    local object = Orrin.Templates.Instantiate(Configs:GetHomeUIPrefab(template), Match3.MainPageController.Instance.Transform)
    local script = object:GetComponent(CS.ZEPHEngine.Lua.LuaObjectBehaviour)
    script:InitBinder()
    local window = script.Table
    window.popName, window.closed = name, closed
    window:Begin(param)
    return window
end

return Windows
