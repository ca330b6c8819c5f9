namespace Orrin;

/// <summary>Tweens for looks. Each is bound to the lifetime of its object, and `Tween.Kill` finds it by the thing it changes.</summary>
public static class Fades
{
    public static Tween FadeTo(this Graphic g, float alpha, double seconds) =>
        Tween.To(() => g.Color.A, a => g.Color = g.Color.WithAlpha(a), alpha, seconds).SetTarget(g).BindTo(g);

    public static Tween FadeTo(this Renderer r, float alpha, double seconds) =>
        Tween.To(() => r.Color.A, a => r.Color = r.Color.WithAlpha(a), alpha, seconds).SetTarget(r).BindTo(r);

    public static Tween FadeTo(this CanvasGroup g, float alpha, double seconds) =>
        Tween.To(() => g.Alpha, a => g.Alpha = a, alpha, seconds).SetTarget(g).BindTo(g);

    public static Tween ColorTo(this Graphic g, Color to, double seconds) =>
        Change(() => g.Color, c => g.Color = c, to, seconds).SetTarget(g).BindTo(g);

    public static Tween ColorTo(this Renderer r, Color to, double seconds) =>
        Change(() => r.Color, c => r.Color = c, to, seconds).SetTarget(r).BindTo(r);

    private static Tween Change(Func<Color> get, Action<Color> set, Color to, double seconds)
    {
        Color? from = null;
        return Tween.Run(seconds, f => set(f >= 1f ? to : Color.Lerp(from ??= get(), to, f)));
    }
}
