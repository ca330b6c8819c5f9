namespace Vellaro.Match3.Managers;

/// <summary>The red badges. Scripts decide what each one shows; without their manager there are none.</summary>
public class RedPointManage : Singleton<RedPointManage>
{
    private const string Script = "Game/Managers/RedBadgeManager";

    private LuaTable? _mgr;

    public LuaTable? Mgr
    {
        get
        {
            if (_mgr != null || LuaEnvManager.GetInstance() is not { IsValid: true } lua || !lua.HasScript(Script))
                return _mgr;
            using var module = lua.RequireAndGetLocalTable(Script);
            return _mgr = module?.CallStaticFunc<LuaTable>("GetInstance");
        }
    }

    public bool HasFreeSpin => Mgr?.GetOr("HasFreeSpin", false) ?? false;
    public bool IsLoginSetSpinRedPointState() => Mgr?.CallFunc<bool>(nameof(IsLoginSetSpinRedPointState)) ?? false;

    public void ShopHaveFreeSpin(bool showState) => Mgr?.CallAction(nameof(ShopHaveFreeSpin), showState);
    public void ShopHaveMonthCard(bool showState) => Mgr?.CallAction(nameof(ShopHaveMonthCard), showState);
    public void SettingSignRedPointState(bool showState) => Mgr?.CallAction(nameof(SettingSignRedPointState), showState);
    public void SettingCommunityRedPointState(bool showState) => Mgr?.CallAction(nameof(SettingCommunityRedPointState), showState);
    public void SettingSpinRedPointState(bool showState) => Mgr?.CallAction(nameof(SettingSpinRedPointState), showState);
    public void SettingFriendsRedPointState(bool showState) => Mgr?.CallAction(nameof(SettingFriendsRedPointState), showState);
    public void SettingInviteFriendsRedPointState(bool showState) => Mgr?.CallAction(nameof(SettingInviteFriendsRedPointState), showState);
    public void TournamentRedPointState(bool showState) => Mgr?.CallAction(nameof(TournamentRedPointState), showState);
    public void ShopRedPointState() => Mgr?.CallAction(nameof(ShopRedPointState));
    private void SettingRedPointState() => Mgr?.CallAction(nameof(SettingRedPointState));
}
