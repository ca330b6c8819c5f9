-- The common dialog: a text and one or two buttons. A press runs the caller's function; whoever opened the dialog closes it.
local Defines = CS.Vellaro.Match3.Defines

local TipView = require("ZEPHLua/Utility/Class").extend()

function TipView:Open(title, content, button, onClick)
    self.title.Text, self.content.Text = title, content
    self:Show(self.left, button, onClick)
    self.right.Object:SetActive(false)
    self:Place(self.left, 0)
end

function TipView:OpenWithTwoBtns(params)
    self:Open(params.title, params.content, params.btnContent, params.onClick)
    if params.needRightBtn then
        self:Show(self.right, params.rightBtnContent, params.onRightClick)
        self:Place(self.left, -190)
        self:Place(self.right, 190)
    end
end

-- The back key presses the left button, which does no harm.
function TipView:MobileBackDismiss()
    self.left:Click()
    return true
end

function TipView:Place(button, x)
    button.Rect.AnchoredPosition = CS.System.Numerics.Vector2(x, button.Rect.AnchoredPosition.Y)
end

-- A reopened dialog forgets what its buttons did before.
function TipView:Show(button, text, onClick)
    button.Object:SetActive(true)
    button.Object:Find("label"):GetComponent(CS.Orrin.Label).Text = text
    button:RemoveAllListeners()
    button:add_Clicked(function()
        local play = CS.Vellaro.Match3.SignalBus.OnPlayAudio
        if play then
            play(Defines.Audio.AL_Normal_Click)
        end
        if onClick then
            onClick()
        end
    end)
end

return TipView
