-- The pages in the bar at the bottom. A page is a template in HomeUI, 1080 wide, that ends above the bar, with a script
-- based on Game/UI/Base/View: `Init` runs at the first visit, `Shown` and `Hidden`, if defined, whenever it comes and goes.
-- Without a template there is no button. `opens` is a row in unlock_config, `dot` a dot in Game/Managers/RedBadgeManager.
return {
    { name = "shop", template = "ShopPage", opens = "pages", dot = "shop" },
    { name = "album", template = "AlbumPage", opens = "album", dot = "album" },
    { name = "home", opens = "pages" },
    { name = "team", template = "TeamPage", opens = "team", dot = "team" },
    { name = "rank", template = "RankPage", opens = "pages" },
}
