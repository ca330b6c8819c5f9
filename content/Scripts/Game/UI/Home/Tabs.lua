-- The pages of the bar at the bottom. A page is a template in HomeUI, 1080 wide, that ends above the bar, with a script on
-- Game/UI/Base/View: `Init` runs at the first visit, `Shown` and `Hidden`, where there are any, whenever it comes and goes. As long as
-- there is no template, there is no button. `opens` is a row of unlock_config, `dot` a red dot of Game/Managers/RedBadgeManager.
return {
    { name = "shop", template = "ShopPage", opens = "pages", dot = "shop" },
    { name = "album", template = "AlbumPage", opens = "album", dot = "album" },
    { name = "home", opens = "pages" },
    { name = "team", template = "TeamPage", opens = "team", dot = "team" },
    { name = "rank", template = "RankPage", opens = "pages" },
}
