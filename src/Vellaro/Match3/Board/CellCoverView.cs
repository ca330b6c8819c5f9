/*
 * Ties a cover to a cell from Init until Explode. While tied, cover and cell refer to each other,
 * and the cover's sprites are sorted relative to the cell's tile. Explode here only undoes the tie
 * and resets the values; it does not call onComplete, which is left to overrides.
 */
namespace Vellaro.Match3;

/// <summary>A cover on a cell, below its piece. Each kind of cover adds its own visuals and effect.</summary>
public class CellCoverView : MonoBase
{
    [Field] public CoverType CoverType;
    [Field] public SpriteRenderer? SpriteImage;

    public CellView? Cell;
    public int Multiple = 1;
    public int Score;
    public bool IsExplodeAvailable = true;

    public virtual void Init(CellView cell)
    {
        // The cell must be set before SetCoverOrder, which reads the tile's order from it.
        Cell = cell;
        cell.Cover = this;
        IsExplodeAvailable = true;
        SetCoverOrder();
    }

    public virtual bool CanCoverExplode() => CoverType != CoverType.None && IsExplodeAvailable;

    /// <summary>Removes the cover from its cell. Overrides call `onComplete` when their own effect has ended.</summary>
    public virtual void Explode(MatchType matchType, Action? onComplete, bool showItemExplodeAnim)
    {
        (Multiple, Score) = (1, 0);
        // If another cover has taken the cell meanwhile, that one must stay.
        if (Cell?.Cover == this)
            Cell.Cover = null;
        Cell = null;
        IsExplodeAvailable = true;
    }

    public virtual void PreShowEffect() { }
    public virtual void SetCoverOrder() => SetOrder(1);
    public virtual void SetDustCoverOrder(int addOrder) => SetOrder(addOrder);

    public void SetOpacity(float opacity)
    {
        foreach (var sprite in Sprites())
            sprite.Color = sprite.Color.WithAlpha(opacity);
    }

    public void FadeIn(float duration)
    {
        // Each sprite fades from its present opacity up to 1, so a full fade needs SetOpacity(0)
        // first.
        foreach (var sprite in Sprites())
            Tween.To(() => sprite.Color.A, a => sprite.Color = sprite.Color.WithAlpha(a), 1f, duration).SetTarget(sprite).BindTo(sprite);
    }

    public bool IsCoverDustPollute() => Cell != null && Match3Util.IsExistDustPolluteCell(Cell);

    private void SetOrder(int above)
    {
        // With a tile at order 10, the default of 1 gives 11; without a cell the base is 0.
        foreach (var sprite in Sprites())
            sprite.SortingOrder = (Cell?.GetOrder() ?? 0) + above;
    }

    private List<SpriteRenderer> Sprites() => Object.GetComponentsInChildren<SpriteRenderer>(true);
}
