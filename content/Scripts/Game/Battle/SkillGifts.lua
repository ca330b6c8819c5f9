-- What a character's skill brings besides what its view does, when it is over: card → what happens.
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
