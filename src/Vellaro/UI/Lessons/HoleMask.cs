using System.Collections;

namespace Vellaro.Match3.Views;

/// Darkens the screen but for a window over one thing, and lets only that be touched.
public abstract class HoleMask(string shader) : Graphic, IPointerFilter
{
    private const float UsualFade = 0.5f;

    /// Nothing can be touched, not even through the window.
    [Field] public bool SwallowTouchEvents;

    protected new UIRect Rect => base.Rect!;

    /// Its own, also before the mask has shown.
    protected Material Hole => Material ??= new Material(shader);

    /// What touches reach through the mask.
    protected abstract UIRect? Reachable { get; }

    public void AlphaFade(float startAlpha, float endAlpha) => AlphaFade(startAlpha, endAlpha, UsualFade);

    public void AlphaFade(float startAlpha, float endAlpha, float duration)
    {
        Tween.Kill(this);
        Color = Color.WithAlpha(startAlpha);
        Tween.Value(startAlpha, endAlpha, duration, alpha => Color = Color.WithAlpha(alpha)).SetTarget(this);
    }

    public bool Catches(PointerEvent e) => SwallowTouchEvents || !Reachable.Alive() || !Reachable.Contains(e.World);

    protected override void Paint(Painter painter) => painter.Box(Rect.Min, Rect.Max);

    /// One step later the target has its place.
    protected void Refresh(Action place)
    {
        Layout.RebuildNow(Rect);
        Routines.Start(IERefresh(place), Object);
    }

    /// The middle of a rectangle in the mask's own units.
    protected Vector2 MiddleOf(UIRect target)
    {
        var middle = Rect.ToLocalPoint(target.Center);
        return new Vector2(middle.X, middle.Y);
    }

    private static IEnumerator IERefresh(Action place)
    {
        yield return null;
        place();
    }
}
