namespace Vellaro.Match3.Presenters;

/// <summary>The two characters, their energy and their skills.</summary>
public partial class UIBattlePresenter
{
    public virtual void BrightenRoles()
    {
        foreach (var view in (ReadOnlySpan<UIPlayerView>)[_userView, _otherView])
        {
            view.SetFront();
            view.SetEnergyBright();
        }
    }

    /// <summary>The side whose turn it is celebrates.</summary>
    public void CheerRole() => PanelOf(_netService.IsSelfTurn()).OrNone()?.Role.OrNone()?.PlayAnim("win", false);

    /// <summary>The other side reacts to the blow.</summary>
    public void StartleRole() => PanelOf(!_netService.IsSelfTurn()).OrNone()?.Role.OrNone()?.PlayAnim("shock", false);

    /// <summary>How both sides react to the end, until the result covers them.</summary>
    public void SettleRoles(bool isWon)
    {
        PanelOf(isWon).OrNone()?.Role.OrNone()?.PlayAnim("win", true);
        PanelOf(!isWon).OrNone()?.Role.OrNone()?.PlayAnim("lose", false);
    }

    public virtual void BrightenRolesBySide()
    {
        var (acting, waiting) = _netService.IsSelfTurn() ? (_userView, _otherView) : (_otherView, _userView);
        acting.SetFront();
        acting.SetEnergyBright();
        waiting.SetBack();
        waiting.SetEnergyDark();
    }

    public virtual void CreateRoleViews()
    {
        if (Match3Controller.Instance is not { } controller)
            return;
        _userView.CreateRole(controller.CardPresenter?.UserRole);
        _otherView.CreateRole(controller.CardPresenter?.OpRole);
        if (_userView.Role.Alive())
            ResetRoleSorting(_userView.Role);
        if (_otherView.Role.Alive())
            ResetRoleSorting(_otherView.Role);
    }

    public virtual void ShowRoles()
    {
        ShowUserRole();
        ShowOtherRole();
    }

    public virtual void ShowUserRole() => ShowRole(_userView);
    public virtual void ShowOtherRole() => ShowRole(_otherView);

    /// <summary>Both orders are the same: characters are always above the dark shadow.</summary>
    public virtual void SetRoleSortingFront(RoleSpine roleSpine) => SetRoleOrderInLayer(roleSpine, RoleOrder);
    public virtual void ResetRoleSorting(RoleSpine roleSpine) => SetRoleOrderInLayer(roleSpine, RoleOrder);

    public virtual void ShowUserActivate()
    {
        if (BattleInfo.UserInfo is not { } info || info.Energy < info.MaxEnergy)
            return;
        _userView.EnergyFull();
        Remind(_userView);
    }

    public virtual void ShowOtherActivate()
    {
        if (BattleInfo.OpInfo is { } info && info.Energy >= info.MaxEnergy)
            Remind(_otherView);
    }

    public virtual void HideUserActivate() => HideActivate(_userView);
    public virtual void HideOpActivate() => HideActivate(_otherView);

    public virtual void FinishSkill()
    {
        if (!BattleInfo.IsInBattle)
            return;
        if (_netService.IsSelfTurn())
        {
            _userView.EnergyStoring();
            ShowUserActivate();
            if (_levelPresenter?.BattleStoredData is { } stored)
                stored.UserSkillCount++;
        }
        else
        {
            _otherView.EnergyStoring();
            ShowOtherActivate();
            if (_levelPresenter?.BattleStoredData is { } stored)
                stored.OtherSkillCount++;
        }
    }

    public virtual void CoverUserEnergy(UIRect blueEnergyPnl) => _userView.CoverEnergyView(blueEnergyPnl);
    public virtual void CoverOtherEnergy(UIRect redEnergyPnl) => _otherView.CoverEnergyView(redEnergyPnl);
    public virtual void CoverUserRole(UIRect roleImg) => _userView.CoverRole(roleImg);
    public virtual void SetUserEnergyInteractable(bool isActive) => _userView.SetEnergyInteractable(isActive);

    public void AddStepViewCanvas(bool isSelf, int orderLayer) => PanelOf(isSelf).OrNone()?.AddStepViewCanvas(orderLayer);
    public void RemoveStepViewCanvas(bool isSelf) => PanelOf(isSelf).OrNone()?.RemoveStepViewCanvas();

    /// <summary>Until the moves for the round have arrived.</summary>
    public void HideSteps()
    {
        _userView.UpdateStep(0);
        _otherView.UpdateStep(0);
    }

    private UIPlayerView PanelOf(bool isUser) => isUser ? _userView : _otherView;

    private static void ShowRole(UIPlayerView view)
    {
        view.Role.OrNone()?.Object.SetActive(true);
        view.SetFront();
    }

    private static void Remind(UIPlayerView view)
    {
        view.Role.OrNone()?.PlayAnim("Remind", false);
        view.FX_SkillFull_light.OrNone()?.SetActive(true);
    }

    private static void HideActivate(UIPlayerView? view)
    {
        if (!view.Alive())
            return;
        view.EnergyStoring();
        view.Role.OrNone()?.PlayAnim("Idle", false);
        view.FX_SkillFull_light.OrNone()?.SetActive(false);
    }

    private static void SetRoleOrderInLayer(RoleSpine roleSpine, int order) => roleSpine.SetOrder(order, null);

    private void Match3_OnEnergyAdded()
    {
        var userIsFull = BattleInfo.UserInfo is { } user && _userView.UpdateEnergy(user.Energy);
        var otherIsFull = BattleInfo.OpInfo is { } op && _otherView.UpdateEnergy(op.Energy);
        SignalBus.OnPlayAudioOnce?.Invoke("VS_charge", 1f);
        var isUser = _netService.IsSelfTurn();
        if (isUser ? userIsFull : otherIsFull)
        {
            Remind(PanelOf(isUser));
            // Several bolts arrive one after another.
            SignalBus.OnPlayAudioOnceVolume?.Invoke("VS_charge_full", 3f, isUser ? 1f : 0.5f);
        }
        if (_levelPresenter?.BattleStoredData is not { } stored)
            return;
        if (isUser)
            stored.UserEnergyCount++;
        else
            stored.OtherEnergyCount++;
    }

    private void Match3_OnCardUsed(bool isUser)
    {
        if (BattleSides.Of(isUser) is { } info)
            info.Energy = 0;
        if (PanelOf(isUser) is not { Exists: true } view)
            return;
        view.UpdateEnergy(0);
        view.FX_SkillFull_light.OrNone()?.SetActive(false);
        view.EnergySkilling();
    }

    private void Match3_OnCardCancel(bool isUser)
    {
        var view = PanelOf(isUser);
        if (BattleSides.Of(isUser) is { } info)
        {
            info.Energy = info.MaxEnergy;
            view.OrNone()?.UpdateEnergy(info.Energy);
        }
        if (!view.Alive())
            return;
        view.FX_SkillFull_light.OrNone()?.SetActive(isUser);
        if (!isUser)
        {
            view.EnergyStoring();
            return;
        }
        view.EnergyFull();
        view.WaitForActivate();
    }
}
