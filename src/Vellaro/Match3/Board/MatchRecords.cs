namespace Vellaro.Match3;

/// <summary>Two cells of one colour that a swap could turn into a line.</summary>
public class Match2
{
    public CellView? Cell0;
    public CellView? Cell1;
}

/// <summary>A possible swap: the piece in `MovedCell` goes to `NativeCell`, and the combo cells match. Reused by the next search.</summary>
public class Combo
{
    public CellView? MovedCell;
    public CellView? NativeCell;
    public List<CellView>? ComboCells;
    public ComboType ComboType;

    /// <summary>The swap's value when choosing between several.</summary>
    public int Score;

    public Combo() => ResetObject();

    public void ResetObject()
    {
        (MovedCell, NativeCell, ComboCells) = (null, null, null);
        (ComboType, Score) = (ComboType.None, 0);
    }
}

/// <summary>A possible swap by positions, for scripts.</summary>
public class TestCombo
{
    public Vector2 From;
    public Vector2 To;
    public ComboType ComboType;
    public int Score;
}

/// <summary>A match on the board: its cells, shape and colour, and where the special piece that it creates goes.</summary>
public class MatchCombo
{
    public List<CellView> ComboCells = [];
    public MatchType MatchType;
    public ColorType ColorType;
    public CellView? TargetCell;
}

/// <summary>Matches that share cells.</summary>
public class IntersectedCombos
{
    public List<MatchCombo> Matches = [];
}

public class DragonSkillCell
{
    public CellView? CenterCell;
    public SkillOrientation SkillOrientation;
}

public class SpecialCell
{
    public CellView? Cell;
    public ItemType ItemType;
    public ColorType ColorType;
}

public class MovedItem
{
    public int X;
    public int Y;
    public ItemView? Item;
}

/// <summary>For scripts to fill.</summary>
public class MatchDatas;
public class GameDatas;
public class CardData;

public class CardEntity
{
    public string? id;
}
