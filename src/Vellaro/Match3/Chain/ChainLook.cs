namespace Vellaro.Match3.Utilities;

/// <summary>What a move or a skill would hit and score, found in the same tables as the chain reaction, but without marking, drawing
/// or showing anything. Scripts say what is hit first; `Spread` adds what that sets off. Skills and perks use the plain form.</summary>
public sealed class ChainLook(LevelPresenter level, bool isPlain)
{
    private readonly HashSet<CellView> _known = [];
    private readonly List<(CellView Cell, ItemView Item)> _hits = [];
    private int _spread;
    private double _points;

    /// <summary>The chance that random strikes miss a cell.</summary>
    private double _missed = 1;

    /// <summary>Random strikes count as their average. Each butterfly raises what everything counts.</summary>
    public double Points => (_points + (_missed < 1 ? (1 - _missed) * Others() : 0)) * (1 + CountOf(ItemType.Butterfly));

    public int CountOf(ItemType type)
    {
        var count = 0;
        foreach (var (_, item) in _hits)
            if (item.ItemType == type)
                count++;
        return count;
    }

    /// <summary>Each cell counts only once, for whatever hits it first.</summary>
    public void Hit(List<CellView>? cells)
    {
        foreach (var cell in cells ?? [])
            if (cell.MatchItem is { } item && item.CanExplode())
                Add(cell, item, 1);
    }

    public void Match(List<CellView> cells, int times)
    {
        foreach (var cell in cells)
            if (cell.MatchItem is { } item)
                Add(cell, item, times * Match3Util.GetFieldMultiple(cell));
    }

    /// <summary>These pieces go off by themselves, even if blasts leave them alone.</summary>
    public void SetOff(CellView first, CellView second)
    {
        foreach (var cell in new[] { first, second })
            if (cell.MatchItem is { } item)
                Add(cell, item, 1);
        Spread();
    }

    /// <summary>The first piece is moved onto the other, and they go off together.</summary>
    public void Merge(CellView moved, CellView target)
    {
        var (a, b) = (moved.MatchItem!, target.MatchItem!);
        var (wasA, wasB) = (Look(a), Look(b));
        Merges.Join(a, b);
        SetOff(moved, target);
        (a.ItemType, a.ColorType, a.Direction, a.TriggerItem) = wasA;
        (b.ItemType, b.ColorType, b.Direction, b.TriggerItem) = wasB;

        static (ItemType, ColorType, Direction, ItemView?) Look(ItemView item) => (item.ItemType, item.ColorType, item.Direction, item.TriggerItem);
    }

    public void Spread()
    {
        for (; _spread < _hits.Count; _spread++)
        {
            var (cell, item) = _hits[_spread];
            if (item.IsExplodeCover())
                continue;
            GoOff(SpecialAreas.Pieces.GetValueOrDefault(item.ItemType), cell);
            if (cell.IsExplodeCover())
                GoOff(SpecialAreas.Covers.GetValueOrDefault(cell.Cover!.CoverType), cell);
            if (item.Cover is { } cover && (cover.CoverType != CoverType.Dust || Match3Util.IsExplodeDustPolluteCells))
                GoOff(SpecialAreas.Covers.GetValueOrDefault(cover.CoverType), cell);
        }
    }

    private void GoOff(SpecialArea? kind, CellView cell)
    {
        if (kind == null || kind.IsRare && isPlain)
            return;
        if (kind.Fixed != null)
        {
            List<CellView> area = [.. kind.Fixed(cell)];
            if (!isPlain && !kind.SparesNone)
                level.CellPresenter.RemoveCannotExplodeCell(area);
            Hit(area);
        }
        for (var i = 0; kind.Draw != null && i < kind.Draws; i++)
            _missed *= 1 - Math.Min(1, kind.Draw.Usual(Match3Controller.Instance!.BattleConfig) / level.GridPresenter.ExistingCells.Count);
    }

    private void Add(CellView cell, ItemView item, int times)
    {
        if (!_known.Add(cell))
            return;
        _hits.Add((cell, item));
        _points += times * PointsOf(cell, item);
    }

    private double Others()
    {
        var points = 0;
        foreach (var cell in level.GridPresenter.ExistingCells)
            if (cell.MatchItem is { } item && item.CanExplode() && !_known.Contains(cell))
                points += PointsOf(cell, item);
        return points;
    }

    /// <summary>A piece in a bubble is only freed.</summary>
    private static int PointsOf(CellView cell, ItemView item) => item.Cover is BubbleCoverView { Deduction: > 0 } ? 0 : (item.Score + item.ExtraScore + (cell.Cover.OrNone()?.Score ?? 0)) * item.Multiple
        * Match3Util.GetModeItemMultiple(item) * cell.Multiple * Match3Util.GetModeCellMultiple(cell);
}
