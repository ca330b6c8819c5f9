namespace Vellaro.Match3;

/// <summary>Something on top of a piece that may take a blast meant for it.</summary>
public class CoverView : MonoBase
{
    [Field] public CoverType CoverType;
    [Field] public SpriteRenderer? SpriteImage;

    public ItemView? Item;
    public BattleDatas? _battleConfig;
    public Match3Controller? _match3Controller;

    /// <summary>Whether a special piece can form in place of the piece below.</summary>
    public virtual bool CanBecomeTargetCell => false;

    protected BattleDatas Config => _battleConfig ?? BattleDatas.Default;

    public virtual void Init(ItemView item)
    {
        _match3Controller = Match3Controller.Instance;
        _battleConfig = _match3Controller?.BattleConfig;
        Item = item;
        item.Cover = this;
        SetCoverOrder(item.GetOrder());
    }

    public void SetCoverOrder(int order)
    {
        if (SpriteImage.Alive())
            SpriteImage.SortingOrder = order + 1;
    }

    public virtual bool CanCoverExplode() => CoverType != CoverType.None;

    /// <summary>Removes attached parts and lights from the piece. Overrides remove a layer and call `onComplete`.</summary>
    public virtual void Explode(Action? onComplete)
    {
        Item?.RemoveExternal();
        Item?.RemoveFXLight();
    }
}
