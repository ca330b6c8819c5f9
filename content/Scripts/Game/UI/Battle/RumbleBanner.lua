-- Announces the turns of a rumble as in every battle, with the bolt of the skill that is ready again.
local Native = CS.Vellaro.Match3.Views.UIRumbleRoundTipView

local Banner = require("ZEPHLua/Utility/Class").extend()

for _, name in ipairs { "Init", "ShowWaiting", "StopWaitingCount" } do
    Banner[name] = function(self) base(Native, name)(self.view) end
end

function Banner:ShowTip(...)
    self.bolt:SetActive(true)
    base(Native, "ShowTip")(self.view, ...)
end

-- Other banners have no bolt.
function Banner:HideTip(done)
    base(Native, "HideTip")(self.view, function()
        self.bolt:SetActive(false)
        if done then
            done()
        end
    end)
end

return Banner
