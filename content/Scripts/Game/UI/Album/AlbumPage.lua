-- All sticker books, and what duplicates bring.
local Goods = require("Game/UI/Base/Goods")
local Stickers = require("Game/UI/Album/Stickers")
local Windows = require("Game/UI/Base/Windows")
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance

local COLOURS = { "blue", "green", "gold", "red", "purple" }

local AlbumPage = require("Game/UI/Base/View").extend()

function AlbumPage:Init()
    Match3.MainPageController.Instance.uIBooksPagePresenter = self.page
    self:Follow(self.Shown)
end

function AlbumPage:Shown()
    self:List("books", Stickers.Books(), function(cell, book, place)
        local placed, all, waiting = Stickers.Count(book)
        cell:Picture("back", ("UI/button-%s.png"):format(COLOURS[(place - 1) % #COLOURS + 1]))
        cell:Text("name", self.Say(book.name))
        cell:Picture("cover", book.stickers[1].icon)
        cell:Meter("progress", placed / all)
        cell:Text("progress/text", ("%d / %d"):format(placed, all))
        cell:List("prizes", Stickers.Goods(book, 0), function(prize, good) prize:Reward(nil, good.id, good.count) end)
        local isDue = waiting > 0
        for page = 0, Stickers.PAGES do
            isDue = isDue or Stickers.Prize(book, page) == "open"
        end
        cell:Show("dot", isDue)
        cell:Press(nil, function() Windows.Open("Book", book) end)
    end)
    self:ShowSpares()
end

-- Duplicate stickers earn points; enough of them bring a missing sticker.
function AlbumPage:ShowSpares()
    local spares = Http.InitInfo.compensation
    self:Show("spares", spares)
    if not spares then
        return
    end
    local have, need = spares.compensationCount, spares.compensationGoal
    self:Meter("spares/bar", have / need)
    self:Text("spares/bar/text", ("%d / %d"):format(have, need))
    self:Allow("spares/swap", have >= need)
    self:Press("spares/swap", function() self:Swap(spares) end)
end

function AlbumPage:Swap(spares)
    self:Allow("spares/swap", false)
    Http:ReceiveCompensateReward(function(reply)
        spares.compensationCount = reply.compensationCount
        Goods.Give(reply.productReward, Match3.Datas.CommodityType.Stickers, self:At("spares/swap"))
    end, function(code) self:RefusedStale("spares/swap", code, self.Shown) end)
end

return AlbumPage
