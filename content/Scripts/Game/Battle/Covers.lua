-- The covers that a level puts on its cells and pieces. Those that help the side that frees them return every turn;
-- otherwise they would all go to the side that moves first.
local Match3 = CS.Vellaro.Match3
local CoverType, Util = Match3.CoverType, Match3.Utilities.Match3Util

local Covers = {}

local SONIC, PAW, BONE, DUST = 11, 12, 13, 14
local FADE = 0.3

local function ofPiece(loader, cell, kind)
    local item = cell.MatchItem
    if item ~= nil and item.Cover == nil and item.SpriteImage ~= nil then
        local cover = loader:CreateCover(item, kind, item.Position, item.Rotation, item.SpriteImage.Transform)
        if cover ~= nil then
            cover:GetComponent(Match3.CoverView):Init(item)
        end
    end
end

local function ofCell(loader, cell, kind)
    if cell.Cover == nil then
        local cover = loader:CreateCellCover(cell, kind, cell.Position, cell.Euler, cell.transform)
        if cover ~= nil then
            local view = cover:GetComponent(Match3.CellCoverView)
            view:Init(cell)
            view:FadeIn(FADE)
        end
    end
end

-- Covers the pieces that have just fallen in, and does so again before each turn.
function Covers.Lay(level, isAgain)
    local loader = Match3.Managers.BattleResourceLoader.Instance
    local kinds = loader.CurBattleLevel.Step0.CoverLayer.CoverElements
    local height = level.GridPresenter.Height
    for _, cell in ipairs(level.GridPresenter.ExistingCells) do
        local index = cell.X * height + cell.Y
        local kind = index < #kinds and kinds[index] or 0
        if kind ~= 0 and (not isAgain or kind >= SONIC and kind <= DUST) then
            (kind == PAW and ofCell or ofPiece)(loader, cell, kind)
        end
    end
    Covers.GatherDust(level)
end

-- One dusty piece takes all the others with it, wherever they have fallen in the meantime.
function Covers.GatherDust(level)
    local isDusty = false
    Util.SetDustPolluteCells(nil)
    for _, cell in ipairs(level.GridPresenter.ExistingCells) do
        local item = cell.MatchItem
        if item ~= nil and item:HaveCover(CoverType.Dust) then
            Util.SetDustPolluteCell(cell)
            isDusty = true
        end
    end
    Util.IsExplodeDustPolluteCells = isDusty
end

return Covers
