/*
 * Works out what rare pieces and the covers on pieces add to the current wave. Each case gathers
 * the cells that the piece reaches, stores them in the piece through `Add` or `Join`, and raises a
 * signal for the effect. `_delay`, `_fairyBeans` and `Specials` are shared with the rest of the
 * class, and `Run` turns the first two into a waiting time and a signal after its loop.
 */
namespace Vellaro.Match3.Utilities;

/// Effects that only matches set off: bats, sea animals, shields, and the covers on pieces.
internal sealed partial class ChainWave
{
    private void AddRare(ItemView item, CellView cell)
    {
        switch (item.ItemType)
        {
            case ItemType.Cuttlefish:
                // Reaches no cells. The old area is emptied so that `Spread` finds nothing in it,
                // but the entry in `Specials` still makes the wave count as one that met a special
                // piece.
                item.RelatedCells?.Clear();
                Specials.Add(item);
                Tell(SignalBus.OnExplodeCuttlefish, cell, config.CheckCuttlefishDyeDelay);
                break;
            case ItemType.Puffer:
                // The square skips `Spare`, so it keeps cells that the level presenter would have
                // taken out.
                Add(item, WaveKinds.None, Match3Util.GetPufferSquare(cell));
                Tell(SignalBus.OnExplodePuffer, cell, config.CheckPufferExplodeDelay);
                break;
            case ItemType.WhitePiece:
                Add(item, WaveKinds.Skull, Spare(Match3Util.GetColumnCells(cell).Union(Match3Util.GetRowCells(cell))));
                break;
            case ItemType.FairyBean:
                // Only counted here. `Run` reports the number once at the end, and only from two
                // up: one bean raises no signal, three raise one with 3.
                _fairyBeans++;
                break;
            case ItemType.Shield:
                var shielded = Spare(Match3Util.GetShieldCells(cell));
                Join(item, WaveKinds.Shield, shielded);
                WaitAtLeast(SignalBus.OnExplodeShield?.Invoke(cell, shielded) ?? 0f);
                break;
            // Relies on the order of the enum: a bat type whose value lies outside this range
            // would be passed over.
            case >= ItemType.BatNormal and <= ItemType.BatMusicalNote:
                _delay = level.CellPresenter.ShowExplodeBatLightning(cell, Add(item, WaveKinds.Bat, Spare(BatArea(item, cell))));
                break;
        }
    }

    /// A bat does what its partner would have done, from the partner's position.
    private IEnumerable<CellView> BatArea(ItemView bat, CellView cell)
    {
        // `Merges.Join` sets `TriggerItem` to the piece that was moved onto, which may be the bat
        // itself. Without a trigger, or with one that has no cell, the bat acts from its own cell.
        var partner = bat.TriggerItem?.Cell ?? cell;
        return bat.ItemType switch
        {
            ItemType.BatNormal => Match3Util.GetAllSameColorCells(level.GridPresenter, bat),
            ItemType.BatBomb => Match3Util.GetBombSquare(partner),
            ItemType.BatHRocket => Match3Util.GetRowCells(partner),
            ItemType.BatVRocket => Match3Util.GetColumnCells(partner),
            ItemType.BatLightning => Match3Util.GetLightning(),
            ItemType.BatArrow => Match3Util.GetArrowCells(partner),
            ItemType.BatBean => Match3Util.GetBatBeanCells(level.GridPresenter, bat),
            _ => Match3Util.GetMusicalNoteExplodeCells(partner),
        };
    }

    private void AddPieceCover(ItemView item, CellView cell)
    {
        switch (item.Cover?.CoverType)
        {
            // The flag lets one dust cover act for all: the first reads the polluted cells and
            // clears the flag, and a second one in the same wave adds nothing.
            case CoverType.Dust when Match3Util.IsExplodeDustPolluteCells:
                Join(item, WaveKinds.Dust, Spare(Match3Util.GetDustPolluteCells()));
                Match3Util.IsExplodeDustPolluteCells = false;
                break;
            case CoverType.DogBone:
                SignalBus.OnPlayAudio?.Invoke("Skill_breeder5");
                var same = Spare(Match3Util.GetMushroomSameColor(cell));
                Join(item, WaveKinds.Mushroom, same);
                WaitAtLeast(SignalBus.OnExplodeMushroom?.Invoke(cell, same) ?? 0f);
                break;
            case CoverType.Sonic:
                var ring = Spare(Match3Util.GetSonicCells(cell));
                Join(item, WaveKinds.Sonic, ring);
                SignalBus.OnPreExplodeSonic?.Invoke(cell, ring);
                break;
        }
    }

    /// Adds a piece that a rule of the battle sets off in this wave.
    private void AddByRule(ItemView item)
    {
        if (item.Cell is not { } cell)
            return;
        if (item.ItemType == ItemType.WhitePiece)
        {
            // The piece's own cell is appended after `Spare`, so it stays in the area even if
            // `Spare` took it out. `Distinct` keeps it from being listed twice.
            Add(item, WaveKinds.Skull, [.. Spare(Match3Util.GetColumnCells(cell).Union(Match3Util.GetRowCells(cell))).Append(cell).Distinct()]);
        }
        else if (item.ItemType == ItemType.Puffer)
        {
            Add(item, WaveKinds.None, [.. Match3Util.GetPufferSquare(cell), cell]);
            Tell(SignalBus.OnExplodePuffer, cell, config.CheckPufferExplodeDelay);
        }
    }

    private void Tell(Func<CellView, float>? slot, CellView cell, float seconds)
    {
        if (slot == null)
            return;
        // The slot's result is dropped, and the configured seconds count instead. Without a
        // listener there is no effect to wait for, so the wait isn't raised either.
        slot(cell);
        WaitAtLeast(seconds);
    }
}
