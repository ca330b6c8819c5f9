namespace Vellaro.Match3.Views;

/// <summary>One side's panel. Its look and behaviour are in the script beside it; each operation calls the script's function of the
/// same name, and does nothing without one.</summary>
public class UIPlayerView : Component
{
    [Field] public Label? _scoreText;
    [Field] private Transform? _roleParent;
    [Field] public SceneObject? FX_SkillFull_light;

    private LuaObjectBehaviour? _luaView;

    public RoleSpine? Role;
    public PlayerData? PlayerData;

    public Transform? RoleParent => _roleParent;
    public PlayerData? User => BattleInfo.UserInfo;
    public PlayerData? Other => BattleInfo.OpInfo;

    public bool IsLuaValid()
    {
        if (!Exists)
            return false;
        if (!_luaView.Alive())
            _luaView = GetComponent<LuaObjectBehaviour>();
        return _luaView?.IsLuaValid() == true;
    }

    public void Init(PlayerData? playerData)
    {
        PlayerData = playerData;
        Call("Init", playerData);
    }

    public void InitEnergyCancelBtn(Transform tsfm) => Call("InitEnergyCancelBtn", tsfm);
    public void AddStepViewCanvas(int orderLayer) => Call("AddStepViewCanvas", orderLayer);
    public void RemoveStepViewCanvas() => Call("RemoveStepViewCanvas");
    public void ShowIcon() => Call("ShowIcon");
    public void CloseIcon() => Call("CloseIcon");
    public void AddScore1() => Call("AddScore", 1);
    public void AddScore(int score) => Call("AddScore", score);
    public int GetPreScore() => Ask<int>("GetPreScore");
    public void SetPreStepScore() => Careful(() => Call("SetPreStepScore"));
    public void ChangePre(int score) => Call("ChangePre", score);
    public void ApplyScore() => Call("ApplyScore");

    public void SetScore(int score)
    {
        if (_scoreText.Alive())
            _scoreText.Text = score.ToString();
        Call("SetScore", score);
    }

    public void UpdateStep(int stepLeft) => Call("UpdateStep", stepLeft);
    public void UpdateStepEffect(int stepLeft) => Call("UpdateStepEffect", stepLeft);

    /// <summary>True when the bar has just become full.</summary>
    public bool UpdateEnergy(int energy)
    {
        var isFull = false;
        Careful(() => isFull = Ask<int, bool>("UpdateEnergy", energy));
        return isFull;
    }

    public Vector3 GetPreScoreViewPos() => Ask<Vector3>("GetPreScoreViewPos");
    public Vector3 GetStepPos(int stepIndex) => Ask<int, Vector3>("GetStepPos", stepIndex);
    public Vector3 GetEnergyPos() => Ask<Vector3>("GetEnergyPos");
    public Vector3 GetSkillBtnPos() => Ask<Vector3>("GetSkillBtnPos");
    public Vector3 GetMultiplePos() => Ask<Vector3>("GetMultiplePos");

    public void CreateRole(BaseSkillView? skillView)
    {
        Role = skillView.OrNone()?.Role;
        Careful(() =>
        {
            Call("CreateRole", skillView);
            if (IsLuaValid())
                FX_SkillFull_light = _luaView!.GetLuaValue("FX_SkillFull_light", FX_SkillFull_light);
        });
    }

    public void SetFront() => Call("SetFront");
    public void SetBack() => Call("SetBack");

    public void SetParent(Transform tsfm)
    {
        _luaView = null;
        Transform.SetParent(tsfm);
    }

    public void SetEnergyBright() => Call("SetEnergyBright");
    public void SetEnergyDark() => Call("SetEnergyDark");
    public void EnergyStoring() => Call("EnergyStoring");
    public void EnergyFull() => Call("EnergyFull");
    public void EnergySkilling() => Call("EnergySkilling");
    public void WaitForActivate() => Call("WaitForActivate");
    public void IneractiveCancelBtn(bool isActive) => Careful(() => Call("IneractiveCancelBtn", isActive));
    public void SetEnergyInteractable(bool isActive) => Call("SetEnergyInteractable", isActive);
    public void CoverRole(UIRect roleImg) => Call("CoverRole", roleImg);
    public void CoverEnergyView(UIRect energyLockedView) => Call("CoverEnergyView", energyLockedView);
    public Vector3 GetIconPos() => Ask<Vector3>("GetIconPos");
    public void ShowEnergyView() => Call("ShowEnergyView");
    public void HideEnergyView() => Call("HideEnergyView");
    public int GetMaxEnergy() => Ask<int>("GetMaxEnergy");
    public void SetMaxEnergy(int energy) => Call("SetMaxEnergy", energy);

    private void Call(string function)
    {
        if (IsLuaValid())
            _luaView!.CallAction(function);
    }

    private void Call<T>(string function, T value)
    {
        if (IsLuaValid())
            _luaView!.CallAction(function, value);
    }

    private TResult? Ask<TResult>(string function) => IsLuaValid() ? _luaView!.CallFunc<TResult>(function) : default;

    private TResult? Ask<T, TResult>(string function, T value) =>
        IsLuaValid() ? _luaView!.CallFunc<T, TResult>(function, value) : default;

    /// <summary>For calls after which the battle must continue, whatever the script does.</summary>
    private static void Careful(Action call)
    {
        try
        {
            call();
        }
        catch (Exception e)
        {
            VLDebug.LogWarning(e.ToString());
        }
    }
}
