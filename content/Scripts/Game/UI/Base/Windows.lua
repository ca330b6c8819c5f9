-- All windows of the lobby by name, and the only way to open them. To add one, add a row with its template here. Windows
-- with a type of their own, such as Sign, have their template in PopupWindowManager.Windows.cs.
local PopupWindowManager = CS.Vellaro.Match3.Presenters.PopupWindowManager

local SCRIPTED = -1

local templates = {
    Ask = "AskWindow",
    Menu = "SettingView",
    Settings = "SettingsWindow",
    Profile = "PlayerInfoView",
    ChangeAccountView = "ChangeAccountView",
    FriendView = "InviteFriendsListPanelView",
    InviteFriends = "InviteFriendsChoicePanelView",
    ChangeName = "ChangeNickNameView",
    ChangeIcon = "UIChangeIconFlagView",
    Perks = "PerksWindow",
    Ranks = "UIRankView",
    News = "NotificationView",
    Help = "HelpView",
    Rules = "RulesView",
    Welcome = "WelcomeVideoView",
    NewVersion = "UIVersionView",
    Recovery = "RecoveryView",
    Community = "OfficialCommunityView",
    Emotes = "ExpressionView",
    OpenBox = "OpenBoxView",
    NewSkin = "NewSkinUnlockView",
    Asking = "AskingView",
    NewTeam = "TeamCreateView",
    TeamEdit = "TeamInfoEditPanelView",
    TeamIcon = "TeamIconChoosePanelView",
    Looks = "LooksWindow",
    BuyPerk = "BuyPerk",
    DailyMode = "DailyModleInfoView",
    SeasonPass = "SeasonPassView",
    SeasonEnd = "Season",
    SeasonInfoView = "UINewSeasonInfoView",
    Tournament = "TournamentDailyRankView",
    Spin = "SpinView",
    Spins = "SpinsView",
    Book = "OpenBookView",
    SelectGift = "UISelectGiftView",
}

local typed = {}
for _, name in pairs(PopupWindowManager.GetWindowNames()) do
    typed[name] = true
end

local Windows = {}

-- What the queue keeps for a window of scripts: its parameter, and the function that gets its result. If the queue holds
-- anything else, such as a record from native code, that is the parameter itself.
local Request = {}

local function queue()
    return require("Game/UI/Base/UIMgr").GetInstance().queue
end

local function pack(param, closed)
    return setmetatable({ param = param, closed = closed }, Request)
end

-- Opens a window for the player: above the one already shown, or else through the queue. `param` is for its `Fill`; `closed`
-- runs when it closes, with its result. Windows with a type of their own report no result.
function Windows.Open(name, param, closed)
    local shown = queue().CurWindow
    if not (shown and shown:IsValid()) then
        Windows.Push(name, true, param, closed)
    elseif typed[name] then
        queue():OpenAbove(name, param)
    else
        queue():OpenAbove(name, pack(param, closed))
    end
end

-- Adds a window to the queue: it opens at once if nothing is shown, or else when that has closed. Windows that the game
-- opens by itself, with `isPositive` false, must pass the limits.
function Windows.Push(name, isPositive, param, closed)
    if typed[name] then
        queue():PushWindow(name, isPositive, param)
    else
        queue():PushLuaWindow(name, SCRIPTED, isPositive, pack(param, closed))
    end
end

function Windows.Has(name)
    return templates[name] ~= nil or typed[name] ~= nil
end

function Windows.Names()
    local names = {}
    for _, rows in ipairs { templates, typed } do
        for name in pairs(rows) do
            names[#names + 1] = name
        end
    end
    table.sort(names)
    return names
end

-- Called by the queue to show the window of one of its records. False if there is none.
function Windows.Show(record)
    local template, param = templates[record.PopName], record.Param
    if not template then
        return false
    elseif getmetatable(param) == Request then
        return queue():Make(template, record, param.param, param.closed)
    end
    return queue():Make(template, record, param, nil)
end

return Windows
