namespace Vellaro.Match3;

/// Two cells of one colour that a swap could turn into a line.
public class Match2
{
    public CellView? Cell0;
    public CellView? Cell1;
}

/// A possible swap: the piece in `MovedCell` goes to `NativeCell`, and the combo cells match. Reused by the next search.
public class Combo
{
    public CellView? MovedCell;
    public CellView? NativeCell;
    public List<CellView>? ComboCells;
    public ComboType ComboType;

    /// The swap's value when choosing between several.
    public int Score;

    public Combo() => ResetObject();

    public void ResetObject()
    {
        (MovedCell, NativeCell, ComboCells) = (null, null, null);
        (ComboType, Score) = (ComboType.None, 0);
    }
}

/// A possible swap by positions, for scripts.
public class TestCombo
{
    public Vector2 From;
    public Vector2 To;
    public ComboType ComboType;
    public int Score;
}

/// A match on the board: its cells, shape and colour, and where the special piece that it creates goes.
public class MatchCombo
{
    public List<CellView> ComboCells = [];
    public MatchType MatchType;
    public ColorType ColorType;
    public CellView? TargetCell;
}

/// Matches that share cells.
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

/// For scripts to fill.
public class MatchDatas;
public class GameDatas;
public class CardData;

public class CardEntity
{
    public string? id;
}
