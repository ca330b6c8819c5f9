-- Reports which skills players use, for studying battles. On a desktop this only goes to the log.
local Battle = require("Game/Battle/Battle")

-- The skills of these cards count once their cell is chosen, all others immediately.
local BattleLogUtil = { NeedClickCellSkillIds = { 107, 110, 112, 113, 123, 139 } }

function BattleLogUtil.BattleActionSkill()
    CS.Orrin.Log.Info(string.format("Skill %d used in round %d", Battle.Info.UserInfo.CardId, Battle.Info.GenInfo.Round))
end

return BattleLogUtil
