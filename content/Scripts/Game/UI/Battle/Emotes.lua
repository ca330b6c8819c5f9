-- Small pictures and words that the sides send each other.
local Battle = require("Game/Battle/Battle")
local Orrin = CS.Orrin
local Vector3 = CS.System.Numerics.Vector3
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance

local PICTURE, STILL = 1, 900
local SECONDS_SHOWN, SECONDS_BETWEEN = 2.2, 1.5

local Emotes = {}
Emotes.__index = Emotes

function Emotes.new()
    return setmetatable({ nextAt = 0 }, Emotes)
end

function Emotes:Init()
    self.choice:SetActive(false)
    self.open:RemoveAllListeners()
    self.open:add_Clicked(function() self.choice:SetActive(not self.choice.ActiveSelf) end)
    for _, config in ipairs(require("Game/Config/expression_config")) do
        if config.id ~= STILL then
            self:AddChoice(config)
        end
    end
    Battle.Net().OnExpression = function(id) self:Show(self.other, id) end
end

function Emotes:AddChoice(config)
    local item = Orrin.Templates.Instantiate(self.item, self.rows.Transform)
    item:SetActive(true)
    self:Fill(item, config)
    item:GetComponent(Orrin.Button):add_Clicked(function()
        self.choice:SetActive(false)
        if Orrin.Time.Now < self.nextAt then
            return
        end
        self.nextAt = Orrin.Time.Now + SECONDS_BETWEEN
        Battle.Net():SyncExpression(config.id)
        self:Show(self.own, config.id)
    end)
end

function Emotes:Fill(object, config)
    local picture, text = object:Find("picture"), object:Find("text")
    picture:SetActive(config.type == PICTURE)
    text:SetActive(config.type ~= PICTURE)
    local row = Configs:GetIdConfig(config.id)
    local words = row and row.localizeKey and CS.Vellaro.Tools.TansyTools.Instance:GetLocalizedString(row.localizeKey) or ""
    text:GetComponent(Orrin.Label).Text = words ~= "" and words or config.info
    if config.type == PICTURE then
        picture:GetComponent(Orrin.Image).Sprite = Orrin.Assets.Load(Orrin.Sprite, "ConfigImages/" .. config.icon .. ".png")
    end
end

function Emotes:Show(bubble, id)
    for _, config in ipairs(require("Game/Config/expression_config")) do
        if config.id == id then
            self:Fill(bubble.Object, config)
            bubble.Object:SetActive(true)
            Orrin.Tween.Kill(bubble)
            bubble.Alpha = 1
            bubble.Transform.LocalScale = Vector3(0.4, 0.4, 1)
            Orrin.Sequence.Create()
                :Append(bubble.Transform:ScaleTo(Vector3(1.1, 1.1, 1), 0.16))
                :Append(bubble.Transform:ScaleTo(Vector3(1, 1, 1), 0.08))
                :AppendInterval(SECONDS_SHOWN)
                :Append(Orrin.Tween.Value(1, 0, 0.25, function(a) bubble.Alpha = a end))
                :SetTarget(bubble)
                :BindTo(bubble.Object)
                :OnComplete(function() bubble.Object:SetActive(false) end)
        end
    end
end

function Emotes:SetExpressionBtnRtsfm() end

return Emotes
