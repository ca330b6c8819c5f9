-- A skill in every turn: the usual screen, with larger bolts.
return require("Game/UI/Battle/OwnScreen").extend()
