-- A character's card, as it flies to the player or appears in a fan. The part "card-face" draws it.
local CardFace = require("Game/UI/Base/View").extend()

-- `picture`, or the row of a look, replaces the character's usual card.
function CardFace:Init(card, count, isButton, picture, look)
    if not card then
        return
    end
    if picture then
        self:SetPicture(picture)
    else
        self:SetRoleImg(look and look.skin_icon or card.icon)
    end
    self:HideMask()
    self:showCount(count)
    local view = self.view
    if view._cardBtn ~= nil then
        self:Allow(view._cardBtn, isButton)
        self:Press(view._cardBtn, function()
            if view.OnClickCard ~= nil then
                view.OnClickCard(card.id, count)
            end
        end)
    end
end

function CardFace:SetPicture(picture)
    -- A picture that is still loading must not replace it.
    self._pictures[self:At("face").Id] = nil
    self.view._roleImg.Sprite = picture
end

function CardFace:SetRoleImg(name)
    self:Picture("face", name)
end

function CardFace:SetMat(material)
    self.view._roleImg.Material = material
end

-- Single cards show no number.
function CardFace:showCount(count)
    local label = self.view._numText
    if label ~= nil then
        label.Text = count and count > 1 and "x" .. count or ""
    end
end

-- In a fan, the chosen card comes forward and the others darken.
function CardFace:PlayChoose()
    self:HideMask()
    self.view._anim:Play("Choose")
end

function CardFace:PlayIdle()
    self:HideMask()
    self.view._anim:Play("Idle")
end

function CardFace:PlayCancle()
    self.view._skinMask:SetActive(true)
    self.view._anim:Play("Cancel")
end

function CardFace:HideMask()
    self.view._skinMask:SetActive(false)
end

return CardFace
