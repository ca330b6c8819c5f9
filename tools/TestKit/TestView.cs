namespace Vellaro.TestKit;

/// <summary>A window size, a canvas and a pointer for interface tests. Removes its objects when it is disposed.</summary>
internal sealed class TestView : IDisposable
{
    private readonly Scene _before = Scenes.Active;
    private readonly Scene _scene = Scenes.Create("view");

    public TestView(int width = 540, int height = 960)
    {
        Scenes.SetActive(_scene);
        Screen.SetSize(width, height);
        Canvas = new SceneObject("canvas", ui: true).AddComponent<Canvas>();
        Up();
        // A tap of the last test is no first half of a double click.
        GameLoop.Steps(Time.StepsPerSecond / 2);
    }

    public Canvas Canvas { get; }

    public UIRect Add(string name, Vector2 at = default, Vector2? size = null, Transform? parent = null)
    {
        var rect = new SceneObject(name, parent ?? Canvas.Transform, ui: true).Rect!;
        (rect.AnchoredPosition, rect.SizeDelta) = (at, size ?? new Vector2(200f, 100f));
        return rect;
    }

    /// <summary>Positions are in canvas units, measured from the middle.</summary>
    public static void Down(float x, float y) => Feed(x, y, true);

    public static void Up(float x = -9999f, float y = 0f)
    {
        if (x > -9999f)
            Feed(x, y, false);
        else
        {
            Pointer.Feed(Pointer.Position, false);
            GameLoop.Step();
        }
    }

    public static void Tap(float x, float y)
    {
        Down(x, y);
        Up(x, y);
    }

    private static void Feed(float x, float y, bool isDown)
    {
        Pointer.Feed(View.WorldToScreen(new Vector3(x, y, 0f) / 100f), isDown);
        GameLoop.Step();
    }

    public void Dispose()
    {
        Scenes.SetActive(_before);
        Scenes.Unload(_scene);
        Screen.SetSize(540, 960);
    }
}
