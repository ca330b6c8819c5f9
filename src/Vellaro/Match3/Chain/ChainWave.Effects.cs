/*
 * Picks the signal, sound or effect for a piece or cover that goes off, by its type, and hands it
 * the cell and usually the cells it hits. The two `Announce` overloads do the choosing, one for
 * pieces and one for covers; types without a case pass silently. Waiting times end up in the
 * shared `_delay`, mostly through `WaitAtLeast`, so effects that overlap cost the longest time,
 * not the sum. Signals without a subscriber are skipped.
 */
namespace Vellaro.Match3.Utilities;

/// <summary>Tells the effects what is about to be hit. Some of them return how long the wave has to wait.</summary>
internal sealed partial class ChainWave
{
    private void Announce(ItemView item, CellView cell, List<CellView> area, List<CellView>[] drawn)
    {
        switch (item.ItemType)
        {
            case ItemType.Lightning:
                SignalBus.OnExplodeLightning?.Invoke(cell, area);
                break;
            case ItemType.DoubleLightning:
                // Two strikes from the same cell, so the signal goes out twice: once with `area`,
                // once with the second drawn list.
                SignalBus.OnExplodeLightning?.Invoke(cell, area);
                SignalBus.OnExplodeLightning?.Invoke(cell, drawn[1]);
                break;
            case ItemType.HRocketLightning or ItemType.VRocketLightning or ItemType.BombLightning or ItemType.LightningCross:
                SignalBus.OnExplodeLightning?.Invoke(cell, drawn[0]);
                break;
            case ItemType.Monster:
                SignalBus.OnMonster?.Invoke(cell, area);
                break;
            case ItemType.Arrow:
                SignalBus.OnExplodeArrow?.Invoke(cell, area);
                break;
            case ItemType.Skull:
                SignalBus.OnPreExplodeSkull?.Invoke(cell, area);
                break;
            // Must stand before the general Mushroom case. In a plain wave the signal is still
            // sent, but its returned time is dropped and no script is asked.
            case ItemType.Mushroom when isPlain:
                SignalBus.OnExplodeMushroom?.Invoke(cell, area);
                break;
            case ItemType.Mushroom:
                WaitFor(SignalBus.OnExplodeMushroom, "ShowMushroom", cell, area);
                break;
            case ItemType.MusicalNote:
                WaitFor(SignalBus.OnExplodeMusicalNote, "ShowExplodeMusicalNote", cell, area);
                break;
            case ItemType.Diamond:
                // Subscribers get the pieces instead of the cells, in the same order. Without a
                // subscriber the time is 0, which leaves the wait as it was.
                var seconds = SignalBus.OnExplodeDiamond?.Invoke(cell, area.ConvertAll(c => c.MatchItem!)) ?? 0f;
                if (!isPlain)
                    WaitAtLeast(seconds);
                break;
            case ItemType.Puffer:
                Tell(SignalBus.OnExplodePuffer, cell, config.CheckPufferExplodeDelay);
                break;
            case ItemType.Shield:
                WaitAtLeast(SignalBus.OnExplodeShield?.Invoke(cell, area) ?? 0f);
                break;
            case ItemType.WhitePiece:
                level.FXPresenter.OrNone()?.ShowGhost(cell, area);
                break;
            case >= ItemType.BatNormal and <= ItemType.BatMusicalNote:
                // Assigns the returned time outright, where the other cases can only lengthen the
                // wait.
                _delay = level.CellPresenter.ShowExplodeBatLightning(cell, area);
                break;
        }
    }

    private void Announce(CoverType cover, CellView cell, List<CellView> area)
    {
        switch (cover)
        {
            case CoverType.Rainbow:
                SignalBus.OnExplodeRainbow?.Invoke(cell, area);
                break;
            case CoverType.CatPaw:
                SignalBus.OnPlayAudio?.Invoke("Skill_breeder4");
                SignalBus.OnPreExplodeCatPaw?.Invoke(cell, area);
                break;
            case CoverType.Dust:
                // The flag is shared beyond this wave: once it is false, `ChainLook.Spread` no
                // longer follows Dust covers on pieces.
                Match3Util.IsExplodeDustPolluteCells = false;
                level.FXPresenter.OrNone()?.ShowDust(cell, area);
                break;
            case CoverType.DogBone:
                SignalBus.OnPlayAudio?.Invoke("Skill_breeder5");
                WaitAtLeast(SignalBus.OnExplodeMushroom?.Invoke(cell, area) ?? 0f);
                break;
            case CoverType.Sonic:
                SignalBus.OnPreExplodeSonic?.Invoke(cell, area);
                break;
        }
    }

    /// <summary>
    /// The time that the subscriber returns is ignored; the caller's `seconds` count instead, and
    /// only if someone is subscribed.
    /// </summary>
    private void Tell(Func<CellView, float>? slot, CellView cell, float seconds)
    {
        if (slot == null)
            return;
        slot(cell);
        WaitAtLeast(seconds);
    }

    /// <summary>A script on the effects' object shows the effect instead of the subscriber, and returns how long it takes.</summary>
    private void WaitFor(Func<CellView, List<CellView>, float>? slot, string function, CellView cell, List<CellView> cells)
    {
        // The subscriber is also the condition for the script: with an empty slot neither runs and
        // no wait is added.
        if (slot == null)
            return;
        WaitAtLeast(level.FXPresenter.OrNone()?.LuaPresenter is { } script
            ? script.CallFunc<CellView, List<CellView>, float>(function, cell, cells)
            : slot(cell, cells));
    }

    /// <summary>
    /// Only ever lengthens the wait: with `_delay` at 0.5, a call with 0.3 changes nothing and one
    /// with 0.8 makes it 0.8.
    /// </summary>
    private void WaitAtLeast(float seconds) => _delay = Math.Max(_delay, seconds);
}
