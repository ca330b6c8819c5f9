namespace Orrin;

/// A sound or a piece of music. Its samples are read when it is first played.
public sealed class AudioClip(string name, Func<byte[]> read)
{
    public string Name { get; } = name;

    /// The sound as a file holds it (WAV, Ogg or MP3, whatever the address says).
    public byte[] Read() => read();
}
