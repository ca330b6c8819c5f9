namespace Vellaro.Bench;

/// Finds texts that are hard to read: those without enough room, and those that are too small in a window of the usual size.
internal static class ShownTexts
{
    private const int UsualWidth = 540;
    private const float LeastPixels = 12f;
    private const int StepsToGrow = 100;

    public static SortedSet<string> Cut { get; } = [];
    public static SortedSet<string> Small { get; } = [];

    public static void Check(SceneObject screen, string name, string where)
    {
        // New objects may still be growing.
        if (Array.Exists([.. screen.GetComponentsInChildren<Label>()], IsSmall))
            GameLoop.Steps(StepsToGrow);
        foreach (var label in screen.GetComponentsInChildren<Label>())
        {
            if (string.IsNullOrWhiteSpace(label.Text))
                continue;
            if (label.IsCut)
                Cut.Add($"{name}: {PathOf(label.Transform, screen.Transform)} is cut in {where}: {label.Text}");
            else if (TextRoom.CutBy(label) is { } around)
                Cut.Add($"{name}: {PathOf(label.Transform, screen.Transform)} runs out of '{around.Name}' in {where}: {label.Text}");
            if (IsSmall(label))
                Small.Add($"{name}: {PathOf(label.Transform, screen.Transform)} has {PixelsOf(label):0.0} px in {where}: {label.Text}");
        }
    }

    private static bool IsSmall(Label label) => Screen.Width == UsualWidth && !string.IsNullOrWhiteSpace(label.Text) && PixelsOf(label) is > 0f and < LeastPixels;

    private static float PixelsOf(Label label) => MathF.Round(label.ShownFontSize * label.Transform.Scale.Y * Screen.Height / (View.HalfHeight * 2f), 1);

    private static string PathOf(Transform at, Transform root) => at.Parent == root || at.Parent == null ? at.Object.Name : PathOf(at.Parent, root) + "/" + at.Object.Name;
}
