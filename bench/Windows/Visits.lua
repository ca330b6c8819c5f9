-- The scripts' side of the offers measurement: what covers the page, and the player's own steps there.
local UIMgr, Window = require("Game/UI/Base/UIMgr").GetInstance(), require("Game/UI/Base/Window")
local Match3, Orrin = CS.Vellaro.Match3, CS.Orrin

-- Windows that stay until their goods are collected need one of these first.
local STEPS = { "window/box", "window/skip", "window/collect" }

local Visits = {}

-- The name of the open window, with a star if nobody asked for it; "" on a free page.
function Visits.Shown()
    local window, record = UIMgr.queue.CurWindow, private(UIMgr.queue)._opened
    if window and window:IsValid() and record then
        return record.PopName .. (record.IsPositive and "" or "*")
    end
    return Window.Top() and "above" or ""
end

function Visits.Window()
    local window = UIMgr.queue.CurWindow
    return window and window:IsValid() and window or nil
end

-- One press on the way back to the page.
function Visits.Leave()
    local top = Window.Top()
    if not top or top:MayClose() then
        Match3.Managers.MobileTaskManager.Instance:CloseTopViewWrapper()
        return
    end
    for _, name in ipairs(STEPS) do
        local step = top.gameObject:Find(name)
        local button = step and step.ActiveInHierarchy and step:GetComponent(Orrin.Button)
        if button and button.Interactable then
            return button:Click()
        end
    end
end

return Visits
