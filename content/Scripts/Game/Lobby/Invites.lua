-- The player's invite code, and the rewards for friends who used it.
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance
local Dots = require("Game/Managers/RedBadgeManager").GetInstance()

-- `info`: the server's latest reply, { inviteCode =, inviteCount =, claimLevel = steps taken, rewards = steps now due }.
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
