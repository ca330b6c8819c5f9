-- Puts a character on a stage, in one of its looks.
local Orrin = CS.Orrin
local Vector2, Vector3 = CS.System.Numerics.Vector2, CS.System.Numerics.Vector3

local Figures = {}

-- Replaces the one that stood there.
function Figures.Put(stage, skin, scale)
    Figures.Clear(stage)
    local template = Orrin.Assets.Load(Orrin.SceneObject, "Figures/" .. skin.prefab_name .. "UI.prefab")
    local standing = Orrin.Templates.Instantiate(template, stage.Transform)
    local place = standing.Rect
    place.AnchorMin, place.AnchorMax = Vector2(0.5, 0), Vector2(0.5, 0)
    place.Size, place.AnchoredPosition = Vector2(400, 0), Vector2(0, 0)
    place.LocalScale = Vector3(scale, scale, 1)
    local figure = standing:GetComponent(Orrin.Figure)
    Figures.Act(figure, "hello")
    return figure
end

function Figures.Clear(stage)
    for i = stage.Transform.ChildCount - 1, 0, -1 do
        Orrin.EngineObject.Destroy(stage.Transform:GetChild(i).Object)
    end
end

function Figures.Act(figure, name)
    figure:SetAnimation(0, name, false)
    figure:AddAnimation(0, "idle", true)
end

return Figures
