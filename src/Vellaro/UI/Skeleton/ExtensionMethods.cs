/// <summary>Shortcuts for scripts. An animation that cannot be played is logged, and the caller continues.</summary>
public static class ExtensionMethods
{
    public static void SetAnimation(this Figure? graphic, int trackIdx, string name, bool loop) => Careful(graphic, f =>
    {
        f.ClearTrack(trackIdx);
        f.SetAnimation(trackIdx, name, loop);
    });

    public static void SetAnimation(this Figure? graphic, int trackIdx, Clip animation, bool loop) =>
        Careful(graphic, f => f.SetAnimation(trackIdx, animation.Name, loop));

    public static void AddAnimation(this Figure? graphic, int trackIdx, string name, bool loop, float delay = 0f) =>
        Careful(graphic, f => f.AddAnimation(trackIdx, name, loop, delay));

    public static void AddAnimation(this Figure? graphic, int trackIdx, Clip animation, bool loop, float delay = 0f) =>
        Careful(graphic, f => f.AddAnimation(trackIdx, animation.Name, loop, delay));

    public static bool IsAnimationPlaying(this Figure? graphic, string name) => graphic.Alive() && graphic.Current() == name;

    public static void ResetTransformation(this Transform transform)
    {
        transform.Position = Vector3.Zero;
        transform.LocalEuler = Vector3.Zero;
        transform.LocalScale = Vector3.One;
    }

    public static void ResetRectTransformation(this UIRect rect)
    {
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new Vector2(0.5f);
        rect.AnchoredPosition = Vector2.Zero;
        rect.LocalEuler = Vector3.Zero;
        rect.LocalScale = Vector3.One;
    }

    public static Vector3 GetV3(this Vector3 v) => v;
    public static bool IsDestroyed(this SceneObject? o) => o is { Exists: false };

    private static void Careful(Figure? graphic, Action<Figure> act)
    {
        if (!graphic.Alive())
            return;
        try
        {
            act(graphic);
        }
        catch (Exception e)
        {
            Vellaro.Tools.VLDebug.LogWarning(e.ToString());
        }
    }
}
