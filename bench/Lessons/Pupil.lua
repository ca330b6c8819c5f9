-- The scripts' side of the lesson measurement: what the guide has said, what she wants now, and the player's own moves.
local Match3 = CS.Vellaro.Match3
local Battle, Seen, Autopilot = require("Game/Battle/Battle"), require("Game/Tutorial/Seen"), require("Game/Battle/Autopilot")
local Manager, Bubble = Match3.Managers.TutorialManager, Match3.Views.UITutorialDialogPop
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local STEPS = { "three", "four", "bolt", "corner", "special", "perk", "hit", "rocket", "beside", "merge" }
local TOUR = require("Game/Tutorial/TourSteps")
local LINES = { "yours", "hearts", "last", "full", "clock" }

local Pupil = {}
local said, sentence = {}, nil

-- Steps already seen are marked as repeated at once; the measurement counts repeated lines itself.
local function hear(names, text, mark)
    for _, name in ipairs(names) do
        if text == Tools:GetLocalizedString("lesson." .. name) then
            said[#said + 1] = mark(name) .. name
        end
    end
end

-- A lobby sentence may be repeated until the player has moved on.
local function hearTour(text)
    for _, step in ipairs(TOUR) do
        if step.words and text == Tools:GetLocalizedString(step.words) and sentence ~= step.words then
            sentence = step.words
            said[#said + 1] = "tour:" .. sentence
        end
    end
end

hotfix(Bubble, "Show", function(bubble, text, ...)
    hearTour(text)
    hear(STEPS, text, function(name) return Seen.Has(name) and "again:" or "step:" end)
    return original(Bubble, "Show")(bubble, text, ...)
end)

hotfix(Bubble, "OnlyShow", function(bubble, text, ...)
    hear(LINES, text, function() return "line:" end)
    return original(Bubble, "OnlyShow")(bubble, text, ...)
end)

hotfix(Match3.Views.UITutorialClickView, "ShowRoleAsideTip", function(view, key, ...)
    hearTour(Tools:GetLocalizedString(key))
    return original(Match3.Views.UITutorialClickView, "ShowRoleAsideTip")(view, key, ...)
end)

function Pupil.Said()
    if sentence and not Manager.Instance.IsShowing then
        said[#said + 1] = "left:" .. sentence
        sentence = nil
    end
    local all = table.concat(said, " ")
    said = {}
    return all
end

-- "" when the guide wants nothing, otherwise one or two places in the world.
function Pupil.Asked()
    local battle = Match3.Match3Controller.Instance
    if not Manager.Instance.IsShowing or not Battle.Alive(battle) then
        return ""
    end
    local pairs = private(Match3.InputManager.Instance)._onlySwipeTsfms
    if pairs.Count > 0 then
        local from, to = pairs[0].Tsfm1.Position, pairs[0].Tsfm2.Position
        return ("%f %f %f %f"):format(from.X, from.Y, to.X, to.Y)
    end
    local hole = battle.UIBattlePresenter.Object:GetComponentInChildren(Match3.InputDetector).Object:Find("hole").Rect.Center
    return ("%f %f"):format(hole.X, hole.Y)
end

-- In the lobby: what the guide points at, or else the way to the next battle. Anything on top of it is closed first.
function Pupil.Way()
    local page, manager = Match3.MainPageController.Instance, Manager.Instance
    if not page.OnBackCheckAction then
        return ""
    end
    local at = page.Transform.Center
    if manager.IsShowing then
        local rect = private(manager)._clickTarget
        at = Battle.Alive(rect) and rect.Center or at
    elseif Match3.Managers.MobileTaskManager.Instance:CloseTopViewWrapper() or require("Game/Lobby/Lobby").Pages():GoHome() then
        return ""
    else
        at = page.HomePagePresenter.Object:Find("play").Rect.Center
    end
    return ("%f %f"):format(at.X, at.Y)
end

-- Changes as long as a battle makes progress.
function Pupil.Sign()
    local info, battle = Battle.Info, Match3.Match3Controller.Instance
    if not Battle.Alive(battle) or not info.GenInfo then
        return "no battle"
    end
    return ("%s %s %s %s %s %s"):format(info.GenInfo.Round, info.GenInfo.Side, info.UserInfo.Score, info.OpInfo.Score, info.UserInfo.Step, info.OpInfo.Step)
end

function Pupil.Play()
    Autopilot.Act(math.random)
end

return Pupil
