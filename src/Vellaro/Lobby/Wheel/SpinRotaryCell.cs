using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>A place on the ring.</summary>
public class SpinRotaryCell : MonoBase
{
    private const double GlowSeconds = 0.1;

    public enum EffType
    {
        turn,
        select,
        all,
    }

    [Field] public Transform? _turnEff, _seletEff, _prizeParent;
    [Field] public RewardItemView? _rewardItemItem, _prizeItem;

    public void SetPrize(SpinReward spinReward) => CallLua("SetPrize", spinReward);

    public void ShowEff(EffType efftype, bool isShow)
    {
        _turnEff.OrNone()?.Object.SetActive(isShow);
        if (efftype != EffType.turn)
            _seletEff.OrNone()?.Object.SetActive(isShow);
    }

    public void HideAllEff() => ShowEff(EffType.all, false);

    /// <summary>A routine that turns the light on and lets it glow for a moment.</summary>
    public IEnumerator HideEffAni()
    {
        for (var left = Time.ToSteps(GlowSeconds); left > 0; left--)
            yield return null;
        _turnEff.OrNone()?.Object.SetActive(false);
    }
}
