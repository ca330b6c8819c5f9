namespace Vellaro.Match3;

/// <summary>A piece to create at the top of a route.</summary>
public class PreCreateTempCell
{
    public CellView? StartCell { get; set; }

    /// <summary>Counts the pieces created on this route in this refill, from 1.</summary>
    public int Index { get; set; }

    /// <summary>The route's index among all routes.</summary>
    public int I { get; set; }

    /// <summary>How many more pieces the route needs after this one.</summary>
    public int Count { get; set; }
}

/// <summary>The refill's work list, reused each time.</summary>
public class PreCreateTempCells
{
    private int _index;

    public List<PreCreateTempCell> List { get; } = new(49);
    public int Count => _index;

    public PreCreateTempCell this[int i]
    {
        get => List[i];
        set => List[i] = value;
    }

    public void Add(CellView startCell, int index, int i, int count)
    {
        if (_index == List.Count)
            List.Add(new PreCreateTempCell());
        var cell = List[_index++];
        (cell.StartCell, cell.Index, cell.I, cell.Count) = (startCell, index, i, count);
    }

    public void Clear()
    {
        _index = 0;
        foreach (var cell in List)
            cell.StartCell = null;
    }
}

/// <summary>Where a piece lands when a refill is simulated, and the position of its colour in the queues.</summary>
public class DropIntV2
{
    public int X;
    public int Y;
    public int Index;

    public DropIntV2() { }
    public DropIntV2(int x, int y, int index) => (X, Y, Index) = (x, y, index);
}

public class DropIntV2s
{
    private int _index;

    public List<DropIntV2> List { get; } = new(49);
    public int Count => _index;

    public DropIntV2 this[int i]
    {
        get => List[i];
        set => List[i] = value;
    }

    public void Add(int x, int y, int index)
    {
        if (_index == List.Count)
            List.Add(new DropIntV2());
        var drop = List[_index++];
        (drop.X, drop.Y, drop.Index) = (x, y, index);
    }

    public void Clear() => _index = 0;
}

public class ColorCount
{
    public int Color;
    public int Count;
}

public class PosedColor
{
    public int Color;
    public int X;
    public int Y;
}
