namespace Vellaro.Match3.Presenters;

/// The window may change shape during a battle. The camera follows at once, panels and board only while nothing is moving.
public partial class UIBattlePresenter
{
    private readonly Dictionary<UIRect, Vector2> _places = [];
    private float _aspect;

    protected override void OnUpdate()
    {
        if (_levelPresenter == null || !BattleInfo.IsInBattle)
            return;
        if (_aspect != Camera.Aspect)
        {
            // The canvas gets its new size in the next step.
            _aspect = Camera.Aspect;
            _levelPresenter.AdjustCamera();
        }
        else if (_canvasRtsfm.Size != CanvasSize && _match3Controller?.IsAwaitingPlayer == true)
            Refit();
    }

    private void Refit()
    {
        foreach (var (rect, place) in _places)
            rect.AnchoredPosition = place;
        InitMidAdjust();
        InitRoleScalePosFactor();
        _userStepPosDict.Clear();
        _otherStepPosDict.Clear();
        _userScoreTextPos = _otherScoreTextPos = _userEnergyPos = _otherEnergyPos = Vector3.Zero;
        _userSkillBtnPos = _otherSkillBtnPos = _userMultipleTextPos = _otherMultipleTextPos = Vector3.Zero;
        var place3d = GetGrid3dPos();
        _levelPresenter!.CellPresenter.Transform.Position = place3d;
        SignalBus.OnGridPosSetComplete?.Invoke(place3d);
        SetFrame();
        SetExpressionBtnPos();
        _levelPresenter.InitMask();
    }
}
