-- The buttons at the sides of the first page, from top to bottom: `left` for what goes on, `right` for offers. One is there while its
-- row of unlock_config is `open` and its `about` answers something, which its window gets. `ends` answers the moment (milliseconds
-- since 1970) that is counted down to below the picture; without it stand the `words` of a text key. `dot`: see Game/Managers/RedBadgeManager.
--
--     { side = "left", window = "SeasonPass", picture = "UI/star.png", opens = "season", words = "season.title", dot = "season",
--         about = function() return Season.Running() end, ends = function(season) return season.endTime end },
return {
    { side = "left", window = "SeasonPass", picture = "UI/star.png", opens = "season", words = "season.pass" },
}
