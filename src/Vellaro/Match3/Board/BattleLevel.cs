namespace Vellaro.Match3;

/// <summary>A level as stored in its text. Lists have one element per cell, column by column: index = X * Height + Y.</summary>
public class BattleLevel
{
    public string Name = "";
    public string Version = "";
    public int Width;
    public int Height;
    public int ColorCount;
    public Step Step0 = new();
}

public class Step
{
    public string StepName = "";
    public TileLayer TileLayer = new();
    public MatchLayer MatchLayer = new();
    public CoverLayer CoverLayer = new();
    public StartArea StartArea = new();
    public DefaultLocker DefaultLocker = new();
}

public class TileLayer
{
    public List<TileElement> TileElements = [];
}

public class TileElement
{
    /// <summary>A `CellType`; 0 is a hole.</summary>
    public int TileBlock;

    /// <summary>The `Direction` in which pieces leave the cell.</summary>
    public int Direction;
}

public class MatchLayer
{
    public List<MatchElement> MatchElements = [];
}

public class MatchElement
{
    public int MatchBlock;

    /// <summary>1 means a colour drawn at the start.</summary>
    public int ColorBlock;
}

public class CoverLayer
{
    public List<int> CoverElements = [];
}

public class StartArea
{
    /// <summary>The cells where new pieces enter, as ascending indexes.</summary>
    public List<int> StartPoints = [];
}

public class DefaultLocker
{
    /// <summary>The match layer's colours are used unchanged.</summary>
    public bool IsAllLocked;
    public List<int> LockItems = [];
}
