namespace Vellaro.Bench;

/// <summary>Finds what players can't read or press: texts without enough room, texts that are too small in a window of the usual size, and
/// texts and buttons off the screen.</summary>
internal static class ShownTexts
{
    private const int UsualWidth = 540;
    private const float LeastPixels = 12f;
    private const int StepsToGrow = 100;

    /// <summary>In interface units.</summary>
    private const float LargestButton = 800f;

    public static SortedSet<string> Cut { get; } = [];
    public static SortedSet<string> Small { get; } = [];
    public static SortedSet<string> Outside { get; } = [];

    public static void Check(SceneObject screen, string name, string where)
    {
        // New objects may still be growing.
        if (Array.Exists([.. screen.GetComponentsInChildren<Label>()], IsSmall))
            GameLoop.Steps(StepsToGrow);
        foreach (var label in screen.GetComponentsInChildren<Label>())
        {
            if (string.IsNullOrWhiteSpace(label.Text))
                continue;
            var path = $"{name}: {PathOf(label.Transform, screen.Transform)}";
            if (label.IsCut)
                Cut.Add($"{path} is cut in {where}: {label.Text}");
            else if (TextRoom.CutBy(label) is { } around)
                Cut.Add($"{path} runs out of '{around.Name}' in {where}: {label.Text}");
            if (Array.Exists(TextRoom.LinesOf(label), line => ScreenEdge.Cuts(label.Transform, line)))
                Outside.Add($"{path} is off the screen in {where}: {label.Text}");
            if (IsSmall(label))
                Small.Add($"{path} has {PixelsOf(label):0.0} px in {where}: {label.Text}");
        }
        // Large areas, such as the one around a window, can be pressed anywhere else.
        foreach (var button in screen.GetComponentsInChildren<Button>())
            if (button.CanPress && button.Rect is { } rect && MathF.Min(rect.Width, rect.Height) < LargestButton
                && ScreenEdge.Cuts(rect, new RectF(rect.Min.X, rect.Min.Y, rect.Width, rect.Height)))
                Outside.Add($"{name}: {PathOf(rect, screen.Transform)} is off the screen in {where}");
    }

    private static bool IsSmall(Label label) => Screen.Width == UsualWidth && !string.IsNullOrWhiteSpace(label.Text) && PixelsOf(label) is > 0f and < LeastPixels;

    private static float PixelsOf(Label label) => MathF.Round(label.ShownFontSize * label.Transform.Scale.Y * Screen.Height / (View.HalfHeight * 2f), 1);

    private static string PathOf(Transform at, Transform root) => at.Parent == root || at.Parent == null ? at.Object.Name : PathOf(at.Parent, root) + "/" + at.Object.Name;
}
