-- Today's best score in a battle alone, stored on this device.
local Preferences = CS.Orrin.Preferences
local SCORE, DAY = "solo_best", "solo_best_day"

local SoloBest = {}

-- Days begin at midnight UTC, as the rules do.
local function today()
    return CS.Vellaro.Tools.TansyTools.Instance:GetTimeStamp(true) // 86400
end

function SoloBest.Of()
    return Preferences.GetInt(DAY) == today() and Preferences.GetInt(SCORE) or 0
end

function SoloBest.Keep(score)
    if score > SoloBest.Of() then
        Preferences.SetInt(SCORE, score)
        Preferences.SetInt(DAY, today())
    end
end

return SoloBest
