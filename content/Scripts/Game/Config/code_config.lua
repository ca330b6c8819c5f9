-- Gift codes. Each player can use each code once, until a time in milliseconds (0 for no limit). The window suggests the
-- first.
return {
    defaults = { ["until"] = 0 },
    { id = 1, code = "HELLO", goods = "1,50" },
    { id = 2, code = "THREE IN A ROW", goods = "203,3" },
    { id = 3, code = "BACK TO BACK", goods = "2,1" },
}
