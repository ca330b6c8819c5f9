namespace Vellaro.Tools;

/// <summary>Grows and rises with its parent on unusually tall screens, where the strip above it would otherwise stay empty.</summary>
public class UITallGroup : Component
{
    private const float UsualHeight = 1920f, TallHeight = 2520f;

    [Field] private float _growth = 0.2f;
    [Field] private float _rise = 110f;

    private Vector2 _place;
    private float _height = UsualHeight;

    protected override void OnCreated() => _place = Rect!.AnchoredPosition;

    /// <summary>The window can be resized at any time.</summary>
    protected override void OnUpdate()
    {
        if (Rect is not { Parent: UIRect parent } rect || parent.Height == _height)
            return;
        _height = parent.Height;
        var share = Math.Clamp((_height - UsualHeight) / (TallHeight - UsualHeight), 0f, 1f);
        rect.AnchoredPosition = _place + new Vector2(0f, _rise * share);
        rect.LocalScale = new Vector3(1f + _growth * share);
    }
}
