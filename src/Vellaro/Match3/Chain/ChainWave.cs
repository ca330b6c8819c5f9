namespace Vellaro.Match3.Utilities;

/// <summary>One wave of a chain reaction: finds what its special pieces and covers reach, and announces their effects. Skills and
/// perks use a plain form, which handles fewer kinds and spares no piece.</summary>
internal sealed partial class ChainWave(BattleDatas config, LevelPresenter level, bool isPlain)
{
    private WaveKinds _kinds;
    private float _delay;
    private int _fairyBeans;

    /// <summary>In the order they were met, each with its area in `RelatedCells`.</summary>
    public List<ItemView> Specials { get; } = [];

    /// <summary>Returns the seconds that the effects take.</summary>
    public float Run(IEnumerable<ItemView> items, float delay)
    {
        _delay = delay;
        foreach (var item in items)
        {
            if (!item.transform.Alive() || !item.CanExplode() || item.IsExplodeCover() || item.Cell is not { } cell)
                continue;
            AddPiece(item, cell);
            if (cell.IsExplodeCover())
                AddCover(item, cell, cell.Cover!.CoverType);
            AddCover(item, cell, item.Cover?.CoverType);
        }
        if (!isPlain)
            SignalBus.OnCheckSpecial?.Invoke(AddByRule);
        var seconds = WaveTimes.Of(_kinds, _delay, config);
        if (_fairyBeans > 1)
            SignalBus.OnDragonBallSkillCatchCell?.Invoke(_fairyBeans);
        return seconds;
    }

    private void AddPiece(ItemView item, CellView cell)
    {
        if (item.ItemType is ItemType.FairyBean or ItemType.Cuttlefish && !isPlain)
            AddHarmless(item, cell);
        if (!SpecialAreas.Pieces.TryGetValue(item.ItemType, out var kind) || kind.IsRare && isPlain)
            return;
        var drawn = new List<CellView>[kind.Draw == null ? 0 : kind.Draws];
        for (var i = 0; i < drawn.Length; i++)
            drawn[i] = kind.Draw!.Cells(cell);
        var cells = drawn.SelectMany(d => d);
        var area = Spare(kind, kind.Fixed == null ? cells : cells.Union(kind.Fixed(cell)));
        if (item.ItemType == ItemType.Shield)
            Join(item, area);
        else
            Add(item, area);
        _kinds |= kind.Kinds;
        Announce(item, cell, area, drawn);
    }

    /// <summary>These reach nothing.</summary>
    private void AddHarmless(ItemView item, CellView cell)
    {
        if (item.ItemType == ItemType.FairyBean)
        {
            _fairyBeans++;
            return;
        }
        item.RelatedCells?.Clear();
        Specials.Add(item);
        Tell(SignalBus.OnExplodeCuttlefish, cell, config.CheckCuttlefishDyeDelay);
    }

    private void AddCover(ItemView item, CellView cell, CoverType? cover)
    {
        if (cover is not { } type || !SpecialAreas.Covers.TryGetValue(type, out var kind) || kind.IsRare && isPlain
            || type == CoverType.Dust && !Match3Util.IsExplodeDustPolluteCells)
            return;
        var area = Spare(kind, kind.Fixed!(cell));
        Join(item, area);
        _kinds |= kind.Kinds;
        Announce(type, cell, area);
    }

    /// <summary>Adds a piece that a rule of the battle sets off in this wave, wherever it is.</summary>
    private void AddByRule(ItemView item)
    {
        if (item is not { ItemType: ItemType.WhitePiece or ItemType.Puffer, Cell: { } cell })
            return;
        var kind = SpecialAreas.Pieces[item.ItemType];
        var area = Spare(kind, kind.Fixed!(cell));
        Add(item, [.. area.Append(cell).Distinct()]);
        _kinds |= kind.Kinds;
        Announce(item, cell, area, []);
    }

    private void Add(ItemView item, List<CellView> area)
    {
        item.RelatedCells = area;
        Specials.Add(item);
    }

    /// <summary>Extends the area of a piece that already has one; any other piece becomes special.</summary>
    private void Join(ItemView item, List<CellView> area)
    {
        if (item.RelatedCells is { } known && (!isPlain || Specials.Contains(item)))
            item.RelatedCells = [.. known.Union(area)];
        else
            Add(item, area);
    }

    private List<CellView> Spare(SpecialArea kind, IEnumerable<CellView> area)
    {
        List<CellView> cells = [.. area];
        if (!isPlain && !kind.SparesNone)
            level.CellPresenter.RemoveCannotExplodeCell(cells);
        return cells;
    }
}
