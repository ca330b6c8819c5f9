-- The first page's button for today's rules, with the picture of the first one.
local Http = CS.Vellaro.Match3.Services.HttpService.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local DailyButton = require("Game/UI/Base/View").extend()

-- `choose` gets the kind of battle that the player picks in the window.
function DailyButton:Choose(choose)
    self:Press("button", function()
        self.view:SetRedState(false)
        require("Game/UI/Base/Windows").Open("DailyMode", nil, function(kind)
            if kind then
                choose(kind)
            end
        end)
    end)
end

function DailyButton:Init()
    local shown
    -- The rules change at midnight.
    local function look()
        local rules = Http.InitInfo.modeList
        if rules.Count > 0 and rules[0] ~= shown then
            shown = rules[0]
            self:Picture("icon", "icon_" .. shown)
        end
    end
    look()
    Tools:DOLoopExec(1, self.gameObject, look)
    self.view:CheckDailyMode()
end

return DailyButton
