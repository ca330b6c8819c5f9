namespace Vellaro.Match3.Presenters;

/// <summary>What comes from the window: the back key, and another shape during a battle. The camera follows it at once, panels and board
/// only while nothing is moving.</summary>
public partial class UIBattlePresenter
{
    private readonly Dictionary<UIRect, Vector2> _places = [];
    private float _aspect;

    protected override void OnUpdate()
    {
        if (BackKey.IsPressed)
            GoBack();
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

    /// <summary>The back key closes what is in front or takes back what waits for a choice, or else asks whether to give up. At the end of
    /// a battle, it continues like a tap.</summary>
    private void GoBack()
    {
        if (MobileTaskManager.Instance.CloseTopViewWrapper() || TakeBackChoice())
            return;
        if (BattleInfo.IsInBattle && _systemBtnView is { Exists: true, Object.ActiveInHierarchy: true })
            _systemBtnView.ShowExitPnl();
        else if (_matchOver is { Exists: true, Object.ActiveInHierarchy: true })
            _matchOver._continue.OrNone()?.Click();
    }

    private bool TakeBackChoice()
    {
        if (!BattleInfo.IsInBattle || !_netService.IsSelfTurn() || _match3Controller is not { Exists: true } battle)
            return false;
        if (battle.CardPresenter.OrNone()?.UserRole is { Exists: true, IsSkillActivating: true, IsCancelAvailable: true })
            _levelPresenter!.CancelCard(BattleInfo.UserInfo?.UserId ?? "");
        else if (battle.PerksPresenter.OrNone()?.UserPerks.FirstOrDefault(perk => perk.IsCancelAvailable) is { } chosen)
            chosen.Btn.OrNone()?.Click();
        else
            return false;
        return true;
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
        _levelPresenter.PlaceMasks();
    }
}
