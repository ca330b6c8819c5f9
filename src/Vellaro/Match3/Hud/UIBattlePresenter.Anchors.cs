namespace Vellaro.Match3.Presenters;

/// <summary>Where the effects' fly-ins arrive. Each position is read from its panel once; the dynamic ones are read every time.</summary>
public partial class UIBattlePresenter
{
    private readonly Dictionary<int, Vector3> _userStepPosDict = [];
    private readonly Dictionary<int, Vector3> _otherStepPosDict = [];
    private Vector3 _userScoreTextPos;
    private Vector3 _otherScoreTextPos;
    private Vector3 _userEnergyPos;
    private Vector3 _otherEnergyPos;
    private Vector3 _userSkillBtnPos;
    private Vector3 _otherSkillBtnPos;
    private Vector3 _userMultipleTextPos;
    private Vector3 _otherMultipleTextPos;

    public virtual Vector3 GetUserScoreWorldPos() => Kept(ref _userScoreTextPos, _userView.GetPreScoreViewPos);
    public virtual Vector3 GetUserScoreDynamicWorldPos() => _userView.GetPreScoreViewPos();
    public virtual Vector3 GetOpScoreWorldPos() => Kept(ref _otherScoreTextPos, _otherView.GetPreScoreViewPos);
    public virtual Vector3 GetUserMultipleTextWorldPos() => Kept(ref _userMultipleTextPos, _userView.GetMultiplePos);
    public virtual Vector3 GetUserMultipleTextDynamicWorldPos() => _userView.GetMultiplePos();
    public virtual Vector3 GetOpMultipleTextWorldPos() => Kept(ref _otherMultipleTextPos, _otherView.GetMultiplePos);
    public virtual Vector3 GetUserEnergyWorldPos() => Kept(ref _userEnergyPos, _userView.GetEnergyPos);
    public virtual Vector3 GetOpEnergyWorldPos() => Kept(ref _otherEnergyPos, _otherView.GetEnergyPos);
    public virtual Vector3 GetUserSkillBtnWorldPos() => Kept(ref _userSkillBtnPos, _userView.GetSkillBtnPos);
    public virtual Vector3 GetOpSkillBtnWorldPos() => Kept(ref _otherSkillBtnPos, _otherView.GetSkillBtnPos);
    public virtual Vector3 GetUserStepWorldPos(int stepIndex) => Kept(_userStepPosDict, stepIndex, _userView);
    public virtual Vector3 GetOpStepWorldPos(int stepIndex) => Kept(_otherStepPosDict, stepIndex, _otherView);
    public virtual Vector3 GetUserConffetiPos() => _userView.GetIconPos() + Vector3.UnitY;
    public virtual Vector3 GetOtherConffetiPos() => _otherView.GetIconPos() + Vector3.UnitY;

    private static Vector3 Kept(ref Vector3 kept, Func<Vector3> ask)
    {
        if (kept.LengthSquared() < 1e-10f)
            kept = ask();
        return kept;
    }

    private static Vector3 Kept(Dictionary<int, Vector3> kept, int step, UIPlayerView view)
    {
        if (!kept.TryGetValue(step, out var position))
            kept[step] = position = view.GetStepPos(step);
        return position;
    }
}
