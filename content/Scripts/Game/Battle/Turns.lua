-- Whose turn it is. Side 1 is the one that leads.
local Battle = require("Game/Battle/Battle")

local Turns = {}

function Turns.Pass(side)
    local gen, user, op = Battle.Info.GenInfo, Battle.Info.UserInfo, Battle.Info.OpInfo
    gen.Side = side
    gen.SidePlayer = (side == 1) == gen.IsFirst and user.UserId or op.UserId
end

return Turns
