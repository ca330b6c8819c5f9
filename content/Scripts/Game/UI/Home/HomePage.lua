-- The lobby's first page: who you are, whom you play with, and the way into a battle.
local Lobby = require("Game/Lobby/Lobby")
local Goods = require("Game/UI/Base/Goods")
local Windows = require("Game/UI/Base/Windows")
local Choice = require("Game/Lobby/Choice")
local Match3, Orrin = CS.Vellaro.Match3, CS.Orrin
local Configs = Match3.Managers.ConfigResourceLoader.Instance
local Http = Match3.Services.HttpService.Instance
local Tools = CS.Vellaro.Tools.TansyTools.Instance
local Vector2, Vector3 = CS.System.Numerics.Vector2, CS.System.Numerics.Vector3

local FIGURE_SCALE = 1.72
local SECONDS_TO_SEE, SECONDS_TO_ARRIVE = 0.4, 1.2

local HomePage = require("Game/UI/Base/View").extend()

function HomePage:Init()
    self:Press("menu", function() Windows.Open("Menu") end)
    self:Press("cup", function()
        Windows.Open("Ask", { title = self.Say("trophies.title"), words = self.Say("trophies.doc"), picture = "UI/cup.png" })
    end)
    self:Press("profile", function() Windows.Open("Profile", nil, function() self:ShowPlayer() end) end)
    self:Press("previous", function() self:Turn(-1) end)
    self:Press("next", function() self:Turn(1) end)
    self:Press("play", self.Play)
    self:Press("figure", self.Greet)
    for seat = 1, 2 do
        self:Press("perk" .. seat, function()
            Windows.Open("Perks", nil, function() self:ShowPerks() end)
        end)
    end
    for _, mode in ipairs(Choice.MODES) do
        self:Press(mode, function()
            Choice.SetMode(mode)
            self:ShowMode()
        end)
    end
    self:Listen("OnCoinFadeChanged", function() self:Count(self.coins, "coins", Http.LoginResult.team.coin, true) end)
    self.rules:Init()
    self.rules:GetComponent(CS.ZEPHEngine.Lua.LuaObjectBehaviour).Table:Choose(function(kind) self:Play(kind) end)
    self:ShowPlayer()
    self:ShowCharacter()
    self:ShowPerks()
    self:ShowMode()
    CS.Vellaro.Tools.AudioManager.Instance:PlayBackMusic()
end

function HomePage:ShowPlayer()
    local login = Http.LoginResult
    self.nickName.Text = login.nickName
    self.picture.Sprite = Lobby.Avatar()
    self:Count(self.coins, "coins", login.team.coin)
    self:Count(self.cups, "cups", login.team.g_cup)
end

-- What a battle brought flies to its place and counts up before the player's eyes. Other goods fly by themselves: `isFlying`.
function HomePage:Count(label, name, value, isFlying)
    local before = Lobby.shown[name] or value
    Lobby.shown[name] = value
    label.Text = tostring(before)
    if before ~= value then
        local picture = label.Transform.Parent:Find("icon")
        local arrival = isFlying and SECONDS_TO_ARRIVE or SECONDS_TO_SEE
        if value > before and not isFlying then
            arrival = Goods.Fly(picture, self.figure, name == "coins" and -1.3 or 1.3, SECONDS_TO_SEE)
        end
        Goods.Count(label, before, value, picture, arrival)
    end
end

function HomePage:Turn(by)
    Choice.TurnCard(by)
    self:ShowCharacter(by)
end

function HomePage:ShowCharacter(from)
    local card = Configs:GetCardConfig(Choice.Card())
    local skin = Configs:GetSkinConfig(Choice.Skin())
    self.character.Text = card.official_name
    self.skill.Text = Tools:GetLocalizedString("skill." .. card.id)
    self.energy.Text = Tools:GetLocalizedString("home.energy"):gsub("{0}", tostring(card.charge))
    if self.standing then
        Orrin.EngineObject.Destroy(self.standing)
    end
    local template = Orrin.Assets.Load(Orrin.SceneObject, "Figures/" .. skin.prefab_name .. "UI.prefab")
    self.standing = Orrin.Templates.Instantiate(template, self.figure.Transform)
    local place = self.standing.Rect
    place.AnchorMin, place.AnchorMax = Vector2(0.5, 0), Vector2(0.5, 0)
    place.Size, place.AnchoredPosition = Vector2(400, 0), Vector2((from or 0) * 260, 0)
    place.LocalScale = Vector3(FIGURE_SCALE, FIGURE_SCALE, 1)
    place:AnchorTo(Vector2(0, 0), 0.25)
    self:Greet()
end

function HomePage:Greet()
    local figure = self.standing:GetComponent(Orrin.Figure)
    figure:SetAnimation(0, "hello", false)
    figure:AddAnimation(0, "idle", true)
end

function HomePage:ShowPerks()
    local perks = Choice.Perks()
    for seat = 1, 2 do
        local place, perk = self["perk" .. seat].Object, perks[seat]
        local icon, count = place:Find("icon"), place:Find("count")
        icon:SetActive(perk ~= nil)
        place:Find("free"):SetActive(perk == nil)
        count:SetActive(perk ~= nil and not Choice.IsFree(perk))
        if perk then
            self:Picture(icon, Choice.PerkConfig(perk).icon)
            count:Find("text"):GetComponent(Orrin.Label).Text = tostring(Choice.PerkCount(perk))
        end
    end
end

function HomePage:ShowMode()
    for _, mode in ipairs(Choice.MODES) do
        self[mode].Object:Find("chosen"):SetActive(mode == Choice.Mode())
    end
end

-- `kind`: of battle, when it is not the usual one.
function HomePage:Play(kind)
    if self.isLeaving then
        return
    end
    self.isLeaving = true
    Lobby.StartBattle(function()
        self.isLeaving = false
    end, kind)
end

return HomePage
