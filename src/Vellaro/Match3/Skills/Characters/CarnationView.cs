using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Beds of two by two cells clear the rows and columns that run through them. They stay until the turn ends, and a match
/// that touches one sets it off again.</summary>
public class CarnationView() : ActingSkillView("Music_Carnation.wav",
    "Skill_Carnation_1.wav", "Skill_Carnation_2.wav", "Skill_Carnation_3.wav", "Skill_Carnation_4.wav")
{
    [Field] private SceneObject? _selectBoxPrefab;
    [Field] private ClipPlayer? _selectBoxExplodePrefab;
    [Field] private int _boxSelectCount = 3;
    [Field] private float _shakeMultiplier = 0.5f;
    [Field] private float _shakeMoveRate = -1f;
    [Field] private float _skillMoveItemDelay = 1.5f;
    [Field] private float _selectBoxShowInterval = 0.15f;
    [Field] private float _selectBoxShowScaleDuration = 0.2f;
    [Field] private Ease _selectBoxShowScaleEase = Ease.OutQuad;
    [Field] private float _autoMoveMatchItemDelay = 0.5f;
    [Field] private Vector3 _itemScale = new(1.15f, 1.15f, 1f);
    [Field] private float _itemScaleDuration = 0.2f;
    [Field] private Ease _itemScaleEase = Ease.OutQuad;
    [Field] private float _selectBoxCellsLightDelay = 0.25f;
    [Field] private float _selectBoxTriggerSpreadDelay = 0.25f;
    [Field] private float _selectBoxTriggerSpreadInterval = 0.25f;
    [Field] private float _selectBoxTriggerEffectDelay = 1f;
    [Field] private float _selectBoxExplodeDelay = 0.8f;
    [Field] private float _selectBoxDestroyDelay = 0.25f;
    [Field] private float _destroyAllExistingCellsDelay = 0.45f;

    /// <summary>The beds on the board. Scripts may replace them.</summary>
    public List<CellGroup>? _selectCellGroups;

    protected override string FirstSound => "";

    public override void Init(int cardId, int skinId)
    {
        base.Init(cardId, skinId);
        SignalBus.OnSkillCarnation = null;
    }

    public override void CancelCard()
    {
        OnTurnOrRoundChange();
        base.CancelCard();
    }

    public override void QuitCard()
    {
        OnTurnOrRoundChange();
        base.QuitCard();
    }

    /// <summary>Removes the remaining beds.</summary>
    public void OnTurnOrRoundChange()
    {
        SignalBus.OnTurnChange -= OnTurnOrRoundChange;
        SignalBus.OnRoundChange -= OnTurnOrRoundChange;
        SignalBus.OnSkillCarnation = null;
        _selectCellGroups?.ForEach(g => g.Clear());
        _selectCellGroups = null;
    }

    protected override void OnDestroyed()
    {
        OnTurnOrRoundChange();
        base.OnDestroyed();
    }

    protected override IEnumerator IEExecuteCard()
    {
        _levelPresenter.ShowSkillMask();
        yield return IEShowPortraitAnim();
        SignalBus.OnTurnChange -= OnTurnOrRoundChange;
        SignalBus.OnTurnChange += OnTurnOrRoundChange;
        SignalBus.OnRoundChange -= OnTurnOrRoundChange;
        SignalBus.OnRoundChange += OnTurnOrRoundChange;
        SignalBus.OnSkillCarnation = (matches, onComplete) => Routines.Start(IEOnSwapMatch(matches, onComplete), Object);
        yield return Wait.Seconds(_skillMoveItemDelay);

        var groups = _selectCellGroups ??= [];
        GetNoneMatchedCellGroup(ref groups);
        foreach (var group in groups)
        {
            Sound("Skill_Carnation_1");
            if (ShowBox(group))
                yield return Wait.Seconds(_selectBoxShowInterval);
        }
        yield return Wait.Seconds(_autoMoveMatchItemDelay);
        Sound("Skill_Carnation_2");
        yield return Wait.Seconds(_selectBoxCellsLightDelay);
        yield return IEFirstCheckExplodeAllCells();
        yield return IEShake();
        Strike(BlastOf(groups), () =>
        {
            HidePortrait();
            FinishCard();
        });
        ShowBlow();
        Run.End();
    }

    public bool IsInBed(CellView cell) => _selectCellGroups?.Exists(g => g.SelectedCells.Contains(cell)) == true;

    /// <summary>Adds beds until there are enough or there is no room left. Each one takes one draw.</summary>
    public void GetNoneMatchedCellGroup(ref List<CellGroup> groups)
    {
        while (groups.Count < _boxSelectCount)
        {
            var blocked = groups.SelectMany(g => g.SelectedCells).ToDictionary(c => c, _ => true);
            var free = _gridPresenter.ExistingCells.Select(c => GetCellSquareGroup(c, blocked)).OfType<CellGroup>().ToList();
            if (_tansyTools.GetSyncRandomItem(free) is not { } drawn)
                return;
            groups.Add(drawn);
        }
    }

    /// <summary>The two-by-two square with the cell at its top left. Its cells are then blocked for others.</summary>
    public CellGroup? GetCellSquareGroup(CellView? cell, Dictionary<CellView, bool> blocked)
    {
        if (cell == null)
            return null;
        var group = new CellGroup();
        foreach (var part in new[] { cell, cell.Right, cell.Right?.Down, cell.Down })
            if (part != null && !blocked.ContainsKey(part))
                group.Add(part);
        if (group.Count < 4)
            return null;
        group.SelectedCells.ForEach(c => blocked[c] = true);
        return group;
    }

    /// <summary>What the beds clear around them, from the inside out.</summary>
    public List<List<CellView>> SplitSquareCellGroup(List<CellGroup> groups)
    {
        var rings = new List<List<CellView>>();
        if (groups.Count == 0)
            return rings;
        var (left, right, top, bottom) = (groups.Min(g => g.MinX), groups.Max(g => g.MaxX), groups.Min(g => g.MinY), groups.Max(g => g.MaxY));
        List<(int X, int Y)> places = [.. from x in Way(left, right) from y in Way(top, bottom) select (x, y)];
        while (left >= 0 || top >= 0 || right < _gridPresenter.Width || bottom < _gridPresenter.Height)
        {
            places.AddRange(Way(left, right + 1).Select(x => (x, top - 1)));
            places.AddRange(Way(top, bottom + 1).Select(y => (right + 1, y)));
            (left, right, top, bottom) = (left - 1, right + 1, top - 1, bottom + 1);
            places.AddRange(Way(left, right).Reverse().Select(x => (x, bottom)));
            places.AddRange(Way(top, bottom).Reverse().Select(y => (left, y)));
            List<CellView> ring = [.. places.Select(p => _gridPresenter[p.X, p.Y]).OfType<CellView>().Distinct()
                .Where(c => groups.Exists(g => g.Crosses(c)) && !groups.Exists(g => g.SelectedCells.Contains(c)))];
            if (ring.Count > 0)
                rings.Add(ring);
            places.Clear();
        }
        return rings;

        static IEnumerable<int> Way(int from, int to) => Enumerable.Range(from, to - from + 1);
    }

    public void ScaleTriggerCells(List<CellView> cells, Vector3 scale)
    {
        foreach (var cell in cells)
            if (cell.MatchItem?.transform is { Exists: true } piece)
            {
                Tween.Kill(piece);
                piece.ScaleTo(scale, _itemScaleDuration).SetEase(_itemScaleEase).BindTo(piece.Object);
            }
    }

    public void LightTriggerCells(List<CellView> cells, bool showScale)
    {
        var type = _netService.IsSelfTurn() ? FXType.FX_CommonLight_Blue : FXType.FX_CommonLight_Red;
        foreach (var cell in cells)
            if (cell.MatchItem != null && Light(cell, type) is { } light && showScale)
                light.Transform.ScaleTo(_itemScale, _itemScaleDuration).SetEase(_itemScaleEase).BindTo(light.Object);
    }

    /// <summary>Shows all beds exploding. They stay on the board.</summary>
    public IEnumerator IEFirstCheckExplodeAllCells() => IESetOff(_selectCellGroups ?? [], false);

    /// <summary>Shows the beds that contain any of these cells exploding, and moves them to `explodeGroup`.</summary>
    public IEnumerator IECheckExplodeAllCells(List<CellView> matchCells, List<CellGroup> explodeGroup)
    {
        foreach (var cell in matchCells)
            _selectCellGroups?.RemoveAll(g =>
            {
                var isHit = g.SelectedCells.Contains(cell);
                if (isHit)
                    explodeGroup.Add(g);
                return isHit;
            });
        return IESetOff(explodeGroup, true);
    }

    /// <summary>Handles a swap: what the beds it touched clear, and the longer matches that go with them.</summary>
    private IEnumerator IEOnSwapMatch(List<MatchCombo>? matchCombos, Action<List<CellView>, List<MatchCombo>> onComplete)
    {
        if (matchCombos is not { Count: > 0 } || _selectCellGroups is not { Count: > 0 })
        {
            if (matchCombos is { Count: > 0 })
                OnTurnOrRoundChange();
            onComplete(null!, null!);
            yield break;
        }
        BeginRun();
        Sound("Skill_Carnation_2");
        var hit = new List<CellGroup>();
        yield return IECheckExplodeAllCells([.. matchCombos.SelectMany(m => m.ComboCells).Distinct()], hit);
        if (_selectCellGroups is not { Count: > 0 })
            OnTurnOrRoundChange();
        if (hit.Count == 0)
        {
            onComplete(null!, null!);
            yield break;
        }
        var blast = BlastOf(hit);
        List<MatchCombo> taken = [.. hit.SelectMany(g => g.SelectedCells)
            .SelectMany(c => matchCombos.Where(m => m.MatchType != MatchType.Line3 && m.ComboCells.Contains(c))).Distinct()];
        yield return IEShake();
        Run.End();
        onComplete(blast, taken);
    }

    private IEnumerator IESetOff(List<CellGroup> groups, bool isLast)
    {
        if (groups.Count == 0)
        {
            yield return null;
            yield break;
        }
        List<CellView> cells = [.. groups.SelectMany(g => g.SelectedCells)];
        ScaleTriggerCells(cells, _itemScale);
        LightTriggerCells(cells, false);
        Sound("Skill_Carnation_3");
        yield return Wait.Seconds(_selectBoxTriggerSpreadDelay);
        ScaleTriggerCells(cells, Vector3.One);
        foreach (var ring in SplitSquareCellGroup(groups))
        {
            LightTriggerCells(ring, false);
            ScaleTriggerCells(ring, _itemScale);
            After(_itemScaleDuration, () => ScaleTriggerCells(ring, Vector3.One));
            yield return Wait.Seconds(_selectBoxTriggerSpreadInterval);
        }
        yield return Wait.Seconds(_selectBoxTriggerEffectDelay);
        foreach (var group in groups)
        {
            Show(_selectBoxExplodePrefab.OrNone()?.Object, group.Center, BurstSeconds);
            After(_selectBoxExplodeDelay, () => Sound("Skill_Carnation_4"));
            if (isLast)
                _tansyTools.DOLateExec(_selectBoxDestroyDelay, Object, group.Clear);
        }
    }

    private IEnumerator IEShake()
    {
        yield return Wait.Seconds(_destroyAllExistingCellsDelay);
        ShakeCamera(_shakeMultiplier, _shakeMoveRate);
        yield return null;
    }

    private List<CellView> BlastOf(List<CellGroup> groups) =>
        [.. SplitSquareCellGroup(groups).SelectMany(ring => ring), .. groups.SelectMany(g => g.SelectedCells)];

    /// <summary>False if it is already there from an earlier use.</summary>
    private bool ShowBox(CellGroup group)
    {
        if (group.SelectBox.Alive())
        {
            group.SelectBox.Transform.Position = group.Center;
            return false;
        }
        var box = group.SelectBox = Show(_selectBoxPrefab, group.Center);
        // It outlives this use.
        Run.Shown.Remove(box);
        box.Transform.LocalScale = new Vector3(0f, 0f, 1f);
        box.Transform.ScaleTo(Vector3.One, _selectBoxShowScaleDuration).SetEase(_selectBoxShowScaleEase).BindTo(box);
        return true;
    }

    /// <summary>One bed.</summary>
    public class CellGroup
    {
        public List<CellView> SelectedCells { get; } = [];
        public int Count { get; private set; }
        public Vector3 Center { get; private set; }
        public SceneObject? SelectBox { get; set; }
        public int MaxX { get; private set; } = -1;
        public int MaxY { get; private set; } = -1;
        public int MinX { get; private set; } = int.MaxValue;
        public int MinY { get; private set; } = int.MaxValue;

        public void Add(CellView? cell)
        {
            if (cell == null || SelectedCells.Contains(cell))
                return;
            SelectedCells.Add(cell);
            Count++;
            Center = new Vector3(SelectedCells.Average(c => c.Position.X), SelectedCells.Average(c => c.Position.Y), 0f);
            (MinX, MaxX, MinY, MaxY) = (Math.Min(MinX, cell.X), Math.Max(MaxX, cell.X), Math.Min(MinY, cell.Y), Math.Max(MaxY, cell.Y));
        }

        public CellView? GetChild(int index) => index < Count ? SelectedCells[index] : null;

        /// <summary>Whether the cell is in a row or column that runs through the bed.</summary>
        public bool Crosses(CellView cell) => cell.X >= MinX && cell.X <= MaxX || cell.Y >= MinY && cell.Y <= MaxY;

        public void Clear()
        {
            EngineObject.Destroy(SelectBox);
            (SelectBox, Count, Center) = (null, 0, Vector3.Zero);
            SelectedCells.Clear();
        }
    }
}
