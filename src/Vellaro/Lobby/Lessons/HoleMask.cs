using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Darkens the screen except for a window over one target, and lets only that target be touched.</summary>
public abstract class HoleMask(string shader) : Graphic, IPointerFilter
{
    private const float UsualFade = 0.5f;

    /// <summary>Blocks all touches, even through the window.</summary>
    [Field] public bool SwallowTouchEvents;

    protected new UIRect Rect => base.Rect!;

    /// <summary>The mask's own material, available even before it is first shown.</summary>
    protected Material Hole => Material ??= new Material(shader);

    /// <summary>What touches can reach through the mask.</summary>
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

    /// <summary>Waits one step, until the target is in its final place.</summary>
    protected void Refresh(Action place)
    {
        Layout.RebuildNow(Rect);
        Routines.Start(IERefresh(place), Object);
    }

    /// <summary>The centre of a rectangle, in the mask's own units.</summary>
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
