-- A character's new look, on the stage.
local Orrin = CS.Orrin
local Configs = CS.Vellaro.Match3.Managers.ConfigResourceLoader.Instance

local NewSkin = require("Game/UI/Base/Reveal").extend()

-- By the item that brought it.
function NewSkin:Fill(id)
    local item = Configs:GetIdConfig(id)
    self:Show("window/goods", false)
    self:Text("window/name", self.Say(item.localizeKey))
    self:Text("window/collect", self.Say("home.done"))
    local skin = Configs:GetSkinConfig(item.goods_id)
    local template = skin and Orrin.Assets.Load(Orrin.SceneObject, "Figures/" .. skin.prefab_name .. "UI.prefab")
    if template then
        local figure = Orrin.Templates.Instantiate(template, self.figure.Transform):GetComponent(Orrin.Figure)
        figure:SetAnimation(0, "hello", false)
        figure:AddAnimation(0, "idle", true)
    end
    self.Sound("New_hi")
    self:ReadyToCollect()
end

function NewSkin:MayClose()
    return true
end

function NewSkin:Collect()
    self:Close()
end

return NewSkin
