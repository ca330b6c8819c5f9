using Orrin.Lua;
using SkiaSharp;
using ZEPHEngine.Lua;

namespace Vellaro.Preview;

/// <summary>Lets templates, scenes and skills run in a hidden window and takes a picture at each chosen moment.</summary>
internal static class Stills
{
    private const int Small = 260;

    public static byte[] Draw(AssetEntry[] entries, Options options)
    {
        var isWhole = options.IsBattle || Array.Exists(entries, e => e.Kind == AssetKind.Scene || Assets.Load<SceneObject>(e.Address)?.Rect != null);
        var (width, height) = isWhole ? options.Size : (Small, Small);
        using var window = GameWindow.Open("Preview", width, height, hidden: true) ?? throw new InvalidOperationException("no window");
        if (options.IsBattle)
            return Arrange([.. BattleFilm.Take(options, window)], options);
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        camera.Background = Color.Parse("#3a2670");
        camera.Size = isWhole ? View.UsualHalfHeight : options.Units / 2f;
        if (options.Backdrop != "")
        {
            var backdrop = new SceneObject("Backdrop").AddComponent<SpriteRenderer>();
            (backdrop.Sprite, backdrop.SortingOrder) = (Assets.Load<Sprite>(options.Backdrop), -1000);
        }
        LuaEnvManager.CreateInstance();
        var pictures = new List<SKBitmap>();
        foreach (var entry in entries)
        {
            var shown = Show(entry, options);
            pictures.AddRange(Film(options, window, () => { }));
            shown();
        }
        return Arrange(pictures, options);
    }

    /// <summary>Takes a picture at each of the moments; `act` runs after each step.</summary>
    public static IEnumerable<SKBitmap> Film(Options options, GameWindow window, Action act)
    {
        var file = Path.GetTempFileName();
        var steps = 0;
        foreach (var moment in options.Moments)
        {
            for (; steps < Math.Max(1, Time.ToSteps(moment)); steps++)
            {
                GameLoop.Step();
                act();
            }
            window.Save(file);
            yield return SKBitmap.Decode(file);
        }
        File.Delete(file);
    }

    /// <summary>Places the moments side by side, with as many films in a row as fit.</summary>
    private static byte[] Arrange(List<SKBitmap> pictures, Options options)
    {
        var (width, height) = ((int)(pictures[0].Width * options.Zoom), (int)(pictures[0].Height * options.Zoom));
        var columns = Math.Min(pictures.Count, Math.Max(options.Moments.Length, 1500 / width / options.Moments.Length * options.Moments.Length));
        var rows = (pictures.Count + columns - 1) / columns;
        using var surface = SKSurface.Create(new SKImageInfo(columns * (width + 4), rows * (height + 4)));
        for (var i = 0; i < pictures.Count; i++)
            surface.Canvas.DrawBitmap(pictures[i], SKRect.Create(i % columns * (width + 4), i / columns * (height + 4), width, height),
                new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        using var image = surface.Snapshot();
        return image.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }

    public static void RunLua(Options options, object it, object? self)
    {
        if (options.Lua != "" && LuaEnvManager.GetInstance()?.Env is { } lua)
            using (var run = (LuaFunction)lua.DoString($"return function(it, self) {options.Lua} end", "--lua")[0]!)
                run.Call(it, self);
    }

    private static Action Show(AssetEntry entry, Options options)
    {
        if (entry.Kind == AssetKind.Scene)
        {
            var scene = Assets.LoadSceneAsync(entry.Address, additive: true);
            scene.WaitForCompletion();
            return () => Scenes.Unload(scene.Result!);
        }
        var template = Assets.Load<SceneObject>(entry.Address)!;
        var root = new SceneObject("Shown", ui: template.Rect != null && template.GetComponent<Canvas>() == null);
        if (root.Rect != null)
            root.AddComponent<Canvas>();
        var copy = Templates.Instantiate(template, root.Transform);
        copy.SetActive(true);
        RunLua(options, copy, copy.GetComponent<LuaBinderBehaviour>()?.Table);
        if (options.Play != "")
        {
            foreach (var animator in copy.GetComponentsInChildren<Animator>())
                animator.Play(options.Play);
            foreach (var player in copy.GetComponentsInChildren<ClipPlayer>())
                player.Play(options.Play);
            foreach (var figure in copy.GetComponentsInChildren<Figure>())
                figure.SetAnimation(0, options.Play, false);
        }
        return () => EngineObject.DestroyNow(root);
    }
}
