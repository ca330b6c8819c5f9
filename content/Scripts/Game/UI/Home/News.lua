-- What is new: words, and pictures from the server, still or moving.
local News = require("Game/Lobby/News")

local NewsWindow = require("Game/UI/Base/Pages").extend()

function NewsWindow:Fill()
    self:ShowPages {}
    News.Ask(function(items)
        if self.gameObject:IsValid() then
            self:Text("window/none", #items == 0 and self.Say("news.none") or "")
            self:ShowPages(items)
            News.See()
        end
    end)
end

function NewsWindow:Page(page, item)
    page:Text("title", self.Say(item.title))
    page:Show("words", not item.isPicture)
    page:Show("picture", item.isPicture)
    if item.isPicture then
        page:Picture("picture", item.content)
    else
        page:Text("words", self.Say(item.content))
    end
end

return NewsWindow
