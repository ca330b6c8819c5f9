using System.Numerics;

namespace Orrin;

/// <summary>A shader with named settings, shared by everything that uses it. `Copy` creates an independent one. Every shader knows
/// "_Sat": 1, the default, is full colour, 0 is grey.</summary>
public sealed class Material(string shader)
{
    public const string Standard = "Sprite";

    private readonly Dictionary<string, float> _floats = [];
    private readonly Dictionary<string, Vector4> _vectors = [];

    /// <summary>The name of a shader file in the content.</summary>
    public string Shader { get; } = shader;
    public Texture? MainTexture { get; set; }

    /// <summary>Scrolls the picture within its frame, as a fraction of its size; it wraps around at the edges.</summary>
    public Vector2 TextureOffset { get; set; }

    /// <summary>Incremented by every change.</summary>
    public int Version { get; private set; }

    internal float Saturation { get; private set; } = 1f;
    internal Dictionary<string, float> Floats => _floats;
    internal Dictionary<string, Vector4> Vectors => _vectors;

    public float GetFloat(string name) => name == "_Sat" ? Saturation : _floats.GetValueOrDefault(name);
    public Vector4 GetVector(string name) => _vectors.GetValueOrDefault(name);

    public void SetFloat(string name, float value)
    {
        if (name == "_Sat")
            Saturation = value;
        else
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
        var copy = new Material(Shader) { MainTexture = MainTexture, TextureOffset = TextureOffset, Saturation = Saturation };
        foreach (var (name, value) in _floats)
            copy._floats[name] = value;
        foreach (var (name, value) in _vectors)
            copy._vectors[name] = value;
        return copy;
    }
}
