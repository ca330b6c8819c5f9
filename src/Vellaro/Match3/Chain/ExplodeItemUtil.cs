/*
 * Blows up chosen cells in three stages: mark, spread, explode. `IEExplodeCells` marks the first
 * pieces and waits, then `IECheckSpecial` runs a `ChainWave` at a time and lets `Spread` mark what
 * it reached. Once a wave has no special piece, `OnlyExplodeCells` sends off the butterflies and
 * `RealExplodeAllCells` explodes the rest and counts the callbacks. The stages share the
 * `ItemState` of the pieces, which shows what is already marked, and the `finally` blocks undo the
 * marks if a routine ends early.
 */
using System.Collections;

namespace Vellaro.Match3.Tools;

/// <summary>Blows up cells and everything they set off, for skills and perks. The board isn't refilled automatically afterwards.</summary>
public static class ExplodeItemUtil
{
    public static void ExplodeCell(CellView cell, Action? onComplete, bool showExplodeAnim, SceneObject? owner = null) =>
        ExplodeCells([cell], onComplete, showExplodeAnim, owner);

    public static void ExplodeCells(List<CellView> cells, Action? onComplete, bool showExplodeAnim, SceneObject? owner = null) =>
        Routines.Start(IEExplodeCells(cells, onComplete, showExplodeAnim, null), owner);

    public static IEnumerator IEExplodeCells(List<CellView>? cells, Action? onComplete, bool showExplodeAnim, SceneObject? owner)
    {
        // Null and empty lists complete at once, so a caller waiting for the callback isn't left
        // hanging.
        if (cells is not { Count: > 0 })
        {
            onComplete?.Invoke();
            yield break;
        }
        var config = Match3Controller.Instance?.BattleConfig ?? BattleDatas.Default;
        var reached = new List<CellView>();
        var items = Mark(cells, showExplodeAnim, reached);
        // Stays true if the routine is disposed during the wait, and then the `finally` block
        // removes the marks. After the wait `IECheckSpecial` answers for them, as it gets the same
        // list.
        var isMarked = true;
        try
        {
            // An interval of zero or less still yields once.
            yield return config.CheckSpecialInterval > 0f ? Wait.Seconds(config.CheckSpecialInterval) : null;
            isMarked = false;
        }
        finally
        {
            if (isMarked)
                Unmark(reached);
        }
        yield return Routines.Start(IECheckSpecial(items, reached, all => OnlyExplodeCells(all, onComplete, showExplodeAnim), null), owner);
    }

    /// <summary>Runs wave after wave until one has no special piece, then passes all the cells reached to `onComplete`.</summary>
    public static IEnumerator IECheckSpecial(List<ItemView> items, List<CellView> explodeCells, Action<List<CellView>> onComplete, SceneObject? owner)
    {
        if (Match3Controller.Instance is not { } battle)
            yield break;
        var isMarked = true;
        try
        {
            while (true)
            {
                // Kinds, delay and specials belong to one wave, so each round needs a new object.
                // The last argument selects the plain form, in which rare kinds add no area and no
                // cell is spared.
                var wave = new ChainWave(battle.BattleConfig, battle.LevelPresenter, true);
                // `Run` fills `Specials` before the wait begins, and the last wave is waited for
                // too. If special pieces reach nothing new, one more wave runs with no items,
                // lasts just the common delay and ends the loop.
                yield return Wait.Seconds(wave.Run(items, battle.BattleConfig.CheckCommonDelay));
                if (wave.Specials.Count == 0)
                    break;
                items = Spread(wave.Specials, ref explodeCells, _ => true);
                Log.Info("ExplodeCells:" + string.Concat(explodeCells));
                Log.Info("RelatedItems:" + string.Concat(items.Select(i => i.Cell)));
            }
            isMarked = false;
        }
        finally
        {
            // `Spread` replaces the list in `explodeCells`, so this covers the marks of all waves
            // so far and not only the first ones.
            if (isMarked)
                Unmark(explodeCells);
        }
        onComplete(explodeCells);
    }

    /// <summary>Butterflies fly off one by one before the rest explodes.</summary>
    public static void OnlyExplodeCells(List<CellView> cells, Action? onComplete, bool showExplodeAnim)
    {
        if (Match3Controller.Instance == null)
            return;
        // Cells whose piece is gone or can't explode drop out here. `SendButterflies` depends on
        // this, since it takes a piece in each cell for granted.
        cells = cells.FindAll(c => c.MatchItem?.CanExplode() == true);
        SendButterflies(cells, () => RealExplodeAllCells(cells, onComplete, showExplodeAnim));
    }

    /// <summary>Calls `onComplete` once, when the last of the cells has finished.</summary>
    public static void RealExplodeAllCells(List<CellView> cells, Action? onComplete, bool showExplodeAnim)
    {
        // With no cells no callback would ever bring the count to zero, so completion is reported
        // directly.
        if (Match3Controller.Instance is not { } battle || cells.Count == 0)
        {
            onComplete?.Invoke();
            return;
        }
        // The full count is set before the first explosion, because a callback may come back
        // during the loop. With three cells, only the third callback takes it from 1 to 0. `Once`
        // keeps a cell that reports twice from being counted twice.
        var open = cells.Count;
        foreach (var cell in cells.ToArray())
            Explode(cell, battle, showExplodeAnim, Once(() =>
            {
                if (--open == 0)
                    onComplete?.Invoke();
            }));
    }

    /// <summary>Marks the pieces that may explode, and lists their cells.</summary>
    internal static List<ItemView> Mark(IEnumerable<CellView> cells, bool showExplodeAnim, List<CellView> reached)
    {
        var items = new List<ItemView>();
        foreach (var cell in cells.Where(c => c.MatchItem?.CanExplode() == true).ToArray())
        {
            // Pieces that are already exploding are left out, and so is a cell that the caller
            // listed twice.
            if (cell.MatchItem is not { IsExploding: false } item || reached.Contains(cell))
                continue;
            // A piece that something else has already marked isn't announced again, but it still
            // joins the list.
            if (item.ItemState == ItemState.Normal)
                item.PreExplode(showExplodeAnim);
            items.Add(item);
            reached.Add(cell);
        }
        return items;
    }

    /// <summary>The chain was cut off with its owner, so marked pieces return to play.</summary>
    private static void Unmark(List<CellView> cells)
    {
        foreach (var cell in cells)
        {
            // Pieces that have gone beyond the marked state keep it. The lock is cleared for each
            // listed cell, even an empty one.
            if (cell.MatchItem is { ItemState: ItemState.PreExplode } item)
                item.ItemState = ItemState.Normal;
            cell.LockCount = 0;
        }
    }

    /// <summary>Adds what the special pieces reach to the list; the pieces marked here form the next wave.</summary>
    internal static List<ItemView> Spread(List<ItemView> specials, ref List<CellView> reached, Func<ItemView, bool> showsAnim)
    {
        var next = new List<ItemView>();
        // Works on a copy, so the list that the caller passed in stays as it was and only the
        // `ref` variable moves on.
        var all = new List<CellView>(reached);
        foreach (var cell in specials.SelectMany(s => s.RelatedCells ?? []).ToArray())
        {
            if (!all.Contains(cell))
                all.Add(cell);
            // Taking only pieces in the normal state keeps the chain finite. If bomb A reaches
            // bomb B, B is marked and forms the next wave; B then reaches A, which is already
            // marked and is skipped. The cell itself has been listed above in either case.
            if (cell.MatchItem is not { ItemState: ItemState.Normal } item || !item.CanExplode())
                continue;
            item.PreExplode(showsAnim(item));
            next.Add(item);
        }
        reached = all;
        return next;
    }

    /// <summary>Butterflies under a cover stay.</summary>
    internal static void SendButterflies(List<CellView> cells, Action onGone)
    {
        var butterflies = cells.Where(c => !c.IsCovered(CoverType.Bullseye)).Select(c => c.MatchItem!)
            .Where(i => i.ItemType == ItemType.Butterfly && !i.IsExplodeCover()).Distinct().ToList();
        // With nothing to send off, or nobody to show it, the explosion follows within the same
        // call.
        if (butterflies.Count == 0 || SignalBus.OnExplodeButterfly == null)
        {
            onGone();
            return;
        }
        var battle = Match3Controller.Instance!;
        for (var i = 0; i < butterflies.Count; i++)
        {
            // Only the last butterfly carries `onGone`. With an interval of 0.1 and three
            // butterflies they start at 0, 0.1 and 0.2, and the rest explodes when the third
            // reports back, whether or not the others have.
            var (butterfly, isLast) = (butterflies[i], i == butterflies.Count - 1);
            var done = Once(isLast ? onGone : () => { });
            TansyTools.Instance.DOLateExec(battle.BattleConfig.ButterflyExplodeInterval * i, battle.LevelPresenter.Object, () =>
            {
                // The listener is looked up again because it may have gone during the delay.
                // `done` is then called directly, or the chain would stop here.
                if (SignalBus.OnExplodeButterfly is { } fly)
                    fly(butterfly, done);
                else
                    done();
            });
        }
    }

    private static void Explode(CellView cell, Match3Controller battle, bool showExplodeAnim, Action done)
    {
        if (cell.MatchItem is not { } item)
        {
            cell.LockCount = 0;
            TansyTools.Instance.DOLateExec(battle.BattleConfig.ItemExplodeDelay, done);
            return;
        }
        battle.LevelPresenter.FXPresenter.OrNone()?.HidePreExplode(item);
        // This cover explodes the piece itself after its own delay, so the piece must not be
        // exploded here as well, and `done` goes to the cover.
        if (cell.IsCovered(CoverType.Bullseye))
        {
            cell.Explode(MatchType.None, done, showExplodeAnim);
            return;
        }
        cell.Explode(MatchType.None, null, showExplodeAnim);
        // Read before the piece explodes, as that may change its cover. A covered piece may return
        // false and still call `Finish` later, so false counts as a refusal only without such a
        // cover.
        var isTaken = item.IsExplodeCover();
        void Finish()
        {
            cell.LockCount = 0;
            done();
        }
        // A piece that refuses to explode never calls back, and stays as it was.
        if (!item.Explode(Finish, showExplodeAnim) && !isTaken)
        {
            if (item.ItemState == ItemState.PreExplode)
                item.ItemState = ItemState.Normal;
            // A refusal must be counted too, or `RealExplodeAllCells` would never reach zero.
            Finish();
        }
    }

    private static Action Once(Action action)
    {
        var isDone = false;
        return () =>
        {
            if (isDone)
                return;
            isDone = true;
            action();
        };
    }
}
