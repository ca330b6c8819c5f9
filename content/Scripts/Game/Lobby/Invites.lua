-- The player's code for friends, and what the friends who came by it have brought.
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance
local Dots = require("Game/Managers/RedBadgeManager").GetInstance()

-- `info`: what the server told last, { inviteCode =, inviteCount =, claimLevel = steps taken, rewards = steps that are due }.
local Invites = {}

Dots:Add("invite", function() return Invites.info and Invites.info.rewards > 0 end)

function Invites.Ask(done, failed)
    Http:RequestInviteFriendsCode(Match3.Datas.SCommonParam(), function(info)
        Invites.info = info
        Dots:Refresh()
        if done then
            done(info)
        end
    end, failed or function() end)
end

return Invites
