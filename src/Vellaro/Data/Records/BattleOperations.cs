namespace Vellaro.Match3.Datas;

// Messages between the two sides of a battle.

/// One operation; <see cref="Content"/> is the JSON of the record named beside its kind.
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

/// The special element of the board, as the start record describes it.
public class UnusualData
{
    public int id, ratio, max, min;
    public UnusualType UnusualType;
}

/// One rule element of the battle's mode.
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
