namespace Vellaro.Match3.Datas;

// Messages between the two sides of a battle.

/// <summary>One operation; <see cref="Content"/> is the JSON of the record named beside its kind.</summary>
public class CustomNetData
{
    public string? Sender;
    public CustomDataType DataType;
    public string? Content;
}

public enum CustomDataType
{
    None,
    Click,        // CellClickData
    Move,         // MoveData
    Perks,        // PerksData
    CancelPerks,  // PerksData
    Card,
    CancelCard,
    Timeup,
    Expression,   // ExpressionData
    TimeLeft,     // FloatData
}

public class MoveData
{
    public int FromX, FromY, ToX, ToY;
}

public class CellClickData
{
    public int X, Y;
}

public class PerksData
{
    public int PerksId, PerksIndex;
}

public class ExpressionData
{
    public int ExpressionId;
}

public class FloatData
{
    public float Val;
}

public class IntData
{
    public int Val;
}

/// <summary>The special element of the board, as the start record describes it.</summary>
public class UnusualData
{
    public int id, ratio, max, min;
    public UnusualType UnusualType;
}

/// <summary>One rule element of the battle's mode.</summary>
public class ModeData
{
    public int id, ratio, max, min;
    public ModeType ModeType;
}

public class CustomSeqDateTime
{
    public int CustomSeq;
    public DateTime SendDt, RecDt;
}

public class RoundDateTime
{
    public int Round, Turn;
    public DateTime SendDt, RecDt;
}
