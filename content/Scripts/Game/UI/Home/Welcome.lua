-- A short film about the game.
local FILM = "Films/Battle.prefab"

local Welcome = require("Game/UI/Base/Window").extend { ways = { "shade" } }

function Welcome:Fill()
    local view = self.view
    view.OnPrepared = function()
        self:Show("window/wait", false)
        view:PlayVideo()
    end
    view.OnFailed = function()
        CS.Vellaro.Tools.TansyTools.Instance:OpenTextTip(self.Say("error.no.video.tittle"), nil)
        self:Close()
    end
    view.OnClickClose = function()
        self.Sound("AL_Normal_Click")
        self:Close()
    end
    view.Vp:add_EndReached(function() self:Close() end)
    view:SetUrl(FILM)
    view:PrepareVideo()
end

return Welcome
