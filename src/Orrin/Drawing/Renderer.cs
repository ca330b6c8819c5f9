namespace Orrin;

/// <summary>Anything that draws itself in the world. Sorted by layer, then order, then age.</summary>
public abstract class Renderer : Component
{
    internal static readonly List<Renderer> Active = [];

    [Field] public Color Color = Color.White;
    [Field] public Material? Material;
    [Field] public Blend Blend;
    [Field] public string SortingLayer = SortingLayers.Default;
    [Field] public int SortingOrder;
    [Field] public MaskInteraction MaskInteraction;

    /// <summary>In the object's own units.</summary>
    protected internal abstract void Paint(Painter painter);

    internal override void Enter() => Active.Add(this);
    internal override void Leave() => Active.Remove(this);
}

public enum Blend
{
    Normal,

    /// <summary>Adds light; never darkens what is below.</summary>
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

    /// <summary>From back to front.</summary>
    public static readonly IReadOnlyList<string> All = [Default, Skill, UI];

    /// <summary>One number to sort by: layer, then order, then age.</summary>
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
