namespace Vellaro.Match3;

/// <summary>A piece can stand in for another one for a turn. It remembers the piece it replaced, which returns afterwards.</summary>
public partial class ItemView
{
    public bool IsOneTurn;
    public ItemType PreItemType;
    public ColorType PreColorType;
    public CoverType PreCoverType;
    public Direction PreDirection;
    public int PreScore = 1;

    public void SetOneTurn(ItemView oriItem) => SetOneTurn(oriItem, oriItem.ColorType, oriItem.ItemType);

    public void SetOneTurn(ItemView oriItem, ColorType color, ItemType iType)
    {
        IsOneTurn = true;
        (PreItemType, PreColorType) = (iType, color);
        if (oriItem.Cover.Alive())
            PreCoverType = oriItem.Cover.CoverType;
        (PreDirection, PreScore) = (oriItem.Direction, oriItem.Score);
    }

    protected void ForgetOneTurn()
    {
        IsOneTurn = false;
        (PreItemType, PreColorType, PreCoverType, PreDirection, PreScore) = (default, default, default, default, 1);
    }
}
