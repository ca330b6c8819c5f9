-- When popups that the game opens by itself may be shown. "serial" is their order: the lowest comes first.
local HOUR = 3600000

local function popup(serial, name, row)
    row.id, row.serial, row.name = serial, serial, name
    return row
end

return {
    defaults = {
        login_popup = 0,
        back_popup = 0,
        global_limit = 0,
        time_interval = 0,
        games_interval = 0,
        daily_limit = 0,
        user_limit = "",
    },
    popup(1, "SeasonEnd", { login_popup = 1 }),
    popup(2, "Sign", { login_popup = 1, daily_limit = 1 }),
    popup(3, "HighLadder", { back_popup = 1 }),
    popup(4, "CommonReward", { login_popup = 1 }),
    popup(5, "BackGift", { login_popup = 1, global_limit = 1, daily_limit = 1 }),
    popup(6, "IceBreakGift", { back_popup = 1, global_limit = 1, daily_limit = 1, games_interval = 3 }),
    popup(7, "LoginGift", { login_popup = 1, global_limit = 1, daily_limit = 1 }),
    popup(8, "OnfireGift", { back_popup = 1, global_limit = 1, daily_limit = 2, games_interval = 3 }),
    popup(9, "SeasonPass", { login_popup = 1, global_limit = 1, daily_limit = 1 }),
    popup(10, "StageGift", { back_popup = 1, global_limit = 1, daily_limit = 2, time_interval = 4 * HOUR }),
    popup(11, "CardSelectGift", { back_popup = 1, global_limit = 1, daily_limit = 1, games_interval = 5 }),
    popup(12, "WinStreak", { back_popup = 1, daily_limit = 2 }),
    popup(14, "Spin", { login_popup = 1, daily_limit = 1 }),
    popup(16, "PiggyBank", { back_popup = 1, global_limit = 1, daily_limit = 1 }),
    popup(19, "Praise", { back_popup = 1, daily_limit = 1, games_interval = 10, user_limit = "cup:200" }),
}
