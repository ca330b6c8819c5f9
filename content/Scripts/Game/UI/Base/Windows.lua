-- All windows that scripts open, by name, each with its template. To add one, add a row here. Those with a type of their own
-- in the program's queue, such as Sign, are listed there.
local Match3, Orrin = CS.Vellaro.Match3, CS.Orrin
local Configs = Match3.Managers.ConfigResourceLoader.Instance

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
    NewCard = "NewSkinUnlockView",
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

local Windows = { templates = templates }

local function queue()
    return require("Game/UI/Base/UIMgr").GetInstance().queue
end

-- Opens a window for the player: above the one already shown, or else through the queue. `param` is for its `Fill`; `closed`
-- runs when it closes, with its result. Windows with a type of their own report no result.
function Windows.Open(name, param, closed)
    local shown = queue().CurWindow
    if not (shown and shown:IsValid()) then
        Windows.Push(name, true, param, closed)
    elseif templates[name] then
        Windows.Make(name, { param = param, closed = closed }, true)
    else
        queue():OpenAbove(name, param)
    end
end

-- Whether there is such a window.
function Windows.Has(name)
    return templates[name] ~= nil or Match3.Presenters.PopupWindowManager.HasWindow(name)
end

-- Adds a window to the queue: it opens at once if nothing is shown, or else when that has closed. Windows that the game
-- opens by itself, with `isPositive` false, must pass the limits.
function Windows.Push(name, isPositive, param, closed)
    if templates[name] then
        queue():PushLuaWindow(name, SCRIPTED, isPositive, { param = param, closed = closed })
    else
        queue():PushWindow(name, isPositive, param)
    end
end

-- Returns the window's script; nil without a template.
function Windows.Make(name, request, isPositive)
    local template = templates[name] and Configs:GetHomeUIPrefab(templates[name])
    if not template then
        return nil
    end
    local object = Orrin.Templates.Instantiate(template, Match3.MainPageController.Instance.Transform)
    if not object:GetComponent(CS.Vellaro.PopupWindow) then
        object:AddComponent(CS.Vellaro.LUAPopupWindow)
    end
    local script = object:GetComponent(CS.ZEPHEngine.Lua.LuaObjectBehaviour)
    script:InitBinder()
    local window = script.Table
    window.popName, window.closed = name, request.closed
    window:Begin(request.param, isPositive)
    return window
end

return Windows
