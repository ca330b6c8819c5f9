-- Prizes of the sticker books: "id,count", joined by "|"; those of the pages follow one another, separated by ";".
local PAGES = 9

return {
    key = "belong",
    defaults = { pages = PAGES, complete = 4 * PAGES, pageawd = ("1,30|4,1"):rep(PAGES, ";") },
    { belong = 101, awards = "1,500|901,1|20016,1" },
    { belong = 102, awards = "1,500|902,1|20017,1" },
    { belong = 103, awards = "1,500|903,1|20018,1" },
}
