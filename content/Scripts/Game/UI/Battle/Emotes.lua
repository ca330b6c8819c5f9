-- Small pictures and texts that the sides send each other.
local Battle, BackKey = require("Game/Battle/Battle"), require("Game/UI/Base/BackKey")
local Orrin = CS.Orrin
local Views = CS.Vellaro.Match3.Views
local Vector3 = CS.System.Numerics.Vector3
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance
local Http = CS.Vellaro.Match3.Services.HttpService.Instance

local PICTURE, STILL = 1, 900
local TEXT_HEIGHT, PICTURE_HEIGHT, EDGES = 118, 136, 72
local SECONDS_SHOWN, SECONDS_BETWEEN = 2.2, 1.5

-- From a figure's feet to its bubble, which keeps clear of the skill button.
local ASIDE, UP = 0.2, 0.75
local SIZE, WORDS_SIZE = 1.25, 1

local Emotes = require("ZEPHLua/Utility/Class").extend { nextAt = 0, isForbidden = false }

function Emotes:Init()
    local view = self.view
    self:Press(view._chioseExpBtn, function() self:Open(not self.choice.ActiveSelf) end)
    self:Press(view._closeChioseBtn, function() self:Open(false) end)
    self:Press(view._forbiddenBtn, function() self:Forbid(true) end)
    self:Press(view._allowedBtn, function() self:Forbid(false) end)
    self:Open(false)
    self:Forbid(false)
    if view._ExpImgParent.ChildCount + view._ExpTextParent.ChildCount == 0 then
        self:Offer(self:Taken())
    end
    Battle.Net().OnExpression = function(id)
        if not self.isForbidden then
            self:Show(self.other, id)
        end
    end
end

-- The four emotes that the player took along; all of them in a battle without a lobby.
function Emotes:Taken()
    local taken = {}
    if Http.InitInfo then
        for _, id in ipairs(require("Game/Lobby/Choice").Emotes()) do
            taken[#taken + 1] = Configs:GetExpressionConfig(id)
        end
    else
        for _, config in ipairs(Configs.ExpressionConfigs) do
            if config.id ~= STILL then
                taken[#taken + 1] = config
            end
        end
    end
    return taken
end

-- Shows them in a panel that is as high as they need.
function Emotes:Offer(taken)
    local pictures, texts = self.view._ExpImgParent, self.view._ExpTextParent
    for _, config in ipairs(taken) do
        self:Make(config, config.type == PICTURE and pictures or texts).OnclickExpItem = function(id) self:Send(id) end
    end
    local columns = texts.ChildCount == 4 and 2 or 3
    texts.Object:GetComponent(Orrin.GridGroup).Columns = columns
    local height = math.ceil(texts.ChildCount / columns) * TEXT_HEIGHT
    texts.Height = height
    self.choice.Rect.Height = EDGES + height + (pictures.ChildCount > 0 and PICTURE_HEIGHT or 0)
end

function Emotes:Press(button, act)
    button:RemoveAllListeners()
    button:add_Clicked(act)
end

function Emotes:Open(isOpen)
    self.choice:SetActive(isOpen)
    self.view._closeChioseBtn.Object:SetActive(isOpen)
    if isOpen then
        BackKey.Add(self)
    else
        BackKey.Drop(self)
    end
end

function Emotes:MobileBackDismiss()
    self:Open(false)
    return true
end

-- Mutes or unmutes the other side.
function Emotes:Forbid(isForbidden)
    self.isForbidden = isForbidden
    self.view._forbiddenBtn.Object:SetActive(not isForbidden)
    self.view._allowedBtn.Object:SetActive(isForbidden)
end

-- The item builds itself from its row and reports taps.
function Emotes:Make(config, parent)
    local isPicture = config.type == PICTURE
    local object = Orrin.Templates.Instantiate(isPicture and self.picture or self.text, parent)
    object:SetActive(true)
    local item = object:GetComponent(isPicture and Views.UIExpressionImgItem or Views.UIExpressionTextItem)
    item:Init(config)
    return item
end

function Emotes:Send(id)
    self:Open(false)
    if Orrin.Time.Now < self.nextAt then
        return
    end
    self.nextAt = Orrin.Time.Now + SECONDS_BETWEEN
    Battle.Net():SyncExpression(id)
    CS.Vellaro.Match3.Match3Controller.Instance.LevelPresenter.BattleStoredData:AddUserExpression(id)
    self:Show(self.own, id)
end

function Emotes:Show(bubble, id)
    local config = Configs:GetExpressionConfig(id)
    if config == nil then
        return
    end
    local place = bubble.Transform
    for i = 0, place.ChildCount - 1 do
        Orrin.EngineObject.Destroy(place:GetChild(i).Object)
    end
    Battle.Raise("OnPlayAudio", "sound_" .. id)
    self:Make(config, place)
    bubble.Object:SetActive(true)
    Orrin.Tween.Kill(bubble)
    bubble.Alpha = 1
    place.LocalScale = Vector3(0.4, 0.4, 1)
    local size = config.type == PICTURE and SIZE or WORDS_SIZE
    Orrin.Sequence.Create()
        :Append(place:ScaleTo(Vector3(1.12 * size, 1.12 * size, 1), 0.16))
        :Append(place:ScaleTo(Vector3(size, size, 1), 0.08))
        :AppendInterval(SECONDS_SHOWN)
        :Append(Orrin.Tween.Value(1, 0, 0.25, function(a) bubble.Alpha = a end))
        :SetTarget(bubble)
        :BindTo(bubble.Object)
        :OnComplete(function() bubble.Object:SetActive(false) end)
end

-- `figure` is the position of the player's own figure; the other one is mirrored. The button stays with the other buttons,
-- the bubbles belong to the figures.
function Emotes:SetExpressionBtnRtsfm(figure)
    local x, y = figure.X + ASIDE, figure.Y + UP
    self.own.Transform.Position = Vector3(x, y, 0)
    self.other.Transform.Position = Vector3(-x, y, 0)
end

return Emotes
