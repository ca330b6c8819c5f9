-- Perks act as skills do.
return require("Game/Battle/States/SkillState")
