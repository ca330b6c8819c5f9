namespace Orrin;

/// Anything that draws itself in the world. Sorted by layer, then order, then age.
public abstract class Renderer : Component
{
    internal static readonly List<Renderer> Active = [];

    [Field] public Color Color = Color.White;
    [Field] public Material? Material;
    [Field] public Blend Blend;
    [Field] public string SortingLayer = SortingLayers.Default;
    [Field] public int SortingOrder;
    [Field] public MaskInteraction MaskInteraction;

    /// In the object's own units.
    protected internal abstract void Paint(Painter painter);

    internal override void Enter() => Active.Add(this);
    internal override void Leave() => Active.Remove(this);
}

public enum Blend
{
    Normal,

    /// Adds light; never darkens what is below.
    Additive,
}

public enum MaskInteraction
{
    None,
    VisibleInside,
    VisibleOutside,
}

public static class SortingLayers
{
    public const string Default = "Default";
    public const string Skill = "Skill";
    public const string UI = "UI";

    /// From back to front.
    public static readonly IReadOnlyList<string> All = [Default, Skill, UI];

    /// One number to sort by: layer, then order, then age.
    internal static long Key(string layer, int order, int id)
    {
        var index = ReferenceEquals(layer, Default) ? 0 : ReferenceEquals(layer, UI) ? 2 : IndexOf(layer);
        return (long)index << 56 | (long)(Math.Clamp(order, -(1 << 22), (1 << 22) - 1) + (1 << 22)) << 32 | (uint)id;
    }

    private static int IndexOf(string layer)
    {
        for (var i = 0; i < All.Count; i++)
            if (All[i] == layer)
                return i;
        return 0;
    }
}
