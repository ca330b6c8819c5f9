-- Perks act in the same way as skills.
return require("Game/Battle/States/SkillState")
