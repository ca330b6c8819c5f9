using System.Numerics;
using System.Text;
using Raylib_cs;

namespace Orrin;

/// <summary>The shaders by name. Each content file holds one function, `vec4 shade()`, and whatever it needs; the code around it is
/// here: inputs, saturation and masks.</summary>
internal sealed class ShaderPrograms
{
    public const string Mask = "Mask";
    public const string Scrolling = "Scrolling";

    private const string VertexCode = """
        #version 330
        layout(location = 0) in vec2 aPosition;
        layout(location = 1) in vec2 aUv;
        layout(location = 2) in vec4 aColor;
        layout(location = 3) in vec4 aExtra;
        layout(location = 4) in vec2 aLocal;
        uniform vec2 uCenter, uHalf;
        out vec2 vUv, vLocal;
        out vec4 vColor;
        flat out vec4 vExtra;
        void main() {
            vUv = aUv; vLocal = aLocal; vColor = aColor; vExtra = aExtra;
            gl_Position = vec4((aPosition - uCenter) / uHalf, 0.0, 1.0);
        }
        """;

    /// <summary>Texture coordinates, position within the drawn object (0 to 1), colour with premultiplied alpha; the drawn object's
    /// lower left corner and size in its own units, and its area of the texture.</summary>
    private const string Before = """
        #version 330
        in vec2 vUv, vLocal;
        in vec4 vColor;
        flat in vec4 vExtra;
        uniform sampler2D uTexture, uMasks;
        uniform vec2 uScreen;
        uniform vec4 uBounds, uPart;
        uniform vec2 uOffset;
        out vec4 pixel;
        vec4 picture(vec2 uv) { return mix(texture(uTexture, uv, -0.35), vec4(1.0), vExtra.w); }
        #line 1

        """;

    private const string After = """

        void main() {
            vec4 c = shade();
            c.rgb = mix(vec3(dot(c.rgb, vec3(0.3, 0.59, 0.11))), c.rgb, vExtra.x);
            #ifdef MASKED
            int which = int(vExtra.y * 255.0 + 0.5);
            vec4 masks = texture(uMasks, gl_FragCoord.xy / uScreen) * vec4(which & 1, which >> 1 & 1, which >> 2 & 1, which >> 3 & 1);
            float inside = max(max(masks.r, masks.g), max(masks.b, masks.a));
            c *= mix(inside, 1.0 - inside, vExtra.z);
            #endif
            pixel = c;
        }
        """;

    private const string PlainShade = "vec4 shade() { return picture(vUv) * vColor; }";

    private readonly Dictionary<(string Name, bool Masked), ShaderProgram> _programs = [];

    public ShaderProgram Get(string name, bool masked)
    {
        if (!_programs.TryGetValue((name, masked), out var program))
            _programs[(name, masked)] = program = Compile(name, masked);
        return program;
    }

    private ShaderProgram Compile(string name, bool masked)
    {
        if (Find(name) is { } shade && Build(shade, masked) is { } program)
            return program;
        Log.Error($"Shader {name} {(Find(name) == null ? "does not exist" : "does not compile")}; the plain one is used");
        return name == Material.Standard ? Build(PlainShade, masked) ?? throw new InvalidOperationException("this device compiles no shaders")
            : Get(Material.Standard, masked);
    }

    private static ShaderProgram? Build(string shade, bool masked)
    {
        var code = masked ? Before.Replace("#version 330", "#version 330\n#define MASKED") : Before;
        var id = Load(VertexCode, code + shade + After);
        return id == 0 || id == Rlgl.GetShaderIdDefault() ? null : new ShaderProgram(id);
    }

    private static string? Find(string name)
    {
        if (name == Material.Standard)
            return PlainShade;
        using var file = typeof(ShaderPrograms).Assembly.GetManifestResourceStream($"Shaders/{name}.frag");
        return file == null ? null : new StreamReader(file).ReadToEnd();
    }

    private static unsafe uint Load(string vertex, string fragment)
    {
        fixed (byte* v = Encoding.UTF8.GetBytes(vertex + "\0"), f = Encoding.UTF8.GetBytes(fragment + "\0"))
            return Rlgl.LoadShaderCode((sbyte*)v, (sbyte*)f);
    }
}

/// <summary>One compiled shader and the locations of its settings.</summary>
internal sealed unsafe class ShaderProgram(uint id)
{
    private readonly Dictionary<string, int> _locations = [];

    public void Use(Vector2 center, Vector2 half, Vector2 screen, in Batch batch)
    {
        Rlgl.EnableShader(id);
        Set("uCenter", center);
        Set("uHalf", half);
        if (batch.IsMasked)
        {
            Set("uScreen", screen);
            var slot = 1;
            Rlgl.SetUniform(Find("uMasks"), &slot, (int)ShaderUniformDataType.Int, 1);
        }
        if (batch.Material is not { } material)
            return;
        Set("uBounds", batch.Bounds);
        Set("uPart", batch.Part);
        Set("uOffset", material.TextureOffset);
        foreach (var (name, value) in material.Floats)
            Set(name, value);
        foreach (var (name, value) in material.Vectors)
            Set(name, value);
    }

    private void Set(string name, float value) => Rlgl.SetUniform(Find(name), &value, (int)ShaderUniformDataType.Float, 1);
    private void Set(string name, Vector2 value) => Rlgl.SetUniform(Find(name), &value, (int)ShaderUniformDataType.Vec2, 1);
    private void Set(string name, Vector4 value) => Rlgl.SetUniform(Find(name), &value, (int)ShaderUniformDataType.Vec4, 1);

    private int Find(string name)
    {
        if (_locations.TryGetValue(name, out var location))
            return location;
        fixed (byte* text = Encoding.UTF8.GetBytes(name + "\0"))
            return _locations[name] = Rlgl.GetLocationUniform(id, (sbyte*)text);
    }
}
