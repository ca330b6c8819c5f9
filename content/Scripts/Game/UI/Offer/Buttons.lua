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

return Buttons
