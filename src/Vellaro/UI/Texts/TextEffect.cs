namespace Vellaro.Match3.UI;

public enum EffectType
{
    /// <summary>Characters rise and sink one after another.</summary>
    Waves,

    /// <summary>Characters swell instead.</summary>
    Grow,

    /// <summary>Characters only take on the gradient's colours.</summary>
    Colors,
}

public enum MixType
{
    /// <summary>The gradient tints the text's own colour.</summary>
    Multiply,
    Override,
}

/// <summary>Moves and colours the characters of the text on the same object.</summary>
public class TextEffect : Component
{
    private double _began;

    [Field] public EffectType Type;
    [Field] public MixType Mix;

    /// <summary>Runs across the text from its left end.</summary>
    [Field] public Gradient Gradient = new();

    /// <summary>Of one cycle.</summary>
    [Field] public float DurationInSeconds = 0.5f;

    /// <summary>As a percentage of the font size.</summary>
    [Field] public float Amplitude = 1f;

    /// <summary>The fraction of a cycle that a character's own movement takes; 0 for the whole cycle.</summary>
    [Field] public float CharacterDurationRatio;

    /// <summary>Characters per cycle; 0 for all.</summary>
    [Field] public int CharactersPerDuration;
    [Field] public bool AutoPlay = true;
    [Field] public bool Repeat;

    public void Play() => _began = Time.Now;

    protected override void OnEnabled() => _began = AutoPlay ? Time.Now : double.MinValue;

    protected override void OnDisabled() => Show(GetComponent<Label>(), null);

    protected override void OnUpdate()
    {
        var round = (Time.Now - _began) / Math.Max(DurationInSeconds, 0.01f);
        Show(GetComponent<Label>(), Repeat ? (float)(round % 1) : (float)Math.Min(round, 1));
    }

    /// <summary>A null `round` shows the text as it is.</summary>
    private void Show(Label? text, float? round)
    {
        if (text == null)
            return;
        var poses = text.Poses;
        var count = CharactersPerDuration > 0 ? CharactersPerDuration : poses.Length;
        var share = CharacterDurationRatio > 0f ? CharacterDurationRatio : 1f;
        for (var i = 0; i < poses.Length; i++)
        {
            var place = i / (float)Math.Max(1, count) % 1f;
            var own = round is { } now ? Math.Clamp(((now - place + 1f) % 1f) / share, 0f, 1f) : 0f;
            var swing = MathF.Sin(own * MathF.PI) * Amplitude * text.FontSize / 100f;
            poses[i].Offset = new Vector2(0f, Type == EffectType.Waves ? swing : 0f);
            poses[i].Scale = Type == EffectType.Grow ? 1f + swing / text.FontSize : 1f;
            poses[i].Color = round != null && Gradient.Keys.Count > 0 ? Tint(Gradient.At((place + round.Value) % 1f), text.Color) : Color.White;
        }
    }

    private Color Tint(Color color, Color text) => Mix == MixType.Multiply ? color
        : new Color(color.R / Math.Max(text.R, 0.01f), color.G / Math.Max(text.G, 0.01f), color.B / Math.Max(text.B, 0.01f), color.A);
}
