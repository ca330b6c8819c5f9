-- What the free perks share. Their native view handles everything that has no function here: the button, the dark board, the
-- chosen cell, and how a use ends or is cancelled. A function named like the view's replaces it, and can call the original.
local Battle = require("Game/Battle/Battle")
local Match3 = CS.Vellaro.Match3

local FreePerk = require("ZEPHLua/Utility/Class").extend()

-- The view reads the capitalised values.
function FreePerk:DoAwake()
    self.PerksId, self.Btn, self.Anim = self._perksId, self._btn, self._anim
    self.IconImg, self.BlueIcon, self.RedIcon = self._iconImg, self._blueIcon, self._redIcon
end

function FreePerk:GetCurPerks()
    return Match3.Match3Controller.Instance.PerksPresenter.CurPerks
end

-- A perk cut off by the end of its battle may outlive the controller.
function FreePerk:SetCurPerksImp(view)
    local battle = Match3.Match3Controller.Instance
    if battle ~= nil then
        battle.PerksPresenter.CurPerks = view
    end
end

function FreePerk:GetPos()
    return self._anim.Transform.Position
end

-- The use can no longer be cancelled.
function FreePerk:Confirm()
    self.IsCancelAvailable = false
    Battle.Raise("OnPauseTime")
    self.selfBehaviour:ShowConfirmed()
end

-- Plays the perk's own animation on the board.
function FreePerk:ShowSymbol(object, position)
    object.Transform.Position = position
    object:SetActive(true)
    self._perksSymbol:Play("Work")
    Battle.Raise("OnPlayAudio", self.sound)
end

return FreePerk
