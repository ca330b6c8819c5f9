namespace Vellaro.Match3.Utilities;

internal sealed partial class BoardNumbers
{
    /// <summary>A straight line of three or more pieces of one colour. `Step` leads from each position to the next.</summary>
    public struct Run
    {
        public int Start;
        public int Step;
        public int Length;

        /// <summary>The first position of the single-coloured area that contains the line. Lines in the same area belong
        /// together.</summary>
        public int Area;

        public readonly bool IsColumn => Step == 1;
        public readonly int End => Start + Step * (Length - 1);
    }

    private readonly Run[] _runs;
    private readonly int[] _areas;
    private readonly int[] _open;

    /// <summary>All lines, ordered by where they start. A settled board has none, which is found out quickly.</summary>
    public ReadOnlySpan<Run> FindRuns()
    {
        var count = 0;
        for (var x = 0; x < Width; x++)
            for (int place = Place(x, 0), end = place + Height; place < end; place++)
            {
                var colour = _cells[place];
                if ((colour & ~Piece) == 0)
                    continue;
                if (colour == _cells[place + 1] && colour == _cells[place + 2] && colour != _cells[place - 1])
                    _runs[count++] = Measure(place, 1);
                if (colour == _cells[place + _column] && colour == _cells[place + 2 * _column] && colour != _cells[place - _column])
                    _runs[count++] = Measure(place, _column);
            }
        var runs = _runs.AsSpan(0, count);
        if (count > 1)
            SetAreas(runs);
        return runs;
    }

    public bool Cross(in Run row, in Run column)
    {
        var (x, y) = (ColumnOf(column.Start), RowOf(row.Start));
        return x >= ColumnOf(row.Start) && x <= ColumnOf(row.End) && y >= RowOf(column.Start) && y <= RowOf(column.End);
    }

    private Run Measure(int start, int step)
    {
        var length = 3;
        while (_cells[start + step * length] == _cells[start])
            length++;
        return new Run { Start = start, Step = step, Length = length };
    }

    private void SetAreas(Span<Run> runs)
    {
        Array.Clear(_areas);
        foreach (ref var run in runs)
        {
            if (_areas[run.Start] == 0)
                Flood(run.Start);
            run.Area = _areas[run.Start];
        }
    }

    /// <summary>Labels an area of one colour with the first place in it.</summary>
    private void Flood(int start)
    {
        var (count, first, colour) = (1, start, _cells[start]);
        (_open[0], _areas[start]) = (start, -1);
        for (var i = 0; i < count; i++)
        {
            var place = _open[i];
            first = Math.Min(first, place);
            Visit(place - 1);
            Visit(place + 1);
            Visit(place - _column);
            Visit(place + _column);
        }
        for (var i = 0; i < count; i++)
            _areas[_open[i]] = first;

        void Visit(int place)
        {
            if (_cells[place] != colour || _areas[place] != 0)
                return;
            _areas[place] = -1;
            _open[count++] = place;
        }
    }
}
