-- The pages in the bar at the bottom. A page is a template in HomeUI, 1080 wide, that ends above the bar, with a script
-- based on Game/UI/Base/View: `Init` runs at the first visit, `Shown` and `Hidden`, if defined, whenever it comes and goes.
-- Without a template there is no button. `opens` is the row in unlock_config that unlocks it, `dot` a dot in Game/Managers/RedBadgeManager.
return {
    { name = "shop", template = "ShopPage", dot = "shop" },
    { name = "album", template = "AlbumPage", opens = "album", dot = "album" },
    { name = "home" },
    { name = "team", template = "TeamPage", opens = "team", dot = "team" },
    { name = "rank", template = "RankPage" },
}
