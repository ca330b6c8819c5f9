namespace Vellaro.Match3.Utilities;

/// One wave of a chain reaction: finds what its special pieces and covers reach, and announces their effects. Skills and
/// perks use a plain form, which handles fewer kinds and spares no piece.
internal sealed partial class ChainWave(BattleDatas config, LevelPresenter level, bool isPlain)
{
    private WaveKinds _kinds;
    private float _delay;
    private int _fairyBeans;

    /// In the order they were met, each with its area in `RelatedCells`.
    public List<ItemView> Specials { get; } = [];

    /// Returns the seconds that the effects take.
    public float Run(IEnumerable<ItemView> items, float delay)
    {
        _delay = delay;
        foreach (var item in items)
        {
            if (!item.transform.Alive() || !item.CanExplode() || item.IsExplodeCover() || item.Cell is not { } cell)
                continue;
            AddPiece(item, cell);
            AddCellCover(item, cell);
            if (!isPlain)
                AddPieceCover(item, cell);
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
        if (SpecialAreas.Plain.TryGetValue(item.ItemType, out var plain))
            Add(item, plain.Kinds, Spare(plain.Area(cell)));
        else if (SpecialAreas.WithLightning.TryGetValue(item.ItemType, out var joined))
            AddLightning(item, cell, joined.Kinds, joined.Area(cell));
        else if (!AddAnnounced(item, cell) && !isPlain)
            AddRare(item, cell);
    }

    private void AddLightning(ItemView item, CellView cell, WaveKinds kinds, IEnumerable<CellView> more)
    {
        var targets = Match3Util.GetLightning();
        if (item.ItemType == ItemType.Lightning)
            targets = Spare(targets);
        Add(item, kinds, Spare(targets.Union(more)));
        SignalBus.OnExplodeLightning?.Invoke(cell, targets);
    }

    /// Pieces whose effect shows where they strike.
    private bool AddAnnounced(ItemView item, CellView cell)
    {
        switch (item.ItemType)
        {
            case ItemType.DoubleLightning:
                var first = Match3Util.GetLightning();
                var second = Match3Util.GetLightning();
                var both = Add(item, WaveKinds.Lightning, Spare(first.Concat(second)));
                SignalBus.OnExplodeLightning?.Invoke(cell, both);
                SignalBus.OnExplodeLightning?.Invoke(cell, second);
                return true;
            case ItemType.Monster:
                var attacked = Add(item, WaveKinds.Monster, Spare(Match3Util.GetMonsterRandoms(cell)));
                SignalBus.OnMonster?.Invoke(cell, attacked);
                return true;
            case ItemType.Arrow:
                var ahead = Add(item, WaveKinds.Arrow, Spare(Match3Util.GetArrowCells(cell)));
                SignalBus.OnExplodeArrow?.Invoke(cell, ahead);
                return true;
            case ItemType.Skull:
                var arms = Add(item, WaveKinds.Skull, Match3Util.GetSkullCells(cell));
                SignalBus.OnPreExplodeSkull?.Invoke(cell, arms);
                return true;
            case ItemType.Mushroom:
                var reached = Add(item, WaveKinds.Mushroom, Match3Util.GetMushroomSameColor(cell));
                if (isPlain)
                    SignalBus.OnExplodeMushroom?.Invoke(cell, reached);
                else
                    WaitFor(SignalBus.OnExplodeMushroom, "ShowMushroom", cell, reached);
                return true;
            case ItemType.MusicalNote:
                var notes = Add(item, WaveKinds.MusicalNote, Spare(Match3Util.GetMusicalNoteExplodeCells(cell)));
                WaitFor(SignalBus.OnExplodeMusicalNote, "ShowExplodeMusicalNote", cell, notes);
                return true;
            case ItemType.Diamond:
                var pieces = Add(item, WaveKinds.Diamond, Spare(Match3Util.GetMushroomSameColor(cell))).ConvertAll(c => c.MatchItem!);
                var seconds = SignalBus.OnExplodeDiamond?.Invoke(cell, pieces) ?? 0f;
                if (!isPlain)
                    WaitAtLeast(seconds);
                return true;
            default:
                return false;
        }
    }

    private void AddCellCover(ItemView item, CellView cell)
    {
        if (!cell.IsExplodeCover())
            return;
        if (cell.IsCovered(CoverType.Rainbow))
        {
            var reached = Spare(Match3Util.GetRainbowCells(cell));
            Join(item, WaveKinds.Rainbow, reached);
            SignalBus.OnExplodeRainbow?.Invoke(cell, reached);
        }
        else if (!isPlain && cell.IsCovered(CoverType.CatPaw))
        {
            SignalBus.OnPlayAudio?.Invoke("Skill_breeder4");
            var reached = Spare(Match3Util.GetCatPawCells(cell));
            Join(item, WaveKinds.CatPaw, reached);
            SignalBus.OnPreExplodeCatPaw?.Invoke(cell, reached);
        }
    }

    private List<CellView> Add(ItemView item, WaveKinds kinds, List<CellView> area)
    {
        _kinds |= kinds;
        item.RelatedCells = area;
        Specials.Add(item);
        return area;
    }

    /// Extends the area of a piece that already has one; any other piece becomes special.
    private void Join(ItemView item, WaveKinds kinds, List<CellView> area)
    {
        if (item.RelatedCells is { } known && (!isPlain || Specials.Contains(item)))
            (item.RelatedCells, _kinds) = ([.. known.Union(area)], _kinds | kinds);
        else
            Add(item, kinds, area);
    }

    private void WaitAtLeast(float seconds) => _delay = Math.Max(_delay, seconds);

    /// A script on the effects' object shows the effect instead of the subscriber, and returns how long it takes.
    private void WaitFor(Func<CellView, List<CellView>, float>? slot, string function, CellView cell, List<CellView> cells)
    {
        if (slot == null)
            return;
        WaitAtLeast(level.FXPresenter.OrNone()?.LuaPresenter is { } script
            ? script.CallFunc<CellView, List<CellView>, float>(function, cell, cells)
            : slot(cell, cells));
    }

    private List<CellView> Spare(IEnumerable<CellView> area)
    {
        List<CellView> cells = [.. area];
        if (!isPlain)
            level.CellPresenter.RemoveCannotExplodeCell(cells);
        return cells;
    }
}
