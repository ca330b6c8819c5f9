namespace Orrin;

/// <summary>What a clip's track changes on its target.</summary>
public enum ClipProperty
{
    X, Y, Rotation, Scale, ScaleX, ScaleY,
    Alpha, Fill, Width, Height,

    /// <summary>Either 0 or 1, never in between.</summary>
    Active,

    /// <summary>The index of the picture that a `SpriteFrames` shows.</summary>
    Frame,
}

public readonly record struct ClipKey(float Time, float Value, Ease Ease);

/// <summary>How one property of one object changes. Positions, rotations and sizes are added to the object's own values; scales and
/// alpha are multiplied with them, so one clip suits many objects.</summary>
public sealed class ClipTrack(string path, ClipProperty property, ClipKey[] keys)
{
    /// <summary>Relative to the animated object; empty for the object itself.</summary>
    public string Path { get; } = path;
    public ClipProperty Property { get; } = property;
    public IReadOnlyList<ClipKey> Keys => keys;

    public float At(float time)
    {
        if (time <= keys[0].Time)
            return keys[0].Value;
        for (var i = 1; i < keys.Length; i++)
        {
            var to = keys[i];
            if (time >= to.Time)
                continue;
            if (Property is ClipProperty.Active or ClipProperty.Frame)
                return keys[i - 1].Value;
            var from = keys[i - 1];
            return from.Value + (to.Value - from.Value) * to.Ease.At((time - from.Time) / (to.Time - from.Time));
        }
        return keys[^1].Value;
    }
}

/// <summary>Sent to listeners when a clip passes `Time`.</summary>
public sealed record ClipEvent(string Function, string Text, float Time);

public sealed class Clip(string name, float length, bool loops, string next, ClipTrack[] tracks, IEnumerable<ClipEvent> events)
{
    public string Name { get; } = name;

    /// <summary>In seconds.</summary>
    public float Length { get; } = length;
    public bool Loops { get; } = loops;

    /// <summary>The clip that an animator or figure plays next; empty to hold the last pose.</summary>
    public string Next { get; } = next;
    public IReadOnlyList<ClipTrack> Tracks => tracks;
    public List<ClipEvent> Events { get; } = [.. events];
}
