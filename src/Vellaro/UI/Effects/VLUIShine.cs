/*
 * Swaps the material of the Graphic on the same object for one with the shine shader while
 * enabled, and puts the former one back when disabled. The fields hold the settings throughout;
 * the properties change them through Set, which also passes them to the live material if there is
 * one. Values set while disabled are therefore kept and reach the shader in OnEnabled.
 */
namespace Vellaro.Tools;

/// <summary>A soft bright band across the picture beside it. Callers move it through `effectFactor`.</summary>
public class VLUIShine : Component
{
    public enum EffectArea
    {
        RectTransform,
        Fit,
        Character,
    }

    private const string Shader = "Shine";

    [Field] private float m_EffectFactor = 0.5f;
    [Field] private float m_Width = 0.25f;
    [Field] private float m_Rotation = 135f;
    [Field] private float m_Softness = 1f;
    [Field] private float m_Brightness = 1f;
    [Field] private float m_Gloss = 1f;
    [Field] private EffectArea m_EffectArea;

    /// <summary>
    /// Both belong to one enabled period: _shine is the material made for it, _before the one to
    /// restore.
    /// </summary>
    private Material? _shine, _before;

    /// <summary>From 0, before the picture, to 1, past it.</summary>
    public float effectFactor { get => m_EffectFactor; set => Set(ref m_EffectFactor, "_Location", value); }
    public float width { get => m_Width; set => Set(ref m_Width, "_Width", value); }
    public float softness { get => m_Softness; set => Set(ref m_Softness, "_Softness", value, 0.01f); }
    public float brightness { get => m_Brightness; set => Set(ref m_Brightness, "_Brightness", value); }
    public float gloss { get => m_Gloss; set => Set(ref m_Gloss, "_Gloss", value); }

    /// <summary>In degrees.</summary>
    public float rotation { get => m_Rotation; set => Set(ref m_Rotation, "_Rotation", value, float.MinValue, float.MaxValue); }

    /// <summary>What the shader reads the values above from.</summary>
    public Material? paramTex => _shine;

    /// <summary>Always the picture's own rectangle, whatever is set here.</summary>
    public EffectArea effectArea { get => m_EffectArea; set => m_EffectArea = value; }

    protected override void OnEnabled()
    {
        if (GetComponent<Graphic>() is not { } graphic)
            return;
        _before = graphic.Material;
        // The new material takes over the old main texture, if there was a material at all.
        graphic.Material = _shine = new Material(Shader) { MainTexture = _before?.MainTexture };
        foreach (var (name, value) in new[]
        {
            ("_Location", m_EffectFactor), ("_Width", m_Width), ("_Softness", m_Softness), ("_Brightness", m_Brightness),
            ("_Gloss", m_Gloss), ("_Rotation", m_Rotation),
        })
            _shine.SetFloat(name, value);
    }

    protected override void OnDisabled()
    {
        // Restores only if the shine is still in place, so a material that other code assigned
        // meanwhile is not overwritten.
        if (GetComponent<Graphic>() is { } graphic && graphic.Material == _shine)
            graphic.Material = _before;
        _shine = null;
    }

    private void Set(ref float field, string name, float value, float least = 0f, float most = 1f)
    {
        // Limits default to 0 and 1, so 1.4 is stored as 1. Softness starts at 0.01, and rotation
        // passes the whole float range.
        value = Math.Clamp(value, least, most);
        if (value == field)
            return;
        field = value;
        _shine?.SetFloat(name, value);
    }
}
