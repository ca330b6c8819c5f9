namespace Vellaro.Match3.Views;

/// <summary>A perk that sends special pieces to the board.</summary>
public abstract class CreatingPerksView(string name) : ActingPerksView(name, "VS_perks_createSpecial.wav")
{
    [Field] protected SceneObject? _backFXPrefab;
    [Field] protected float _markFlyDuration = 0.5f;
    [Field] protected Ease _markFlyEase = Ease.OutQuad;
    [Field] protected float _markHideDelay;
    [Field] protected float _backShowupDelay;

    protected override string OpeningSound => "VS_perks_createSpecial";

    protected static bool IsBare(ItemView? item) => item != null && !item.IsExplodeCover();

    /// <summary>A mark flies from the button to the cell, whose piece is replaced by the new one in the same colour.</summary>
    protected void Deliver(CellView cell, ItemType type, bool isOneTurn, Action<ItemView> landed)
    {
        var colour = cell.MatchItem!.ColorType;
        Send(_markFXPrefab, GetPos(), cell, _markFlyDuration, _markFlyEase, mark =>
        {
            if (Replace(cell, type, colour, isOneTurn) is not { } made)
            {
                TakeBack();
                return;
            }
            After(_markHideDelay, () =>
            {
                Hide(mark);
                Burst(_explodeFXPrefab, cell);
            });
            landed(made);
        });
    }
}
