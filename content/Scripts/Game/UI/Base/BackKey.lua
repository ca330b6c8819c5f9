-- For scripts of anything that covers the page: the back key closes what is in front, through `MobileBackDismiss`, which returns
-- true once it has closed.
local Managers = CS.Vellaro.Match3.Managers

local BackKey = {}

function BackKey.Add(script)
    Managers.MobileTaskManager.Instance:AddRecordWrapper(Managers.PopupWrapper.Builder():SetLuaPopup(script.selfBehaviour):Build())
end

-- It has closed.
function BackKey.Drop(script)
    if script._onDismiss then
        script._onDismiss()
    end
end

return BackKey
