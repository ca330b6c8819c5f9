-- Conditions on the player, joined by "|": "games:4" battles played, "cup:300" highest trophies reached, "won" the last
-- battle, and "offer" if none was shown today or in the last five battles.
local Http = CS.Vellaro.Match3.Services.HttpService.Instance
local Preferences = CS.Orrin.Preferences
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local OFFER_DAY, OFFER_GAMES = "popwindow_offer_day", "popwindow_offer_games"
local GAMES_BETWEEN_OFFERS = 5

local Limits = {}

local function today()
    return tonumber(os.date("%Y%m%d", Tools:GetTimeStamp(true)))
end

local conditions = {
    games = function(count) return Http.LoginResult.totalGameCount >= count end,
    cup = function(count) return Http.LoginResult.team.max_cup >= count end,
    won = function() return Http.LoginResult.currentWinCount > 0 end,
    offer = function()
        return Preferences.GetInt(OFFER_DAY) ~= today()
            and (not Preferences.HasKey(OFFER_GAMES) or Http.LoginResult.totalGameCount - Preferences.GetInt(OFFER_GAMES) >= GAMES_BETWEEN_OFFERS)
    end,
}

function Limits.Allows(text)
    for name, count in text:gmatch("([^|:]+):?(%d*)") do
        local holds = conditions[name] or error("there is no condition " .. name, 2)
        if not holds(tonumber(count) or 0) then
            return false
        end
    end
    return true
end

-- An offer has been shown.
function Limits.NoteOffer()
    Preferences.SetInt(OFFER_DAY, today())
    Preferences.SetInt(OFFER_GAMES, Http.LoginResult.totalGameCount)
end

return Limits
