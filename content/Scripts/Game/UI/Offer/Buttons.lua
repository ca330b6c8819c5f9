-- The offers at the right side of the first page: those that the server grants, and those that the lobby makes.
local Match3, Orrin = CS.Vellaro.Match3, CS.Orrin
local Configs = Match3.Managers.ConfigResourceLoader.Instance

local Buttons = {}

local own = {
    DoubleGiftButton = Match3.Views.UIDoubleGiftButton, LocalIceGiftButton = Match3.Views.UILocalIceGiftBtn,
    LocalSelectGiftButton = Match3.Views.UILocalSelectGiftBtn,
}

-- `column` holds them. They come as soon as the server has answered.
function Buttons.Show(column)
    require("Game/Common/LuaGiftManager").GetInstance():Load(function()
        if column:IsNull() then
            return
        end
        for name, class in pairs(own) do
            local button = Orrin.Templates.Instantiate(Configs:GetHomeUIPrefab(name), column.Transform):GetComponent(class)
            button:Init()
            -- An offer that begins later in this visit shows its button too.
            Buttons[name] = button
        end
        Match3.Managers.GiftManager.Instance:OnHomeCheckGift(Configs:GetHomeUIPrefab("GiftButton"):GetComponent(Match3.Views.UIGiftButton), column.Transform)
    end)
end

-- One of the lobby's own has begun.
function Buttons.Refresh()
    for name in pairs(own) do
        if Buttons[name] and Buttons[name]:IsValid() then
            Buttons[name]:Init()
        end
    end
end

-- The one that stands on the page of characters, in `place`.
function Buttons.ShowChoice(place)
    local gift = Match3.Managers.GiftManager.Instance:GetSelectGiftData()
    if gift and gift.endTime > CS.Vellaro.Tools.TansyTools.Instance:GetTimeStamp(false) and place.Transform.ChildCount == 0 then
        local template = Configs:GetHomeUIPrefab("GiftButton")
        Orrin.Templates.Instantiate(template, place.Transform):GetComponent(Match3.Views.UIGiftButton):Init(gift)
    end
end

return Buttons
