-- Prizes of the sticker books: "id,count" pairs, those of a page joined by "|", pages by ";".
return {
    key = "belong",
    defaults = { pages = 3, complete = 0 },
    { belong = 101, pageawd = "1,300;203,3;4,2", awards = "1,1500|20016,1" },
    { belong = 102, pageawd = "1,400;205,3;4,3", awards = "1,2000|20016,1" },
    { belong = 103, pageawd = "1,500;208,3;5,1", awards = "1,2500|20017,1" },
}
