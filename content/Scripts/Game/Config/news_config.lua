-- What the news window shows between two times in milliseconds (0: no end). type 1: text, `title` and `content` are text
-- keys; type 2: a picture, `content` is its path on the server.
local WORDS, PICTURE = 1, 2

return {
    defaults = { from = 0, ["until"] = 0, version = 1 },
    each = { "{title}" },
    { id = 1, type = WORDS, title = "news.cast", content = "news.cast.doc" },
    { id = 2, type = PICTURE, title = "news.cast", content = "/pictures/cast.png" },
    { id = 3, type = PICTURE, title = "news.rocket", content = "/pictures/rocket.gif" },
}
