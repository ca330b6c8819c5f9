-- What a character's skill gives when it ends, besides what its view does: card → effect.
local Battle = require("Game/Battle/Battle")
local Fields = require("Game/Battle/Fields")

local GIFTS = {
    [118] = function() Fields.GiveMove(nil) end,
}

local SkillGifts = {}

local function give()
    local gift = GIFTS[Battle.Sides().CardId]
    if gift then
        gift()
    end
end

function SkillGifts.Begin()
    Battle.Signals.remove_OnSkillFinish(give)
    Battle.Signals.add_OnSkillFinish(give)
end

return SkillGifts
