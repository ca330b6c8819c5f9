namespace Vellaro.Match3.Utilities;

/// The matches that stand on the board.
public static partial class DetectUtil
{
    private const int MatchLength = 3;

    private static readonly HashSet<CellView> _alreadyDetected = [];

    public static void ReleaseCheckMatch() => _alreadyDetected.Clear();

    /// None when the check failed, an empty list when nothing matches.
    public static List<MatchCombo>? CheckMatch()
    {
        try
        {
            InitFromGrid();
            return CheckMatchWithGrid();
        }
        catch (Exception e)
        {
            VLDebug.LogError(e);
            return null;
        }
    }

    /// Judges the copy as it stands.
    public static List<MatchCombo> CheckMatchWithGrid()
    {
        var combos = new List<MatchCombo>();
        _alreadyDetected.Clear();
        foreach (var cell in _grid.ExistingCells)
        {
            var colour = GetCellColor(cell);
            if (colour == ColorType.None || !_alreadyDetected.Add(cell))
                continue;
            var group = new List<CellView> { cell };
            for (var i = 0; i < group.Count; i++)
                group.AddRange(group[i].Neighbours.Where(n => GetCellColor(n) == colour && _alreadyDetected.Add(n)));
            if (group.Count >= MatchLength)
                AddMatches(combos, colour, [.. group.OrderBy(c => c.X).ThenBy(c => c.Y)]);
        }
        foreach (var combo in combos)
        {
            combo.ComboCells = combo.ComboCells.ConvertAll(OnBoard);
            combo.TargetCell = combo.TargetCell is { } target ? OnBoard(target) : null;
        }
        return combos;
    }

    /// Pieces of both sides' colours: each match decides which one its pieces take. The side that moves comes first, but a match
    /// of such pieces alone gives way to a larger one of the other side. What is in no match keeps both colours.
    public static List<MatchCombo> CheckBeanMatch(List<ItemView> beans, GridPresenter gridPresenter, bool isMyTurn, bool isLeader)
    {
        var (mover, other) = isMyTurn == isLeader ? (ColorType.Color1, ColorType.Color2) : (ColorType.Color2, ColorType.Color1);
        try
        {
            var movers = MatchAs(mover);
            var others = MatchAs(other);
            if (!movers.Exists(HasBean) && (movers.Count == 0 || others.Exists(HasBean)))
                return Settle(others, other);
            return others.Exists(HasBean) && others.Count > 0 ? Join(movers, others) : Settle(movers, mover);
        }
        finally
        {
            beans.ForEach(b => b.ColorType = ColorType.Color12);
        }

        List<MatchCombo> MatchAs(ColorType colour)
        {
            beans.ForEach(b => b.ColorType = colour);
            return CheckMatch() ?? throw new InvalidOperationException("The board could not be checked for matches.");
        }

        void Take(CellView cell, ColorType colour)
        {
            if (cell.MatchItem is not { ItemType: ItemType.Bean } bean)
                return;
            bean.ColorType = colour;
            beans.Remove(bean);
        }

        List<MatchCombo> Settle(List<MatchCombo> combos, ColorType colour)
        {
            combos.ForEach(combo => combo.ComboCells.ForEach(c => Take(c, colour)));
            return combos;
        }

        List<MatchCombo> Join(List<MatchCombo> movers, List<MatchCombo> others)
        {
            var plain = movers.FindAll(c => !HasBean(c));
            var open = others.FindAll(HasBean);
            var taken = new List<MatchCombo>();
            foreach (var match in movers.Where(HasBean))
            {
                var isAllBeans = match.ComboCells.TrueForAll(IsBean);
                MatchCombo? larger = null;
                foreach (var bean in match.ComboCells.Where(IsBean))
                {
                    var rivals = open.FindAll(o => o.ComboCells.Contains(bean));
                    open.RemoveAll(rivals.Contains);
                    larger = isAllBeans ? rivals.Find(o => o.ComboCells.Count != match.ComboCells.Count) : null;
                    if (larger != null)
                        break;
                }
                taken.AddRange(larger == null ? Settle([match], mover) : Settle([larger], other));
            }
            taken.AddRange(Settle(open, other));
            // A cell scores once.
            plain.RemoveAll(p => taken.Exists(t => p.ComboCells.TrueForAll(t.ComboCells.Contains)));
            return [.. plain, .. taken];
        }

        static bool IsBean(CellView cell) => cell.MatchItem?.ItemType == ItemType.Bean;
        static bool HasBean(MatchCombo combo) => combo.ComboCells.Exists(IsBean);
    }

    /// A straight run is a match of its own; all runs of one area that cross make one match together.
    private static void AddMatches(List<MatchCombo> combos, ColorType colour, List<CellView> group)
    {
        var rows = Runs(group, 1, 0);
        var columns = Runs(group, 0, 1);
        var crossing = new List<List<CellView>>();
        foreach (var row in rows)
            foreach (var column in columns.Where(c => c.Exists(row.Contains)))
                crossing.AddRange(new[] { row, column }.Where(run => !crossing.Contains(run)));

        combos.AddRange(rows.Except(crossing).Select(run => Single(run, MatchType.Line4V)));
        combos.AddRange(columns.Except(crossing).Select(run => Single(run, MatchType.Line4H)));
        if (crossing.Count == 0)
            return;
        var cells = crossing.SelectMany(run => run).Distinct().ToList();
        var longest = crossing.FindLast(IsLong);
        combos.Add(new MatchCombo
        {
            ComboCells = cells,
            ColorType = colour,
            MatchType = longest == null ? MatchType.TL : MatchType.Line5,
            TargetCell = cells.Find(c => c.MatchItem!.WillBeTarget) ?? longest?[0],
        });

        MatchCombo Single(List<CellView> run, MatchType four) => new()
        {
            ComboCells = run,
            ColorType = colour,
            MatchType = IsLong(run) ? MatchType.Line5 : run.Count == 4 ? four : MatchType.Line3,
        };
    }

    private static bool IsLong(List<CellView> run) => run.Count >= 5;

    private static List<List<CellView>> Runs(List<CellView> group, int dx, int dy)
    {
        var runs = new List<List<CellView>>();
        foreach (var first in group)
        {
            if (At(first, -1) != null)
                continue;
            var run = new List<CellView>();
            for (var cell = first; cell != null; cell = At(cell, 1))
                run.Add(cell);
            if (run.Count >= MatchLength)
                runs.Add(run);
        }
        return runs;

        CellView? At(CellView cell, int steps) =>
            _grid[cell.X + dx * steps, cell.Y + dy * steps] is { } next && group.Contains(next) ? next : null;
    }
}
