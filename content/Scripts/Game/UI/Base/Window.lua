-- What all windows share: how they open, and close by their cross, the back key or a press outside. A window is a row in
-- Game/UI/Base/Windows, a template around the part "window", and a script that fills it:
--
--     local Hello = require("Game/UI/Base/Window").extend()
--
--     function Hello:Fill(name)
--         self:Text("window/text", self.Say("hello", name))
--         self:Press("ok", self.Close)
--     end
--
--     return Hello
local BackKey, View = require("Game/UI/Base/BackKey"), require("Game/UI/Base/View")
local Managers, PopupWindow, Orrin = CS.Vellaro.Match3.Managers, CS.Vellaro.PopupWindow, CS.Orrin
local Tools = CS.Vellaro.Tools.TansyTools.Instance

-- `ways`: the buttons that close the window.
local Window = View.extend { ways = { "window/close", "shade" }, wait = { template = "WaitInWindow", frame = { ribbon = true, close = true } } }

-- The topmost window; nil when the page is free.
function Window.Top()
    local script = Managers.MobileTaskManager.Instance.TopScript
    return script and script.Table
end

-- Frees the page. A window that must stay open also keeps those below it.
function Window.CloseAll()
    local top = Window.Top()
    while top and top:Leave() do
        top = Window.Top()
    end
end

-- Runs once, when the window opens, with the parameter from its opener.
function Window:Fill() end

-- False while the window must stay open, because something in it is paid for but not yet collected.
function Window:MayClose()
    return true
end

-- The queue starts the window, once its native view is ready. `isPositive`: the player asked for it.
function Window:Begin(param, isPositive)
    View.Sound("AL_switch")
    self.native = self.gameObject:GetComponent(PopupWindow)
    self.native:Appear(isPositive and true or false)
    BackKey.Add(self)
    for _, way in ipairs(self.ways) do
        self:Press(way, self.Leave)
    end
    self:Fill(param)
end

function Window:GetPopName()
    return self.popName
end

-- Makes way for another window.
function Window:GiveWay(name, param)
    require("Game/UI/Base/Windows").Push(name, true, param)
    self:Close()
end

-- The server refused: asks it again what to show, since that may have changed.
function Window:RefusedAnew(button, why)
    self:Refused(button, why)
    self.Recount(why)
    self:Ask()
end

function Window:IsHeld()
    return not self.mustLetGo and not self:MayClose()
end

-- The player tried to close a window that must stay open.
function Window:Stay() end

-- Called after an error: what the window is waiting for may never come, so every way out works from now on.
function Window:LetGo()
    self.mustLetGo = true
    local shade = self:At("shade")
    local button = shade:GetComponent(Orrin.Button) or shade:AddComponent(Orrin.Button)
    button.Shrinks = false
    self:Press("shade", self.Leave)
end

-- The player wants to close the window; returns whether it agrees.
function Window:Leave()
    if self:IsHeld() then
        self:Stay()
        return false
    end
    self:Close()
    return true
end
Window.MobileBackDismiss = Window.Leave

-- `closed`, the opener's function, gets `result`.
function Window:Close(result)
    if self.isClosing or self.gameObject:IsNull() then
        return
    end
    self.isClosing = true
    BackKey.Drop(self)
    Tools:DOLateExec(PopupWindow.PlayClose(self.gameObject, self.gameObject:GetComponent(Orrin.ClipPlayer)), function() self:End() end)
    if self.closed then
        self.closed(result)
    end
end

function Window:End()
    if self.native:IsValid() then
        self.native:Disappear()
    end
    Orrin.EngineObject.Destroy(self.gameObject)
    if self.OnClosed then
        self.OnClosed()
    end
end

return Window
