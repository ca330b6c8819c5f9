namespace Vellaro.Bench;

/// <summary>How much content there is, and how long opening it, loading the board's templates and copying one of them takes.</summary>
internal static class ContentBench
{
    public static int Run(string[] args)
    {
        var clock = Time.Provider;
        var start = clock.GetTimestamp();
        Assets.Open(ContentFolder.Find());
        Print("open-ms", clock.GetElapsedTime(start).TotalMilliseconds, "ms");
        Print("content-mb", Assets.Catalog.Bundles.Sum(b => b.Size) / 1e6, "MB");
        start = clock.GetTimestamp();
        var loads = Assets.LoadAllAsync<SceneObject>("BT_Items", "BT_FX", "BT_Cells");
        loads.WaitForCompletion();
        Print("load-board-ms", clock.GetElapsedTime(start).TotalMilliseconds, "ms");
        var parent = new SceneObject("Board").Transform;
        foreach (var address in new[] { "BattleItems2/Item1.prefab", "BattleFX2/FX_Explode_1.prefab" })
        {
            var template = Assets.Load<SceneObject>(address)!;
            Copy(template, parent, 500);
            start = clock.GetTimestamp();
            Copy(template, parent, 2000);
            Print($"copy-{template.Name}-us", clock.GetElapsedTime(start).TotalMicroseconds / 2000, "us");
        }
        return 0;
    }

    private static void Copy(SceneObject template, Transform parent, int count)
    {
        for (; count > 0; count--)
            Templates.Instantiate(template, parent);
    }

    private static void Print(string name, double value, string unit) =>
        Console.WriteLine(FormattableString.Invariant($"{name}: {value:0.00} {unit}"));
}
