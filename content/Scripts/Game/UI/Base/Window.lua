-- What all windows share: how they come and go, by their cross, the back key or a press beside them. A window is a row in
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
local View = require("Game/UI/Base/View")
local Managers, Orrin = CS.Vellaro.Match3.Managers, CS.Orrin
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local Window = View.extend()

-- Runs once, when the window opens, with what its opener gave along.
function Window:Fill() end

-- False while the window must stay, for something in it is paid and not yet collected.
function Window:MayClose()
    return true
end

function Window:Begin(param)
    View.Play("AL_switch")
    Managers.MobileTaskManager.Instance:AddRecordWrapper(
        Managers.PopupWrapper.Builder():SetName(self.popName):SetLuaPopup(self.selfBehaviour):Build())
    for _, way in ipairs { "window/close", "shade" } do
        self:Press(way, self.Leave)
    end
    self:Fill(param)
end

-- The player wants to go; answers whether the window agrees.
function Window:Leave()
    if self:MayClose() then
        self:Close()
        return true
    end
    return false
end

Window.MobileBackDismiss = Window.Leave

-- `closed`, the opener's function, gets what the window was closed with.
function Window:Close(result)
    if self.isClosing then
        return
    end
    self.isClosing = true
    if self._onDismiss then
        self._onDismiss()
    end
    self:At("window"):GetComponent(Orrin.CanvasGroup).CatchesPointer = false
    local player = self.gameObject:GetComponent(Orrin.ClipPlayer)
    player:Play("Close")
    Tools:DOLateExec(player:Length("Close"), function()
        Orrin.EngineObject.Destroy(self.gameObject)
    end)
    if self.closed then
        self.closed(result)
    end
end

return Window
