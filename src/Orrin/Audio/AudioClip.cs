namespace Orrin;

/// A sound or a piece of music. Its samples are read when it is first played.
public sealed class AudioClip(string name, Func<byte[]> read)
{
    public string Name { get; } = name;

    /// The packed sound, for `SoundFile`.
    public byte[] Read() => read();
}
