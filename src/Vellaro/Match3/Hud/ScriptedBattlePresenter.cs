namespace Vellaro.Match3.Presenters;

/// <summary>The screen for a kind of battle run by a script: each operation here calls the script's function of the same name.
/// For the default behaviour, scripts use `base(CS.Vellaro.Match3.Presenters.ScriptedBattlePresenter, "Init")(self)`.</summary>
public abstract class ScriptedBattlePresenter : UIBattlePresenter
{
    public override UIPlayerView UserView => CallLua<UIPlayerView>("GetUserView")!;
    public override UIRect CanvasRectTransform => CallLua<UIRect>("GetCanvasRectTransform")!;

    /// <summary>The base class keeps using its own values; scripts that access this screen get the script's.</summary>
    public new float RoleScaleFactor => CallLua<float>("GetRoleScaleFactor");
    public new float RoleYOffset => CallLua<float>("GetRoleYOffset");

    public override void Init() => CallLua("Init");
    public override void SetFrame() => CallLua("SetFrame");
    public override void OpenLoading() => CallLua("OpenLoading");
    public override void CloseLoading(Action? onComplete) => CallLua("CloseLoading", onComplete);
    public override void ShowWholeMask() => CallLua("ShowWholeMask");
    public override void HideWholeMask(float duration, Action? onComplete) => CallLua("HideWholeMask", duration, onComplete);

    public override void OpenUIInput() => CallLua("OpenUIInput");
    public override void CloseUIInput() => CallLua("CloseUIInput");
    public override void StartUIInput() => CallLua("StartUIInput");
    public override void StopUIInput() => CallLua("StopUIInput");

    public override void ShowUserRoundTip(int roundIndex, int sideIndex, int totalRound, Action? onComplete) =>
        CallLua("ShowUserRoundTip", roundIndex, sideIndex, totalRound, onComplete);

    public override void ShowOpRoundTip(int roundIndex, int sideIndex, int totalRound, Action? onComplete) =>
        CallLua("ShowOpRoundTip", roundIndex, sideIndex, totalRound, onComplete);

    public override void EndRoundTip(Action? onComplete) => CallLua("EndRoundTip", onComplete);
    public override void ShowRoundTipWaiting() => CallLua("ShowRoundTipWaiting");
    public override void SetBattleRoundCount(int count) => CallLua("SetBattleRoundCount", count);
    public override void ShowBattleRound() => CallLua("ShowBattleRound");
    public override void UpdateStep() => CallLua("UpdateStep");

    public override void SetCountdown(float timeLeft) => CallLua("SetCountdown", timeLeft);
    public override void ShowUserCountdown() => CallLua("ShowUserCountdown");
    public override void ShowOtherCountdown() => CallLua("ShowOtherCountdown");
    public override void ShowUserTimeoutCountdown(int timeLeft) => CallLua("ShowUserTimeoutCountdown", timeLeft);
    public override void ShowOpTimeoutCountdown(int timeLeft) => CallLua("ShowOpTimeoutCountdown", timeLeft);
    public override void StopUserTimeoutCountdown() => CallLua("StopUserTimeoutCountdown");
    public override void StopOpTimeoutCountdown() => CallLua("StopOpTimeoutCountdown");
    public override float GetRoundTimeLeft() => CallLua<float>("GetRoundTimeLeft");

    public override void CreateRoleViews() => CallLua("CreateRoleViews");
    public override void ShowRoles() => CallLua("ShowRoles");
    public override void BrightenRoles() => CallLua("BrightenRoles");
    public override void BrightenRolesBySide() => CallLua("BrightenRolesBySide");
    public override void SetRoleSortingFront(RoleSpine roleSpine) => CallLua("SetRoleSortingFront", roleSpine);
    public override void ResetRoleSorting(RoleSpine roleSpine) => CallLua("ResetRoleSorting", roleSpine);
    public override void ShowUserActivate() => CallLua("ShowUserActivate");
    public override void ShowOtherActivate() => CallLua("ShowOtherActivate");
    public override void HideUserActivate() => CallLua("HideUserActivate");
    public override void HideOpActivate() => CallLua("HideOpActivate");
    public override void SetUserEnergyInteractable(bool isActive) => CallLua("SetUserEnergyInteractable", isActive);
    public override void CoverUserEnergy(UIRect blueEnergyPnl) => CallLua("CoverUserEnergy", blueEnergyPnl);
    public override void CoverOtherEnergy(UIRect redEnergyPnl) => CallLua("CoverOtherEnergy", redEnergyPnl);
    public override void SetExpressionBtnPos() => CallLua("SetExpressionBtnPos");

    public override void CheckApplyScore() => CallLua("CheckApplyScore");
    public override void ShowMatchOverAni() => CallLua("ShowMatchOverAni");
    public override void ShowBattleResult() => CallLua("ShowBattleResult");

    public override Vector3 GetUserScoreWorldPos() => CallLua<Vector3>("GetUserScoreWorldPos");
    public override Vector3 GetOpScoreWorldPos() => CallLua<Vector3>("GetOpScoreWorldPos");
    public override Vector3 GetUserMultipleTextWorldPos() => CallLua<Vector3>("GetUserMultipleTextWorldPos");
    public override Vector3 GetOpMultipleTextWorldPos() => CallLua<Vector3>("GetOpMultipleTextWorldPos");
    public override Vector3 GetUserEnergyWorldPos() => CallLua<Vector3>("GetUserEnergyWorldPos");
    public override Vector3 GetOpEnergyWorldPos() => CallLua<Vector3>("GetOpEnergyWorldPos");
    public override Vector3 GetUserSkillBtnWorldPos() => CallLua<Vector3>("GetUserSkillBtnWorldPos");
    public override Vector3 GetOpSkillBtnWorldPos() => CallLua<Vector3>("GetOpSkillBtnWorldPos");
    public override Vector3 GetUserConffetiPos() => CallLua<Vector3>("GetUserConffetiPos");
    public override Vector3 GetOtherConffetiPos() => CallLua<Vector3>("GetOtherConffetiPos");
    public override Vector3 GetUserStepWorldPos(int stepIndex) => CallLua<int, Vector3>("GetUserStepWorldPos", stepIndex);
    public override Vector3 GetOpStepWorldPos(int stepIndex) => CallLua<int, Vector3>("GetOpStepWorldPos", stepIndex);

    public override Vector3 GetUIBackBottomPos() => CallLua<Vector3>("GetUIBackBottomPos");
    public override Vector3 GetGrid3dPos() => CallLua<Vector3>("GetGrid3dPos");
    public override Vector3 GetGridPanelSize() => CallLua<Vector3>("GetGridPanelSize");
    public override Vector3 Get3dImgPos() => CallLua<Vector3>("Get3dImgPos");
    public override Vector3 Get3dImgScaler() => CallLua<Vector3>("Get3dImgScaler");
    public override Vector3 Get1080Scale() => CallLua<Vector3>("Get1080Scale");
    public override Vector2 GetFrameBackSize3d() => CallLua<Vector2>("GetFrameBackSize3d");
    public override float GetBottomViewportHeight() => CallLua<float>("GetBottomViewportHeight");
}
