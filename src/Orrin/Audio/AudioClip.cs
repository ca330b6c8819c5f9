namespace Orrin;

/// <summary>A sound or a piece of music. Its samples are read when it is first played.</summary>
public sealed class AudioClip(string name, Func<byte[]> read)
{
    public string Name { get; } = name;

    /// <summary>The packed sound, for `SoundFile`.</summary>
    public byte[] Read() => read();
}
