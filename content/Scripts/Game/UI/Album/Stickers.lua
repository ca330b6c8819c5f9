-- What the player's sticker books hold.
local Match3 = CS.Vellaro.Match3
local Configs = Match3.Managers.ConfigResourceLoader.Instance
local Http = Match3.Services.HttpService.Instance
local Wares = require("Game/Lobby/Wares")
local rows = require("Game/Config/sticker_config")

local Stickers = { PAGES = 9 }

local PLACED = 1

-- The books in order, each { id =, name =, stickers = }.
function Stickers.Books()
    local books, byId = {}, {}
    for _, row in ipairs(rows) do
        local book = byId[row.belong]
        if not book then
            book = { id = row.belong, name = row.monthslocalizeKey, stickers = {} }
            byId[row.belong], books[#books + 1] = book, book
        end
        table.insert(book.stickers, row)
    end
    return books
end

-- The character on a sticker, if any: away from its page, "Hello!" could be anybody's.
function Stickers.Card(id)
    for _, row in ipairs(rows) do
        if row.id == id then
            return row.card
        end
    end
end

-- The player's copy, if any; it may still be waiting to be placed.
function Stickers.Own(id)
    for _, own in ipairs(Http.InitInfo.stickers or {}) do
        if own.id == id and own.count > 0 then
            return own
        end
    end
end

function Stickers.IsPlaced(id)
    local own = Stickers.Own(id)
    return own ~= nil and own.status == PLACED
end

-- How many stickers are placed, how many there are, and how many are waiting, in the book or on one page.
function Stickers.Count(book, page)
    local placed, all, waiting = 0, 0, 0
    for _, sticker in ipairs(book.stickers) do
        if not page or sticker.page == page then
            local own = Stickers.Own(sticker.id)
            all = all + 1
            placed = placed + (own and own.status == PLACED and 1 or 0)
            waiting = waiting + (own and own.status ~= PLACED and 1 or 0)
        end
    end
    return placed, all, waiting
end

-- The prize for a page, or for the whole book (page 0).
function Stickers.Goods(book, page)
    local row, prizes = Configs.StickersAwardConfigs:Find(function(one) return one.belong == book.id end), {}
    for prize in row.pageawd:gmatch("[^;]+") do
        prizes[#prizes + 1] = prize
    end
    return Wares.Read(page == 0 and row.awards or prizes[page])
end

-- The state of a page's prize: "taken", "open" or "closed". Page 0 is the whole book.
function Stickers.Prize(book, page)
    local key = tostring(page == 0 and book.id or book.id * 10 + page)
    for _, taken in ipairs(Http.InitInfo.receiveStickers or {}) do
        if taken == key then
            return "taken"
        end
    end
    local placed, all = Stickers.Count(book, page > 0 and page or nil)
    return placed == all and "open" or "closed"
end

function Stickers.Take(book, page, done, failed)
    local param = Match3.Datas.SReceiveStickersRewardParam()
    param.albumId, param.albumPage = book.id, page
    Http:ReceiveStickersReward(param, function(reply)
        Http.InitInfo.receiveStickers:Add(tostring(page == 0 and book.id or book.id * 10 + page))
        done(reply)
    end, failed)
end

-- Puts the sticker in its place for good.
function Stickers.Place(id, failed)
    local own, param = Stickers.Own(id), Match3.Datas.SUpdateStickersStatusParam()
    own.status, param.stickersId = PLACED, id
    Http:UpdataStickersState(param, nil, function(code)
        own.status = 0
        failed(code)
    end)
end

-- Whether there is something to place or to collect.
function Stickers.HasNews()
    for _, book in ipairs(Stickers.Books()) do
        local _, _, waiting = Stickers.Count(book)
        if waiting > 0 then
            return true
        end
        for page = 0, Stickers.PAGES do
            if Stickers.Prize(book, page) == "open" then
                return true
            end
        end
    end
    return false
end

return Stickers
