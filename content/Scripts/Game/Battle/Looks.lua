-- How a look helps its side in battle, as `skin_config` says. The start record names the looks of both sides, so every game that
-- plays the battle, or plays it again, agrees on it.
local Battle, Kinds = require("Game/Battle/Battle"), require("Game/Battle/Kinds")
local Match3 = CS.Vellaro.Match3
local Configs, SkinType = Match3.Managers.ConfigResourceLoader.Instance, Match3.Datas.SkinType

local Looks = {}

local function by(look, kind)
    local row = Configs:GetSkinConfig(look)
    return row and row.e_skin_type == kind and row.param1 or 0
end

-- What is left of the energy that a skill needs.
function Looks.Energy(charge, look)
    return charge - by(look, SkinType.SubEnergy)
end

function Looks.Help()
    local function help(side, other)
        side.MaxEnergy = Looks.Energy(side.MaxEnergy, side.SkinId)
        -- Those who play together aren't rivals.
        side.ExtraTime = by(side.SkinId, SkinType.AddSelfTime) - (Kinds.Now().isShared and 0 or by(other.SkinId, SkinType.SubOtherTime))
    end
    help(Battle.Info.UserInfo, Battle.Info.OpInfo)
    help(Battle.Info.OpInfo, Battle.Info.UserInfo)
end

return Looks
