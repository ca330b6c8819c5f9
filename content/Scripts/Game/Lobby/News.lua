-- The server's news, and whether the player has seen it.
local Match3 = CS.Vellaro.Match3
local Http = Match3.Services.HttpService.Instance
local Dots = require("Game/Managers/RedBadgeManager").GetInstance()

local News = {}

-- `done` gets a list of { title = , content = , isPicture = }.
function News.Ask(done, failed)
    local param = Match3.Datas.SNoticeInfoParam()
    param.language = CS.Vellaro.Tools.VLLocalizationSettings.CurrentLanguage
    Http:GetNoticeInfo(param, function() done(News.Items()) end, failed or function() end)
end

local function announcements()
    return Http.NotificationInfo and Http.NotificationInfo.after
end

function News.Items()
    local items, all = {}, announcements()
    for i = 0, all and all.Count - 1 or -1 do
        items[#items + 1] = { title = all[i].title, content = all[i].content, isPicture = all[i].type == 2 }
    end
    return items
end

-- The latest news from the server; nothing before its first reply.
function News.Known()
    return announcements() and News.Items()
end

-- A string that identifies the current news.
function News.State()
    local words, all = {}, announcements()
    for i = 0, all and all.Count - 1 or -1 do
        words[#words + 1] = ("%d.%d"):format(all[i].id, all[i].version)
    end
    return table.concat(words, " ")
end

function News.See()
    Dots:See("news")
end

function News.Watch()
    Dots:AddNews("news", News.State, "menu")
    News.Ask(function() Dots:Refresh() end)
end

return News
