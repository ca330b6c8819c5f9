namespace Orrin;

/// Named object layers, which pointer tests use to choose what they can hit. Numbers follow the order of first use.
public static class Layers
{
    private static readonly List<string> Names = ["Default", "UI", "Cell"];

    /// -1 if there is no such layer.
    public static int Find(string name) => Names.IndexOf(name);

    /// Creates the layer if there is none of this name.
    public static int Get(string name)
    {
        var at = Names.IndexOf(name);
        if (at >= 0)
            return at;
        Names.Add(name);
        return Names.Count - 1;
    }

    public static string NameOf(int layer) => layer >= 0 && layer < Names.Count ? Names[layer] : "";
}
