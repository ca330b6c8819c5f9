-- Stickers, by book and page. Books count from 101 and pages from 1 to 9, so that the keys of their prizes differ.
local books = {
    { 101, "book.toybox", 0,
        { "Tin Robot", "Paper Crown", "Wooden Train", "Button Bear" },
        { "Kite Tail", "Marble Run", "Jack in a Box", "Spinning Top" },
        { "Drum Major", "Rocking Zebra", "Yo-yo Champ", "Doll House" } },
    { 102, "book.garden", 300,
        { "Ladybird Parade", "Watering Can", "Sleepy Snail", "Bean Tower" },
        { "Garden Gnome", "Honey Jar", "Mushroom Inn", "Firefly Lamp" },
        { "Frog Choir", "Rose Gate", "Rain Boots", "Pumpkin Coach" } },
    { 103, "book.seaside", 800,
        { "Sand Castle", "Message Bottle", "Crab Waltz", "Striped Towel" },
        { "Pearl Diver", "Paper Boat", "Lighthouse", "Gull Patrol" },
        { "Octopus Band", "Treasure Map", "Whale Song", "Sunset Pier" } },
}

local rows, id = {}, 1001
for _, book in ipairs(books) do
    for page = 1, #book - 3 do
        for place, name in ipairs(book[page + 3]) do
            rows[#rows + 1] = {
                id = id,
                name = name,
                icon = "Sticker_" .. id,
                belong = book[1],
                page = page,
                type = place == 4 and 2 or 1,
                cover = page == 1 and place == 1 and 1 or 0,
                unlock = book[3],
                totalcount = 4 * (#book - 3),
                compensation = place == 4 and 20 or 5,
                monthslocalizeKey = book[2],
            }
            id = id + 1
        end
    end
end
return rows
