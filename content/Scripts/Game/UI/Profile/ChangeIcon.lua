-- Changes the player's picture and flag. It closes with true if either has changed.
local Lobby = require("Game/Lobby/Lobby")
local Sheets = require("Game/UI/Common/Sheets")
local Match3 = CS.Vellaro.Match3
local Datas, SignalBus = Match3.Datas, Match3.SignalBus
local Configs = Match3.Managers.ConfigResourceLoader.Instance
local Http = Match3.Services.HttpService.Instance

local ChangeIcon = require("Game/UI/Base/Window").extend()

local function list(rows, fill)
    local entries = CS.System.Collections.Generic.List(Datas.ChangeAvataData)()
    for _, row in ipairs(rows) do
        local entry = Datas.ChangeAvataData()
        fill(entry, row)
        entries:Add(entry)
    end
    return entries
end

function ChangeIcon:Fill()
    local view = self.view
    self.pictures, self.flags = view.uIChangeavataView, view.uIChangeFlagView
    -- The social account's picture is listed only if there is one.
    local pictures = {}
    for _, row in ipairs(require("Game/Config/avata_config")) do
        pictures[#pictures + 1] = (row.id > 0 or Http.UserFBIcon) and row or nil
    end
    self.pictures._data = list(pictures, function(entry, row)
        entry.avataConfig = Datas.AvataConfig()
        entry.avataConfig.id, entry.avataConfig.avataIcon = row.id, row.avataIcon
        entry.Selected = row.avataIcon == Lobby.AvatarName()
    end)
    self.flags._data = list(require("Game/Config/flag_config"), function(entry, row)
        entry.flagConfig = Datas.FlagConfig()
        entry.flagConfig.id, entry.flagConfig.flag = row.id, row.flag
        entry.Selected = row.flag == Http.FlagName
    end)
    self.picture, self.flag = Lobby.AvatarName(), Http.FlagName
    self:ShowRows(self.pictures, function(entry) self.picture = entry.avataConfig.avataIcon end)
    self:ShowRows(self.flags, function(entry) self.flag = entry.flagConfig.flag end)
    Sheets.In(self, { "window/picturesTab", "window/flagsTab" }, function(place)
        self.pictures.Object:SetActive(place == 1)
        self.flags.Object:SetActive(place == 2)
    end)(1)
    view._nameText.Text = Http.LoginResult.nickName
    self:ShowChoice()
    self:Press("window/ok", self.Keep)
end

-- One of each kind is chosen; the cells follow their entries.
function ChangeIcon:ShowRows(choices, take)
    local data, across, rows = choices._data, choices.numberOfCellsPerRow, {}
    for start = 0, data.Count - 1, across do
        rows[#rows + 1] = start
    end
    local function choose(cell)
        for i = 0, data.Count - 1 do
            data[i].Selected = i == cell.DataIndex
        end
        self.Sound("AL_Normal_Click")
        take(data[cell.DataIndex])
        self:ShowChoice()
    end
    self:List(choices.scroller, rows, function(row, start)
        row.gameObject:GetComponent(Match3.Views.ListCellView):SetData(data, start, choose)
    end)
end

function ChangeIcon:ShowChoice()
    self.view._userIcom.Sprite = Configs:GetUserLocalIconImage(self.picture)
    Lobby.ShowFlag(self.view._Flag, self.flag)
end

function ChangeIcon:Keep()
    local login, param = Http.LoginResult, Datas.SIconFlagParam()
    if self.picture == Lobby.AvatarName() and self.flag == Http.FlagName then
        return self:Close()
    end
    param.avatar, param.frame = self.picture, self.flag
    self:Allow("window/ok", false)
    Http:ChangeIconFlag(param, function()
        login.avatar.avatar, login.avatar.avatarFrame, Http.FlagName = self.picture, self.flag, self.flag
        for _, changed in ipairs { "OnAvataChanged", "OnFlagChanged" } do
            if SignalBus[changed] then
                SignalBus[changed]()
            end
        end
        self:Close(true)
    end, function() self:Refused("window/ok", "team.edit.fail.msg") end)
end

return ChangeIcon
