namespace Vellaro.Bench;

/// Finds texts that are hard to read: without enough room, or too small in a window of the usual size.
internal static class ShownTexts
{
    private const int UsualWidth = 540;
    private const float LeastPixels = 12f;

    public static SortedSet<string> Cut { get; } = [];
    public static SortedSet<string> Small { get; } = [];

    public static void Check(SceneObject screen, string name, string where)
    {
        foreach (var label in screen.GetComponentsInChildren<Label>())
        {
            if (string.IsNullOrWhiteSpace(label.Text))
                continue;
            if (label.IsCut)
                Cut.Add($"{name}: {PathOf(label.Transform, screen.Transform)} is cut in {where}: {label.Text}");
            if (Screen.Width == UsualWidth && PixelsOf(label) is > 0f and < LeastPixels and var pixels)
                Small.Add($"{name}: {PathOf(label.Transform, screen.Transform)} has {pixels:0.0} px in {where}: {label.Text}");
        }
    }

    private static float PixelsOf(Label label) => MathF.Round(label.ShownFontSize * label.Transform.Scale.Y * Screen.Height / (View.HalfHeight * 2f), 1);

    private static string PathOf(Transform at, Transform root) => at.Parent == root || at.Parent == null ? at.Object.Name : PathOf(at.Parent, root) + "/" + at.Object.Name;
}
