-- Battles among friends and team mates: who may be asked, the asking, and the way into the battle once both have agreed.
local View = require("Game/UI/Base/View")
local Match3 = CS.Vellaro.Match3
local BattleType = Match3.Datas.BattleType
local Http = Match3.Services.HttpService.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance

-- The kinds of battle that one can ask for; `kind` is the one that was asked for last, by either side.
local Challenge = { DUEL = BattleType.FriendBattleMode, RUMBLE = BattleType.RumbleMode, TOGETHER = BattleType.TeamSoloMode }
Challenge.kind = Challenge.DUEL

-- What an invitation says of each kind.
local WORDS = { { Challenge.DUEL, "" }, { Challenge.RUMBLE, "9" }, { Challenge.TOGETHER, "11" } }

function Challenge.Words()
    for _, known in ipairs(WORDS) do
        if known[1] == Challenge.kind then
            return known[2]
        end
    end
end

-- The friends as the server knows them, oneself among them, best first. `friends`: as it told them last.
function Challenge.Friends(done, failed)
    Http:RequestInviteFriendsRank(Match3.Datas.SInviteFriendsRankParam(), function(friends)
        Challenge.friends = friends
        done(friends)
    end, failed or function() end)
end

-- `yes` runs when this player (as their profile tells) can be asked: a friend or a team mate.
function Challenge.WhenClose(player, yes)
    if player.uid == Http.LoginResult.uid or require("Game/Lobby/Lobby").IsComputer(player.uid) then
        return
    elseif (player.teamName or "") ~= "" and player.teamName == Http.LoginResult.teamName then
        return yes()
    end
    Challenge.Friends(function(friends)
        for i = 0, friends and friends.Count - 1 or -1 do
            if friends[i].uid == player.uid then
                return yes()
            end
        end
    end)
end

function Challenge.Ask(uid, name, kind)
    Challenge.kind = kind
    local chat = Match3.Services.ChatService.Instance
    if not chat.IsConnected then
        return Tools:OpenTextTip(Tools:GetLocalizedString("friend.offline"), nil)
    end
    Challenge.asked, Challenge.since = uid, tostring(Tools:GetTimeStamp(false))
    chat:BattleRequestFriendsMatch(uid)
    require("Game/UI/Base/Windows").Open("Asking", { uid = uid, name = name, kind = kind }, function(isAnswered)
        Challenge.asked = nil
        if not isAnswered then
            Challenge.TakeBack(uid)
        end
    end)
end

-- The player waits no longer for this friend, or does not come after all: the friend need not wait either.
function Challenge.TakeBack(uid)
    Match3.Services.ChatService.Instance:BattleResponseFriendsMatch(uid, 0, "")
end

-- The line broke while the player waits. By `since` the server knows that it is the same challenge, and repeats what was answered.
function Challenge.AskAgain()
    if Challenge.asked then
        Match3.Services.ChatService.Instance:BattleRequestFriendsMatch(Challenge.asked)
    end
end

-- The page of characters opens for a battle with a friend; answers the page's title. An invitation says what it is for; an answer, and an
-- agreement on one more, are for the same as before.
function Challenge.Choose(page)
    local friend = page.FriendData
    for _, known in ipairs(WORDS) do
        if not page._isSelfChallenge and friend.msg == known[2] then
            Challenge.kind = known[1]
        end
    end
    return View.Say(Challenge.kind == Challenge.TOGETHER and "cards.with" or "cards.against", friend.nick)
end

-- Whether somebody's challenge waits for the player's answer; `uid`: that friend's.
function Challenge.IsAsked(uid)
    local lobby = Match3.MainPageController.Instance
    local view = lobby ~= nil and lobby:IsValid() and lobby.uIFriendMatchView
    return view and view.BgView.ActiveInHierarchy and (uid == nil or view.MatchData.uid == uid)
end

-- What a friend's answer means by now: the key of the words for one that brings none. Nothing where nobody waits for it any more.
function Challenge.Hear(answer)
    if Challenge.asked == answer.uid then
        -- Nobody has said a word: the server has answered.
        return "friend.silent"
    elseif answer.value == 0 and Challenge.IsAsked(answer.uid) then
        return "friend.stopped"
    elseif answer.value == 0 and Challenge.Part(answer.uid) then
        return "friend.gone"
    end
end

-- A friend with whom a battle was agreed does not come: the player leaves the choice of characters, or the wait. Answers whether there
-- was such an agreement.
function Challenge.Part(uid)
    local lobby, Search = Match3.MainPageController.Instance, require("Game/Lobby/Search")
    local page = lobby ~= nil and lobby:IsValid() and lobby.CardSelectPresenter
    if not page or not page._isFriendMatch or page.FriendData.uid ~= uid or Search.HasFound() then
        return false
    end
    if Search.IsOpen() then
        Search.GoBack()
    else
        page:Close()
    end
    return true
end

-- Whether a challenge may come now: the player is in the lobby, and busy with nothing that must not be interrupted.
function Challenge.IsFree()
    local lobby = Match3.MainPageController.Instance
    return lobby ~= nil and lobby:IsValid() and not Challenge.IsAsked()
        and not lobby.CardSelectPresenter._isFriendMatch and not require("Game/Lobby/Search").IsOpen() and not Tools.IsLoading
end

return Challenge
