using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Moonbeams clear diagonal lines, then the rival's pieces change to the player's own, wave after wave until a wave makes no
/// match. The same happens once more after the next move.</summary>
public class MoonLightView() : ActingSkillView("Music_Moonlight.mp3",
    "Skill_Moonlight_1.wav", "Skill_Moonlight_2.wav", "Skill_Moonlight_3.wav", "Skill_Moonlight_4.wav")
{
    private const int ShortestLine = 3;

    [Field] private Transform? _fixedLightPoint;
    [Field] private SceneObject? _arrowLightLeftPrefab;
    [Field] private SceneObject? _arrowLightRightPrefab;
    [Field] private SceneObject? _flyFXPrefab;
    [Field] private MoonLightItemEffect? _itemChangeColorEffect1;
    [Field] private MoonLightItemEffect? _itemChangeColorEffect2;
    [Field] private int _slantLineCount = 3;
    [Field] private float _arrowLightInitialLength = 6f;
    [Field] private float _arrowLightShowDelay = 2.5f;
    [Field] private float _arrowLightShowInterval = 0.25f;
    [Field] private float _arrowLightWaitRemoveTime = 1f;
    [Field] private float _skill2StageWaitTime = 1f;
    [Field] private float _shiningBallShowWaitTime;
    [Field] private float _shiningBallHideWaitTime = 2f;
    [Field] private float _skill3StageWaitTime = 1f;
    [Field] private float _flyBoomDuration = 0.5f;
    [Field] private Ease _flyBoomEase = Ease.OutQuad;
    [Field] private float _flyBoomBackDuration = 0.3f;
    [Field] private Ease _flyBoomBackEase = Ease.OutQuad;
    [Field] private float _flyBackWaitToCellDuration = 0.1f;
    [Field] private float _flyBackToCellDuration = 0.6f;
    [Field] private Ease _flyBackToCellEase = Ease.OutQuad;
    [Field] private Vector2 _selectItemScale = new(1.25f, 1.25f);
    [Field] private float _selectItemScaleDuration = 0.2f;
    [Field] private Ease _selectItemScaleEase = Ease.OutQuad;
    [Field] private float _selectItemScaleInterval = 0.1f;
    [Field] private float _selectItemChangeColorDelay = 0.5f;
    [Field] private int _playerSwapCount;

    /// <summary>The moon sets after this many moves.</summary>
    [Field] public int MaxSwapCount = 1;

    protected override string FirstSound => "";

    public override void Init(int cardId, int skinId)
    {
        base.Init(cardId, skinId);
        HideBall();
        _itemChangeColorEffect1.OrNone()?.Object.SetActive(false);
        _itemChangeColorEffect2.OrNone()?.Object.SetActive(false);
    }

    public override void ExecuteCard()
    {
        OnRoundOrTurnChange();
        _playerSwapCount = 0;
        HideBall();
        SignalBus.OnSwipeSuccess += OnSwapCellSuccess;
        base.ExecuteCard();
    }

    public override void CancelCard()
    {
        base.CancelCard();
        EndEffect();
    }

    public override void QuitCard()
    {
        base.QuitCard();
        EndEffect();
    }

    public ColorType GetTargetColor() => ActingColour;
    public ColorType GetSelectColor() => ActingColour == ColorType.Color1 ? ColorType.Color2 : ColorType.Color1;
    public MoonLightItemEffect? GetSelectColorItemEffect() => _netService.IsSelfTurn() ? _itemChangeColorEffect2 : _itemChangeColorEffect1;

    public List<CellView> FindAllNormalColorItem(ColorType color) => _gridPresenter.ExistingCells.FindAll(c =>
        c.MatchItem is { Cover: null, ItemType: >= ItemType.NormalColor and <= ItemType.Lightning } piece && piece.ColorType == color);

    /// <summary>The diagonal from there down to one side, across holes, to the edge of the board.</summary>
    public List<CellView> GetSlantCellViews(int x, int y, Direction slantDir)
    {
        var (line, way) = (new List<CellView>(), slantDir == Direction.LeftDown ? -1 : 1);
        for (; x >= 0 && x < _gridPresenter.Width && y < _gridPresenter.Height; x += way, y++)
            if (_gridPresenter[x, y] is { } cell)
                line.Add(cell);
        return line;
    }

    protected override IEnumerator IEExecuteCard()
    {
        _levelPresenter.ShowSkillMask();
        yield return IEShowPortraitAnim();
        After(0.6f, () => Sound("Skill_Moonlight_1"));
        After(2.6f, () => Sound("Skill_Moonlight_2"));
        yield return Wait.Seconds(_arrowLightShowDelay);
        After(0.7f, () => Sound("Skill_Moonlight_3"));
        List<List<CellView>> lines =
        [
            .. _tansyTools.GetSyncRandomItems(SlantLines(Direction.LeftDown), _slantLineCount),
            .. _tansyTools.GetSyncRandomItems(SlantLines(Direction.RightDown), _slantLineCount),
        ];
        List<CellView> struck = [.. lines.SelectMany(l => l).Distinct()];
        foreach (var line in _tansyTools.GetSyncRandomItems(lines, lines.Count))
        {
            Join(line[^1].X < line[0].X ? _arrowLightRightPrefab : _arrowLightLeftPrefab, line[0].Position, line[^1].Position,
                _arrowLightInitialLength, _arrowLightWaitRemoveTime);
            yield return Wait.Seconds(_arrowLightShowInterval);
        }
        After(_shiningBallShowWaitTime, () => _fixedLightPoint.OrNone()?.Object.SetActive(true));
        yield return Wait.Seconds(0.2);
        ShowBlow();
        Strike(struck, () =>
        {
            SignalBus.OnRoundChange += OnRoundOrTurnChange;
            SignalBus.OnTurnChange += OnRoundOrTurnChange;
            ContinueWith(IEHighLightItemAmdChangeColor);
            SignalBus.OnFinish?.Invoke();
        });
    }

    /// <summary>All diagonals down to that side, starting from the top row and then from the far side.</summary>
    private List<List<CellView>> SlantLines(Direction way)
    {
        var (last, isLeft) = (_gridPresenter.Width - 1, way == Direction.LeftDown);
        var tops = Enumerable.Range(0, last + 1).Select(i => (X: isLeft ? i : last - i, Y: 0));
        var sides = Enumerable.Range(1, _gridPresenter.Height - 1).Select(y => (X: isLeft ? last : 0, Y: y));
        return [.. tops.Concat(sides).Select(p => GetSlantCellViews(p.X, p.Y, way)).Where(l => l.Count >= ShortestLine)];
    }

    private IEnumerator IEHighLightItemAmdChangeColor()
    {
        var (cells, colour) = (FindAllNormalColorItem(GetSelectColor()), GetTargetColor());
        if (cells.Count == 0)
        {
            yield return Wait.Seconds(0.5);
            HideBall();
        }
        else
        {
            _halfPortraitAnim.OrNone()?.SetTrigger("Hit");
            SetPortraitSpeed(_isSpeedUp ? 2f : 1f);
            After(Paced(_shiningBallHideWaitTime, 1f), () =>
            {
                SetPortraitSpeed(1f);
                HideBall();
            });
            var lights = HighLight(cells);
            yield return Wait.Seconds(MathF.Max(_selectItemScaleInterval * cells.Count + _selectItemScaleDuration + 0.1f, Paced(_skill2StageWaitTime, 1f)));
            var times = new ScatterTimes(Paced(_flyBoomDuration, 0.25f), Paced(_flyBoomBackDuration, 0.15f), Paced(_flyBackToCellDuration, 0.2f),
                Paced(_flyBackWaitToCellDuration, 0.05f), _flyBoomEase, _flyBoomBackEase, _flyBackToCellEase);
            var left = cells.Count;
            for (var i = 0; i < cells.Count; i++)
            {
                var (cell, light, flyer) = (cells[i], lights[i], Show(_flyFXPrefab, _fixedLightPoint.OrNone()?.Position ?? AboveBackPoint));
                Scatter(flyer, cell, i, cells.Count, times, () =>
                {
                    Unlight(light);
                    Hide(flyer);
                    Recolour(cell, colour);
                    left--;
                });
            }
            yield return Wait.Until(() => left == 0);
        }
        yield return Wait.Seconds(0.2);
        SignalBus.OnPreItemInited += OnPreItemInited;
        HidePortrait();
        FinishCard();
    }

    /// <summary>The skill is over, but the board still has to check the new colours.</summary>
    protected override void HandOver() => SettleWave();

    private void SettleWave()
    {
        _levelPresenter.IsExChange = true;
        SettleThen(IEContinueSkillExtra);
    }

    private IEnumerator IEContinueSkillExtra()
    {
        SignalBus.OnDropNoneStateDone -= OnDropNoneMatched;
        SignalBus.OnDropNoneStateDone += OnDropNoneMatched;
        if (_match3Controller?.FsmOwner.PreStateName != Defines.FSMState.NoneMatchedState)
            yield return IEHighLightItemAmdChangeColorExtra();
        else if (_levelPresenter.IsExChange)
            SignalBus.OnFinish?.Invoke();
        else
        {
            _levelPresenter.BattleStoredData.MissCount++;
            _cellPresenter.OnlyRecoverSwapCells(() =>
            {
                SignalBus.OnBack?.Invoke();
                ContinueWith(IEContinueSkillExtra);
            });
        }
    }

    private IEnumerator IEHighLightItemAmdChangeColorExtra()
    {
        BeginRun();
        var (cells, colour) = (FindAllNormalColorItem(GetSelectColor()), GetTargetColor());
        if (cells.Count > 0)
        {
            cells.ForEach(c => Mark(c.MatchItem!));
            yield return Wait.Seconds(_skill3StageWaitTime);
            var lights = HighLight(cells);
            yield return Wait.Seconds(MathF.Max(_selectItemScaleInterval * cells.Count + _selectItemScaleDuration, _selectItemChangeColorDelay) + 0.15f);
            for (var i = 0; i < cells.Count; i++)
            {
                Unlight(lights[i]);
                Recolour(cells[i], colour);
                Sound("Skill_Moonlight_4");
                yield return Wait.Seconds(_selectItemScaleInterval);
            }
        }
        yield return Wait.Seconds(0.2);
        Run.End();
        SettleWave();
    }

    /// <summary>Lights behind the pieces, growing one after another.</summary>
    private List<ClipPlayer?> HighLight(List<CellView> cells)
    {
        var lights = cells.ConvertAll(c => Light(c));
        for (var i = 0; i < cells.Count; i++)
        {
            var (piece, light) = (cells[i].MatchItem!.transform, lights[i].OrNone()?.Transform);
            After(i * _selectItemScaleInterval, () =>
            {
                foreach (var part in new[] { piece, light })
                    if (part.Alive())
                        part.ScaleTo(new Vector3(_selectItemScale, 1f), _selectItemScaleDuration).SetEase(_selectItemScaleEase).BindTo(part.Object);
            });
        }
        return lights;
    }

    /// <summary>Marks new pieces that the moon will turn.</summary>
    public void OnPreItemInited(ItemView itemView)
    {
        if (itemView is { Cover: null, ItemType: ItemType.NormalColor } && itemView.ColorType == GetSelectColor() && !ConfigStateManager.Instance.IsPerksUsing())
            Mark(itemView);
    }

    private void Mark(ItemView piece)
    {
        if (piece.HasExternal2 || GetSelectColorItemEffect() is not { Exists: true } effect || piece.transform is not { Exists: true } place)
            return;
        var mark = Templates.Instantiate(effect.Object, place);
        mark.Transform.Position = place.Position;
        mark.SetActive(true);
        if (piece.SpriteImage.Alive())
            mark.GetComponent<MoonLightItemEffect>()?.ChangeOrder(piece.SpriteImage.SortingLayer, piece.SpriteImage.SortingOrder);
        piece.CreateExternal2(mark.Transform);
        piece.FXParticleLight = mark;
    }

    public void OnSwapCellSuccess(bool needCost)
    {
        if (_playerSwapCount >= MaxSwapCount)
            OnRoundOrTurnChange();
        _playerSwapCount++;
    }

    public void OnDropNoneMatched()
    {
        SignalBus.OnDropNoneStateDone -= OnDropNoneMatched;
        if (_playerSwapCount < MaxSwapCount)
            ContinueWith(IEContinueSkillExtra);
        else
            RemoveMarks();
    }

    public void OnRoundOrTurnChange()
    {
        SignalBus.OnSwipeSuccess -= OnSwapCellSuccess;
        SignalBus.OnContinueSkill = null;
        SignalBus.OnRoundChange -= OnRoundOrTurnChange;
        SignalBus.OnTurnChange -= OnRoundOrTurnChange;
        SignalBus.OnDropNoneStateDone -= OnDropNoneMatched;
        SignalBus.OnPreItemInited -= OnPreItemInited;
        RemoveMarks();
    }

    private void RemoveMarks()
    {
        foreach (var piece in _gridPresenter.ExistingCells.Select(c => c.MatchItem).OfType<ItemView>())
            if (piece.FXParticleLight is { Exists: true } mark && mark.GetComponent<MoonLightItemEffect>() != null)
            {
                EngineObject.Destroy(mark);
                (piece.FXParticleLight, piece.HasExternal2) = (null, false);
            }
    }

    private void EndEffect()
    {
        OnRoundOrTurnChange();
        _playerSwapCount = 0;
        HideBall();
    }

    private void SetPortraitSpeed(float speed)
    {
        if (_halfPortraitAnim.Alive())
            _halfPortraitAnim.Speed = speed;
    }

    private void HideBall() => _fixedLightPoint.OrNone()?.Object.SetActive(false);
}
