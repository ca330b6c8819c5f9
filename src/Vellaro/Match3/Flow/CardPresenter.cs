namespace Vellaro.Match3.Presenters;

/// <summary>The two characters of a battle.</summary>
public class CardPresenter : Component
{
    public BaseSkillView? UserRole;
    public BaseSkillView? OpRole;

    public void Init()
    {
        Unsubscribe();
        SignalBus.OnCardUsed += ExecCard;
        SignalBus.OnCardCancel += CancelCard;
        SignalBus.OnCardQuit += QuitCard;
    }

    /// <summary>If one side's character fails, the other side still gets one.</summary>
    public void CreateRoles()
    {
        Create(BattleInfo.UserInfo, role => UserRole = role);
        Create(BattleInfo.OpInfo, role => OpRole = role);
    }

    public void ExecCard(bool isSelf)
    {
        if (RoleOf(isSelf) is not { } role)
            return;
        SignalBus.OnSkill?.Invoke();
        role.ExecuteCard();
    }

    public void CancelCard(bool isSelf)
    {
        // A late or false message must not cancel a skill that is already acting: that would refund its energy as well.
        if (RoleOf(isSelf) is not { } role || !isSelf && !role.IsCancelAvailable)
            return;
        SignalBus.OnCancelSkill?.Invoke();
        role.CancelCard();
    }

    public void QuitCard()
    {
        foreach (var role in new[] { UserRole, OpRole })
            if (role is { Exists: true, IsSkillActivating: true })
                role.QuitCard();
    }

    public void EndBattle() => QuitCard();

    protected override void OnDestroyed() => Unsubscribe();

    public BaseSkillView? RoleOf(bool isSelf) => (isSelf ? UserRole : OpRole).OrNone();

    private void Create(PlayerData? side, Action<BaseSkillView?> take)
    {
        if (side is not { CardId: > 0 })
            return;
        try
        {
            var role = BattleResourceLoader.Instance.CreateRole(side.CardId, side.SkinId, Transform)?.GetComponent<BaseSkillView>();
            take(role);
            role?.Init(side.CardId, side.SkinId);
        }
        catch (Exception e)
        {
            VLDebug.LogError(e);
        }
    }

    private void Unsubscribe()
    {
        SignalBus.OnCardUsed -= ExecCard;
        SignalBus.OnCardCancel -= CancelCard;
        SignalBus.OnCardQuit -= QuitCard;
    }
}

/// <summary>The covers at the start of a level are placed by a script.</summary>
public class CoverPresenter : MonoBase
{
    public override void Init() { }
}
