-- Asks the player to join somebody who is looking for a rival, for as long as they are.
local Match3 = CS.Vellaro.Match3
local Tools = CS.Vellaro.Tools.TansyTools.Instance

local Invitation = {}
local open

-- The seeker need not wait for this player.
function Invitation.Decline(seeker)
    require("Game/Lobby/Challenge").TakeBack(seeker.uid)
end

-- `words`: the keys of the text and of the buttons for no and yes. `decline`: if a no means more than that.
function Invitation.Ask(seeker, name, words, join, decline)
    decline = decline or Invitation.Decline
    Tools:OpenTipWithTwoBtn("friend.waits", words[1], words[2], function()
        open = nil
        decline(seeker)
    end, words[3], function()
        open = nil
        join()
    end, name)
    open = { uid = seeker.uid, name = name, view = CS.Orrin.Scenes.FindObject(Match3.Views.UICommonTipView) }
end

-- The seeker has found somebody else, or has given up.
function Invitation.End(uid)
    if open and open.uid == uid then
        local ended = open
        open = nil
        if ended.view:IsValid() then
            ended.view:Close()
            Tools:OpenTextTip(ended.name .. " " .. Tools:GetLocalizedString("friend.stopped"), nil)
        end
    end
end

return Invitation
