namespace Vellaro.Match3.Views;

/// <summary>A blot of paint with its drip.</summary>
public class FoxMarkView : Component
{
    [Field] private SpriteRenderer? _markSr;
    [Field] private SpriteRenderer? _dripSr;

    private ClipPlayer? _sa;

    public void PlayAnim(string name) => (_sa ??= GetComponent<ClipPlayer>()).OrNone()?.Play(name);

    public void SetOrder(int order)
    {
        if (_markSr.Alive())
            _markSr.SortingOrder = order;
        if (_dripSr.Alive())
            _dripSr.SortingOrder = order - 1;
    }
}
