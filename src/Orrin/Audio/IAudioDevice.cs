namespace Orrin;

/// <summary>An output for sounds.</summary>
public interface IAudioDevice : IDisposable
{
    /// <summary>Null when the clip cannot be read.</summary>
    IVoice? Start(AudioClip clip, bool loops, float from);

    void Update();
}

public interface IVoice : IDisposable
{
    float Length { get; }
    void SetVolume(float volume);
    void Pause();
    void Resume();
}

/// <summary>For headless runs and machines without a sound card: silence that lasts as long as the sound would.</summary>
public sealed class SilentDevice : IAudioDevice
{
    public IVoice? Start(AudioClip clip, bool loops, float from) => SoundFile.Parse(clip.Read()) is { } sound
        ? new Voice(sound.Seconds - from)
        : null;

    public void Update() { }
    public void Dispose() { }

    private sealed class Voice(float length) : IVoice
    {
        public float Length => length;
        public void SetVolume(float volume) { }
        public void Pause() { }
        public void Resume() { }
        public void Dispose() { }
    }
}
