namespace Vellaro.Match3.Managers;

/// <summary>Rejects levels on which pieces couldn't fall.</summary>
internal static class LevelCheck
{
    public static BattleLevel? Read(string text, string name)
    {
        try
        {
            var level = Json.Read<BattleLevel>(text) ?? throw new FormatException("the text holds no level");
            Check(level);
            return level;
        }
        catch (Exception e)
        {
            VLDebug.LogError($"Level {name} is left out: {e.Message}");
            return null;
        }
    }

    public static void Check(BattleLevel level)
    {
        var (width, height, step) = (level.Width, level.Height, level.Step0);
        var tiles = step.TileLayer.TileElements;
        Require(width > 0 && height > 0, "it has no size");
        Require(tiles.Count == width * height, $"it has {tiles.Count} tiles in place of {width * height}");
        Require(step.MatchLayer.MatchElements.Count == tiles.Count, "its match layer has another size");
        Require(step.StartArea.StartPoints.Count > 0, "no piece can enter");
        var before = -1;
        foreach (var start in step.StartArea.StartPoints)
        {
            var cell = $"the entry point ({start / height},{start % height})";
            Require(start >= 0 && start < tiles.Count, $"{cell} lies outside the board");
            Require(tiles[start].TileBlock != 0, $"{cell} is a hole");
            Require(start > before, $"{cell} is out of order");
            before = start;
        }
        for (var at = 0; at < tiles.Count; at++)
        {
            var colour = step.MatchLayer.MatchElements[at].ColorBlock;
            Require(!step.DefaultLocker.IsAllLocked || tiles[at].TileBlock == 0 || Enum.IsDefined((ColorType)colour) && colour > 1,
                $"cell ({at / height},{at % height}) has no colour {colour} to begin with");
        }
        var entered = new HashSet<int>();
        for (var at = 0; at < tiles.Count; at++)
        {
            if (tiles[at].TileBlock == 0)
                continue;
            Require(Step(at) != null, $"cell ({at / height},{at % height}) drops no way");
            Require(Step(at) is not (>= 0 and var below) || tiles[below].TileBlock == 0 || entered.Add(below),
                $"two ways join below ({at / height},{at % height})");
            // No chain is longer than the number of cells.
            var (next, steps) = ((int?)at, 0);
            while (next is { } cell && tiles[cell].TileBlock != 0 && steps++ <= tiles.Count)
                next = Step(cell) is { } to && to >= 0 ? to : null;
            Require(steps <= tiles.Count, $"pieces at ({at / height},{at % height}) fall in a circle");
        }

        // The index that a piece drops to; -1 outside the board, null for directions that aren't straight.
        int? Step(int at)
        {
            var (x, y) = (at / height, at % height);
            (int X, int Y)? to = (Direction)tiles[at].Direction switch
            {
                Direction.Up => (x, y - 1),
                Direction.Down => (x, y + 1),
                Direction.Left => (x - 1, y),
                Direction.Right => (x + 1, y),
                _ => null,
            };
            return to is not { } p ? null : p.X < 0 || p.Y < 0 || p.X >= width || p.Y >= height ? -1 : p.X * height + p.Y;
        }
    }

    private static void Require(bool holds, string otherwise)
    {
        if (!holds)
            throw new FormatException(otherwise);
    }
}
