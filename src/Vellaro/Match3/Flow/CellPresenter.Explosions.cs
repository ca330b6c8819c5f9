/*
 * Blows up cells together with everything their special pieces reach. ExplodeCells and its short
 * forms start a coroutine that marks the cells, lets IECheckSpecial spread the reaction and passes
 * the full set to OnlyExplodeCells, which filters it and starts the blast. PreExplodeCells stops
 * after the spreading and hands the set to its caller. Spreads in progress are tracked in
 * _checkSpecialRecalls, and a successful swipe delays the next wave through _afterSwipe.
 * GetTargetCell and the methods after it answer separate questions about matches and effects.
 */
using System.Collections;

namespace Vellaro.Match3.Presenters;

/// <summary>Explodes cells and everything they set off: marked, spread in waves with time for the effects, then blown up
/// together.</summary>
public partial class CellPresenter
{
    /// <summary>
    /// Holds the callback of each spread in progress; IsCheckingSpecial only looks at whether the
    /// list is empty.
    /// </summary>
    private readonly List<Action<List<CellView>>> _checkSpecialRecalls = [];
    private bool _afterSwipe;

    /// <summary>True while no chain reaction is being worked out.</summary>
    public bool IsCheckingSpecial => _checkSpecialRecalls.Count == 0;

    public void ExplodeCells(List<CellView>? cells, Action? onComplete, bool showExplodeAnim, Action<List<CellView>>? onGetAllExplodeCells)
    {
        // Without cells there is no signal, but the coroutine still calls onComplete, so a waiting
        // caller goes on.
        if (cells is { Count: > 0 })
            SignalBus.OnPreExplodeCells?.Invoke();
        Routines.Start(IEExplodeCells(cells, onComplete, showExplodeAnim, onGetAllExplodeCells), Object);
    }

    public void ExplodeCell(CellView cell, Action? onComplete, Action<List<CellView>>? onGetAllExplodeCells) =>
        ExplodeCells([cell], onComplete, true, onGetAllExplodeCells);

    public void StrikeCell(CellView cellView, Action? onComplete, Action<List<CellView>>? onGetAllExplodeCells)
    {
        // An empty cell completes at once, and onGetAllExplodeCells isn't called.
        if (cellView.MatchItem != null)
            ExplodeCell(cellView, onComplete, onGetAllExplodeCells);
        else
            onComplete?.Invoke();
    }

    /// <summary>
    /// If either cell is missing, neither explodes and only onComplete is called.
    /// </summary>
    public void ExplodeMergeCells(Action? onComplete, CellView? cell0, CellView? cell1, Action<List<CellView>>? onGetAllExplodeCells) =>
        ExplodeCells(cell0 != null && cell1 != null ? [cell0, cell1] : null, onComplete, true, onGetAllExplodeCells);

    /// <summary>Explodes without a chain reaction. In the butterfly mode, butterflies fly off first.</summary>
    public void OnlyExplodeCells(List<CellView> cells, Action? onComplete, bool showExplodeAnim, Action<List<CellView>>? onGetAllExplodeCells)
    {
        // FindAll makes a new list, so the caller's list stays as it was. The cells reported next
        // are those that really explode, not all that were reached.
        cells = cells.FindAll(c => c.MatchItem?.CanExplode() == true);
        onGetAllExplodeCells?.Invoke(cells);
        if (SignalBus.OnModeButterflyEffect != null)
            ExplodeItemUtil.SendButterflies(cells, () => RealExplodeAllCells(cells, onComplete, showExplodeAnim));
        else
            RealExplodeAllCells(cells, onComplete, showExplodeAnim);
    }

    public void RealExplodeAllCells(List<CellView> cells, Action? onComplete, bool showExplodeAnim) =>
        ExplodeItemUtil.RealExplodeAllCells(cells, onComplete, showExplodeAnim);

    public void PreExplodeCells(Action<List<CellView>?>? onComplete, params CellView[] cells) => PreExplodeCells([.. cells], onComplete);

    /// <summary>Works out what would explode and marks it; the caller blows it up. Passes null when nothing can explode.</summary>
    public void PreExplodeCells(List<CellView>? cells, Action<List<CellView>?>? onComplete)
    {
        var reached = new List<CellView>();
        // Mark fills reached with the cells and returns the pieces from which the first wave
        // starts.
        var items = ExplodeItemUtil.Mark(cells?.FindAll(c => c.MatchItem?.CanPreExplode() == true) ?? [], true, reached);
        // The null arrives before this method returns, while a real result comes later from the
        // coroutine. Callers must cope with both.
        if (items.Count == 0)
            onComplete?.Invoke(null);
        else
            Routines.Start(IEPreExplodeCells(), Object);

        IEnumerator IEPreExplodeCells()
        {
            yield return Interval();
            yield return IECheckSpecial(items, reached, all => onComplete?.Invoke(all));
        }
    }

    /// <summary>Spreads wave by wave until a wave has no special piece.</summary>
    public IEnumerator IECheckSpecial(List<ItemView> items, List<CellView> explodeCells, Action<List<CellView>> onComplete)
    {
        if (!_checkSpecialRecalls.Contains(onComplete))
            _checkSpecialRecalls.Add(onComplete);
        while (true)
        {
            // Only the first wave after a swipe gets the extra delay. The flag is cleared at once,
            // so later waves start with 0.
            var delay = _afterSwipe ? _battleConfig.CheckCommonDelay : 0f;
            _afterSwipe = false;
            var wave = new ChainWave(_battleConfig, _levelPresenter, false);
            var seconds = wave.Run(items, delay);
            if (seconds > 0f)
                yield return Wait.Seconds(seconds);
            // Checked after the wait, so that the effects of the last wave get their time too.
            if (wave.Specials.Count == 0)
                break;
            // The special pieces of this wave supply the pieces of the next. Since explodeCells
            // goes by ref, Spread can put another list in its place, so callers should use the
            // list passed to onComplete and not the one they handed in.
            items = ExplodeItemUtil.Spread(wave.Specials, ref explodeCells, item => !item.IsSkillSelected);
        }
        // Removed before the call, so that onComplete no longer finds its own spread in progress
        // when it reads IsCheckingSpecial.
        _checkSpecialRecalls.Remove(onComplete);
        onComplete(explodeCells);
    }

    /// <summary>The matched cell where the new special piece goes: where the player moved, if possible.</summary>
    public CellView GetTargetCell(List<CellView> cells)
    {
        // A cuttlefish goes before the moved cells. Even a single one makes a draw from the shared
        // generator, so skipping it would shift the draws that follow.
        var cuttlefish = cells.FindAll(c => c.MatchItem?.ItemType == ItemType.Cuttlefish);
        if (cuttlefish.Count > 0)
            return cuttlefish[RandomTool.Range(0, cuttlefish.Count)];
        var isFirst = _movedCell0 != null && cells.Contains(_movedCell0);
        // The order is moved cell 0, moved cell 1, a piece marked as target, then the first cell.
        // The list must not be empty, or cells[0] throws.
        var candidate = isFirst ? _movedCell0!
            : _movedCell1 != null && cells.Contains(_movedCell1) ? _movedCell1
            : cells.Find(c => c.MatchItem?.WillBeTarget == true) ?? cells[0];
        if (CanHold(candidate))
            return candidate;
        // If the candidate can't hold the new piece, any matched cell that can is taken. Failing
        // that, it is moved cell 1 if cell 0 was the candidate, otherwise cell 0, and cells[0] if
        // that is null.
        return cells.Find(CanHold) ?? (isFirst ? _movedCell1 : _movedCell0) ?? cells[0];

        // Empty cells and chests can't hold it, and a covered piece can only if its cover allows
        // it.
        static bool CanHold(CellView cell) => cell.MatchItem is { ItemType: not ItemType.Treasure } item && item.CanExplode()
            && (!item.Cover.Alive() || item.Cover.CanBecomeTargetCell);
    }

    /// <summary>Removes cells whose pieces can't be moved by blasts; empty cells stay.</summary>
    public void RemoveCannotExplodeCell(List<CellView> cells) => cells.RemoveAll(c => c.MatchItem is { } item
        && (item.ItemType is ItemType.Bat or ItemType.Compass || item.ColorType == ColorType.None && item.ItemType != ItemType.Puffer));

    public float ShowExplodeBatLightning(CellView specialCell, List<CellView> calCells)
    {
        // The slot also switches the effect on for the script: without a handler, neither runs and
        // there is nothing to wait for.
        if (SignalBus.OnExplodeBatLightning is not { } slot)
            return 0f;
        var seconds = _levelPresenter.FXPresenter.OrNone()?.LuaPresenter is { } script
            ? script.CallFunc<CellView, List<CellView>, float>("ShowExplodeBatLightning", specialCell, calCells)
            : slot(specialCell, calCells);
        // A negative length counts as no wait: -1 becomes 0.
        return Math.Max(0f, seconds);
    }

    private IEnumerator IEExplodeCells(
        List<CellView>? cells, Action? onComplete, bool showExplodeAnim, Action<List<CellView>>? onGetAllExplodeCells)
    {
        if (cells is not { Count: > 0 })
        {
            onComplete?.Invoke();
            yield break;
        }
        var reached = new List<CellView>();
        var items = ExplodeItemUtil.Mark(cells, showExplodeAnim, reached);
        yield return Interval();
        // The blast starts only when the spread is complete, and onComplete is passed on to it
        // rather than called here.
        yield return IECheckSpecial(items, reached, all => OnlyExplodeCells(all, onComplete, showExplodeAnim, onGetAllExplodeCells));
    }

    /// <summary>
    /// Without an interval this yields null, which still hands over control once before the spread
    /// starts.
    /// </summary>
    private Wait? Interval() => _battleConfig.CheckSpecialInterval > 0f ? Wait.Seconds(_battleConfig.CheckSpecialInterval) : null;

    /// <summary>
    /// Stays set until the next wave of any spread uses it up.
    /// </summary>
    private void OnSwipeSuccess(bool needCost) => _afterSwipe = true;
}
