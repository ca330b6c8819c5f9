namespace Vellaro.Match3;

/// <summary>The base of pieces that do more than match.</summary>
public class SpecialItemView : ItemView
{
    public CellView? MergeCell;

    public override void Init(CellView? cell, ItemType itemType, ColorType colorType, Direction direction) =>
        base.Init(cell, itemType, colorType, Direction.None);

    /// <summary>An animated toy is part of the piece's own sprite and follows its order.</summary>
    public override void SetOrder(int order)
    {
        base.SetOrder(order);
        OrderParts(order, (Part<Renderer>(SpriteImage.OrNone()?.Transform, "model"), 0));
    }

    public override bool Explode(Action? onComplete, bool showItemExplodeAnim)
    {
        if (ItemState is not (ItemState.Normal or ItemState.PreExplode))
            return false;
        if (IsExplodeCover())
        {
            if (transform.Alive())
                Tween.Kill(transform);
            return !CoverTakes(onComplete);
        }
        MergeCell = null;
        if (ItemType != ItemType.NormalColor)
            _levelPresenter?.BattleStoredData?.AddSpecialExplode(ItemType);
        TakeOffBoard();
        Animator.OrNone()?.SetTrigger("Explode");
        Leave(onComplete);
        return true;
    }
}
