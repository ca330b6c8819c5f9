-- The ladder's looks: a picture for each part of its window, by address. They alternate from season to season.
return {
    key = "Id",
    each = {
        "{Name}", "{bg}", "{Integral}", "{ProgressBG}", "{ProgressFull}", "{ProgressPoint}", "{ProgressPoint_OK}", "{ProgressAcross}",
        "{ProgressAcross_Ok}",
    },
    defaults = {
        Name = "event.16",
        ProgressBG = "UI/bar-back.png",
        ProgressPoint = "UI/round-grey.png",
        ProgressAcross = "Lobby/trail-back.png",
    },
    {
        Id = 1,
        bg = "Lobby/climb-1.png",
        Integral = "Lobby/peak-1.png",
        ProgressFull = "UI/bar-gold.png",
        ProgressPoint_OK = "UI/round-green.png",
        ProgressAcross_Ok = "Lobby/trail-1.png",
    },
    {
        Id = 2,
        bg = "Lobby/climb-2.png",
        Integral = "Lobby/peak-2.png",
        ProgressFull = "UI/bar-blue.png",
        ProgressPoint_OK = "UI/round-purple.png",
        ProgressAcross_Ok = "Lobby/trail-2.png",
    },
}
