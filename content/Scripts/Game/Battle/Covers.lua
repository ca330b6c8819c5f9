-- Lays the covers that a level asks for over the pieces that have just fallen in.
local Match3 = CS.Vellaro.Match3

local Covers = {}

function Covers.Lay(level)
    local loader = Match3.Managers.BattleResourceLoader.Instance
    local kinds = loader.CurBattleLevel.Step0.CoverLayer.CoverElements
    local height = level.GridPresenter.Height
    for _, cell in ipairs(level.GridPresenter.ExistingCells) do
        local index = cell.X * height + cell.Y
        local kind, item = index < #kinds and kinds[index] or 0, cell.MatchItem
        if kind ~= 0 and item ~= nil and item.SpriteImage ~= nil then
            local cover = loader:CreateCover(item, kind, item.Position, item.Rotation, item.SpriteImage.Transform)
            if cover ~= nil then
                cover:GetComponent(Match3.CoverView):Init(item)
            end
        end
    end
end

return Covers
