using System.Numerics;

namespace Orrin;

/// Whatever draws itself in the world. Sorted by layer, then order, then the order in which renderers were enabled.
public abstract class Renderer : Component
{
    [Field] public Color Color = Color.White;
    [Field] public Material? Material;
    [Field] public string SortingLayer = SortingLayers.Default;
    [Field] public int SortingOrder;
}

public static class SortingLayers
{
    public const string Default = "Default";
    public const string Skill = "Skill";
    public const string UI = "UI";

    /// From the back to the front.
    public static readonly IReadOnlyList<string> All = [Default, Skill, UI];
}

public enum SpriteDrawMode
{
    Simple,
    Sliced,
    Tiled,
}

public enum MaskInteraction
{
    None,
    VisibleInside,
    VisibleOutside,
}

public sealed class SpriteRenderer : Renderer
{
    [Field] public Sprite? Sprite;
    [Field] public SpriteDrawMode DrawMode;
    [Field] public bool FlipX;
    [Field] public bool FlipY;
    [Field] public MaskInteraction MaskInteraction;
    [Field] private Vector2 _size;

    /// In world units, before the object's scale. Set, it survives a change of sprite.
    public Vector2 Size
    {
        get => _size != Vector2.Zero ? _size : Sprite?.Size ?? Vector2.Zero;
        set => _size = value;
    }
}

/// A shader with its settings by name, shared by all renderers that hold it. `Copy` gives one of one's own.
public sealed class Material(string shader)
{
    private readonly Dictionary<string, float> _floats = [];
    private readonly Dictionary<string, Vector4> _vectors = [];

    /// The name of a shader file in the content.
    public string Shader { get; } = shader;
    public Texture? MainTexture { get; set; }
    public Vector2 TextureOffset { get; set; }

    /// Counts up with every change.
    public int Version { get; private set; }

    public float GetFloat(string name) => _floats.GetValueOrDefault(name);
    public Vector4 GetVector(string name) => _vectors.GetValueOrDefault(name);

    public void SetFloat(string name, float value)
    {
        _floats[name] = value;
        Version++;
    }

    public void SetVector(string name, Vector4 value)
    {
        _vectors[name] = value;
        Version++;
    }

    public Material Copy()
    {
        var copy = new Material(Shader) { MainTexture = MainTexture, TextureOffset = TextureOffset };
        foreach (var (name, value) in _floats)
            copy._floats[name] = value;
        foreach (var (name, value) in _vectors)
            copy._vectors[name] = value;
        return copy;
    }
}
