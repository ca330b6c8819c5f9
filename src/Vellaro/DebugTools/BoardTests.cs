namespace Vellaro.Test;

/// <summary>Once pressed, every new piece is of one kind.</summary>
public class TestDropItem : Component
{
    [Field] public ItemType IType = ItemType.NormalColor;
    [Field] public ColorType CType = ColorType.Color1;

    protected override void OnStarted() => Object.GetComponentInChildren<Button>(true)!.Clicked += () => SignalBus.OnPreItemCreate = Force;

    private void Force(CellView cell, ref ItemType itemType, ref ColorType colorType, ref Direction direction, int x, int y, bool isFirst) =>
        (itemType, colorType) = (IType, CType);
}

/// <summary>Logs the possible moves on the board.</summary>
public class TestSwaps : Component
{
    protected override void OnStarted() => Object.GetComponentInChildren<Button>(true)!.Clicked += () =>
    {
        Object.GetOrAddComponent<Canvas>();
        if (NetService.Instance.IsSelfTurn())
            DetectUtil.LogCombos(DetectUtil.DetectPossibleSwaps());
    };
}
