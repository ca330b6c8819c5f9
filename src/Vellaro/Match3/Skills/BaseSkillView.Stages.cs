using System.Collections;

namespace Vellaro.Match3.Views;

/// Skills in several parts, between which the board settles, and what more than one of them ends with.
public partial class BaseSkillView
{
    /// Hands the board over: matches that stand are resolved and everything falls. Then the battle calls for the next part.
    protected void SettleThen(Func<IEnumerator> next)
    {
        ContinueWith(next);
        _levelPresenter.IsStraightCheckMatch = true;
        SignalBus.OnNext?.Invoke();
    }

    /// The same after a strike, whose gaps have to be filled first.
    protected IEnumerator IEDropThen(Func<IEnumerator> next)
    {
        yield return null;
        ContinueWith(next);
        _levelPresenter.IsStraightCheckMatch = true;
        yield return Wait.Seconds(0.25);
        _levelPresenter.IsStraightCheckMatch = false;
        SignalBus.OnFinish?.Invoke();
    }

    /// What the battle calls when the board has settled.
    protected void ContinueWith(Func<IEnumerator> next) => SignalBus.OnContinueSkill = () =>
    {
        SignalBus.OnPauseTime?.Invoke();
        SignalBus.OnContinueSkill = null;
        Routines.Start(next(), Object);
    };

    /// All bare special pieces flash one after the other, shine together, and go off.
    protected IEnumerator IEExplodeSpecials(string flashSound, float between, float hold, string blastSound)
    {
        var specials = _gridPresenter.ExistingCells.FindAll(c =>
            c.MatchItem is { Cover: null, ItemType: ItemType.Bomb or ItemType.HRocket or ItemType.VRocket or ItemType.Lightning });
        if (specials.Count == 0)
            yield break;
        yield return Wait.Seconds(0.7);
        foreach (var cell in specials)
        {
            Sound(flashSound);
            Light(cell);
            if (between > 0f)
                yield return Wait.Seconds(between);
        }
        _halfPortraitAnim.OrNone()?.SetTrigger("Fire");
        yield return Wait.Seconds(hold);
        Sound(blastSound);
        ShowBlow();
        Strike(specials, null);
        Run.End();
        yield return Wait.Seconds(1);
    }

    protected static void Sound(string name)
    {
        if (name != "")
            SignalBus.OnPlayAudio?.Invoke(name);
    }
}
