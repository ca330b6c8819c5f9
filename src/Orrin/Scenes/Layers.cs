namespace Orrin;

/// <summary>Named object layers, which pointer tests use to choose what they can hit.</summary>
public static class Layers
{
    private static readonly string[] Names = ["Default", "UI", "Cell"];

    /// <summary>-1 if there is no such layer.</summary>
    public static int Find(string name) => Array.IndexOf(Names, name);

    public static int Get(string name) => Find(name) is >= 0 and var layer ? layer : throw new FormatException($"no layer '{name}'");

    public static string NameOf(int layer) => layer >= 0 && layer < Names.Length ? Names[layer] : "";
}
