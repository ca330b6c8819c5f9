using System.Numerics;

namespace Orrin;

/// A shader with its settings by name, shared by all that hold it. `Copy` gives one of one's own. Every shader knows "_Sat":
/// 1, the value without a setting, is full colour, 0 is grey.
public sealed class Material(string shader)
{
    public const string Standard = "Sprite";

    private readonly Dictionary<string, float> _floats = [];
    private readonly Dictionary<string, Vector4> _vectors = [];

    /// The name of a shader file in the content.
    public string Shader { get; } = shader;
    public Texture? MainTexture { get; set; }

    /// Moves the picture within its own frame, as a fraction of it; what leaves on one side comes in on the other.
    public Vector2 TextureOffset { get; set; }

    /// Counts up with every change.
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
