-- The looks of the ladder events: a picture for each part of the screens. What a row does not name is hidden.
return {
    key = "Id",
    {
        Id = 1,
        Name = "ladder.title",
        MainEnterBtn = "ConfigImages/Ladder",
        Integral = "ConfigImages/Ladder",
        ProgressBG = "UI/bar-back",
        ProgressFull = "UI/bar-gold",
        ProgressPoint = "UI/field",
        ProgressPoint_OK = "UI/badge",
    },
}
