-- Kinds of battle in which the points of one side, or of both together, earn the stars. `mode` is the number of the
-- BattleType, `stars` the points for one, two and three stars on a day without a rule. Rules change them by their `par`.
return {
    key = "mode",
    { mode = 7, type = "SoloMode", stars = "100,170,220" },
    { mode = 11, type = "TeamSoloMode", stars = "130,180,240" },
}
