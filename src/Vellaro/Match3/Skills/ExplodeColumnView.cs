using System.Collections;
using Vellaro.Match3.Types;

namespace Vellaro.Match3.Views;

/// One tap, and the whole column of that cell explodes.
public class ExplodeColumnView : BasePerksView
{
    private const float AIThinkSeconds = 1f;

    private static readonly ItemType[] LeftAlone =
        [ItemType.Bomberman, ItemType.Bat, ItemType.Soccer, ItemType.ChineseBrush, ItemType.WhitePiece, ItemType.Compass];

    private static readonly ItemType[] WorthHitting =
    [
        ItemType.Bomb, ItemType.HRocket, ItemType.VRocket, ItemType.Lightning, ItemType.Monster, ItemType.Arrow, ItemType.Skull,
        ItemType.Mushroom, ItemType.Butterfly, ItemType.Shield,
    ];

    [Field] private SceneObject? _markFXPrefab;
    [Field] private SceneObject? _explodeFXPrefab;
    [Field] private float _fxFlyDelay = 0.1f;
    [Field] private float _fxFlyDuration = 0.4f;
    [Field] private Ease _fxFlyEase = Ease.OutQuad;
    [Field] private float _explodeDelay = 0.6f;

    private Tween? _aiTweener;

    protected override bool IsTakenBackByClick => true;

    /// An empty cell names its column as well as a full one.
    protected override bool IsPickable(CellView cell) => true;

    public override void Init(bool isSelf, int index)
    {
        base.Init(isSelf, index);
        LoadAudios(["VS_perks_lightDot.mp3"]);
        ListenToButton();
        _tipText.OrNone()?.Object.SetActive(false);
    }

    public override void ExecutePerks()
    {
        base.ExecutePerks();
        isPassive = false;
        VLDebug.Log("ExecuteExplodeColumn");
        SignalBus.OnContinueTime?.Invoke();
        IsCancelAvailable = true;
        SignalBus.OnPerks?.Invoke();
        _anim.OrNone()?.SetTrigger("Prepare");
        WaitForCell();
        AIInput();
    }

    public override void PassiveExecutePerks()
    {
        base.ExecutePerks();
        VLDebug.Log("PassiveExecutePerks");
        isPassive = true;
        SignalBus.OnContinueTime?.Invoke();
        IsCancelAvailable = true;
        _anim.OrNone()?.Play("Prepare");
        WaitForCell();
    }

    public override void OnClickCell(Transform tsfm)
    {
        base.OnClickCell(tsfm);
        if (!IsCancelAvailable)
            _match3Controller?.StopCheckInput();
    }

    public override IEnumerator IEContinuePerks(CellView cell)
    {
        SignalBus.OnPlayAudio?.Invoke("VS_perks_lightDot");
        SignalBus.OnPauseTime?.Invoke();
        IsCancelAvailable = false;
        ShowConfirmed();
        yield return null;
        HideTip();
        var column = Match3Util.GetColumnCells(cell);
        yield return Wait.Seconds(_fxFlyDelay);

        var struck = new List<CellView>();
        foreach (var target in column)
        {
            if (target.MatchItem is not { } item || LeftAlone.Contains(item.ItemType))
                continue;
            struck.Add(target);
            Mark(target);
            yield return null;
        }
        yield return Wait.Seconds(_explodeDelay);
        _uiBattlePresenter.OrNone()?.StartleRole();
        _cellPresenter.ExplodeCells(struck, End, true, ReportExploded);
    }

    public override void FinishPerks()
    {
        base.FinishPerks();
        if (isPassive)
            return;
        OnFinish?.Invoke(this);
        SignalBus.OnFinish?.Invoke();
    }

    public override void CancelPerks()
    {
        base.CancelPerks();
        _levelPresenter.FadeHideMask(_startDarkDuration);
        _aiTweener?.Kill();
        ReturnIconLater();
        HideTip();
        TellTakenBack();
    }

    public override void QuitPerks()
    {
        _aiTweener?.Kill();
        base.QuitPerks();
    }

    public override List<CellView> GetAIInput()
    {
        CheckAIInput();
        return AIExecCells;
    }

    /// A special piece first, a bomb before all others; else the column with most of the side's own colour.
    public override bool CheckAIInput()
    {
        AIExecCells.Clear();
        var specials = _gridPresenter.ExistingCells.FindAll(c =>
            c.MatchItem is { Cover: null } item && WorthHitting.Contains(item.ItemType));
        var target = specials.Count > 0
            ? specials.Find(c => c.MatchItem!.ItemType == ItemType.Bomb) ?? specials[RandomTool.Range(0, specials.Count)]
            : CellOfBestColumn();
        if (target != null)
            AIExecCells.Add(target);
        return true;
    }

    private void WaitForCell()
    {
        _levelPresenter.FadeShowMask(_startDarkDuration);
        SetIconFront();
        StartCheckingClick();
        ShowTip();
    }

    private void AIInput()
    {
        if (_netService.IsSelfTurn() || _netService.IsNetwork)
            return;
        if (_inputManager.Alive())
            _inputManager.OnDown = null;
        ExecuteAIInput();
    }

    private void ExecuteAIInput()
    {
        if (AIExecCells.Count > 0)
        {
            AILateClick(AIExecCells[0]);
            return;
        }
        AILateClick(AnyCellOf(_cellPresenter.CellColumns[RandomTool.Range(0, _cellPresenter.CellColumns.Count)]));
    }

    private void AILateClick(CellView? cell)
    {
        if (cell == null)
            return;
        _aiTweener?.Kill();
        _aiTweener = _tansyTools.DOLateExec(AIThinkSeconds, () => OnNetClickCell(new CellClickData { X = cell.X, Y = cell.Y }));
    }

    private ColorType FindTargetColorType() =>
        _netService.IsLeader == _netService.IsSelfTurn() ? ColorType.Color1 : ColorType.Color2;

    private CellView? CellOfBestColumn()
    {
        var colour = FindTargetColorType();
        var columns = _cellPresenter.CellColumns;
        var (best, most) = (0, -1);
        for (var x = 0; x < columns.Count; x++)
        {
            var count = columns[x].Cells.Count(c => c.MatchItem?.ColorType == colour);
            if (count > most)
                (best, most) = (x, count);
        }
        return AnyCellOf(columns[best]);
    }

    /// Columns differ in length where the board has holes.
    private static CellView AnyCellOf(CellColumn column) => column.Cells[RandomTool.Range(0, column.Cells.Count)];

    private void Mark(CellView cell)
    {
        if (!_markFXPrefab.Alive() || Templates.Instantiate(_markFXPrefab, Transform) is not { } mark)
            return;
        mark.SetActive(true);
        mark.Transform.Position = _iconImg.OrNone()?.Transform.Position ?? GetPos();
        mark.Transform.MoveTo(cell.Position, _fxFlyDuration).SetEase(_fxFlyEase).OnComplete(() =>
        {
            mark.GetComponent<ClipPlayer>()?.Play("Hide");
            EngineObject.Destroy(mark, 0.28f);
            if (!_explodeFXPrefab.Alive() || Templates.Instantiate(_explodeFXPrefab, Transform) is not { } burst)
                return;
            burst.SetActive(true);
            burst.Transform.Position = cell.Position;
            EngineObject.Destroy(burst, 1.5f);
        });
    }

    private static void ReportExploded(List<CellView> cells)
    {
        foreach (var cell in cells)
            SignalBus.OnAstronautSkillCatchCell?.Invoke(cell);
        var beans = cells.Count(c => c.MatchItem?.ItemType == ItemType.FairyBean);
        if (beans >= 2)
            SignalBus.OnDragonBallSkillCatchCell?.Invoke(beans);
    }

    private void End()
    {
        _levelPresenter.FadeHideMask(_startDarkDuration);
        ReturnIconLater();
        FinishPerks();
    }
}
