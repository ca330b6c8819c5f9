using Raylib_cs;

namespace Orrin;

/// The system's sound card. Short sounds are kept loaded; music and loops are streamed.
public sealed class SpeakerDevice : IAudioDevice
{
    /// Half a second of music in store, so that a step that takes long is not heard.
    private const int StoredFrames = 16384;

    private readonly Dictionary<AudioClip, Sound> _loaded = [];
    private readonly List<Stream> _streams = [];

    private SpeakerDevice() { }

    /// Silence when there is no sound card.
    public static IAudioDevice Open()
    {
        SoundLibraryLog.Silence();
        Raylib.InitAudioDevice();
        if (Raylib.IsAudioDeviceReady())
        {
            Raylib.SetAudioStreamBufferSizeDefault(StoredFrames);
            return new SpeakerDevice();
        }
        Log.Warning("No sound card: the game plays in silence");
        return new SilentDevice();
    }

    public IVoice? Start(AudioClip clip, bool loops, float from)
    {
        if (loops || from > 0f)
        {
            var stream = Stream.Open(clip, loops, from);
            if (stream != null)
                _streams.Add(stream);
            return stream;
        }
        if (!_loaded.TryGetValue(clip, out var sound))
        {
            var wave = Raylib.LoadWaveFromMemory(".wav", clip.Read());
            sound = Raylib.LoadSoundFromWave(wave);
            Raylib.UnloadWave(wave);
            _loaded[clip] = sound;
        }
        return Raylib.IsSoundValid(sound) ? new Shot(Raylib.LoadSoundAlias(sound)) : null;
    }

    public void Update()
    {
        foreach (var stream in _streams)
            stream.Feed();
        _streams.RemoveAll(static s => s.IsClosed);
    }

    public void Dispose()
    {
        foreach (var stream in _streams)
            stream.Dispose();
        foreach (var sound in _loaded.Values)
            Raylib.UnloadSound(sound);
        Raylib.CloseAudioDevice();
    }

    private sealed class Shot : IVoice
    {
        private readonly Sound _sound;

        public Shot(Sound sound)
        {
            _sound = sound;
            Raylib.PlaySound(sound);
        }

        public float Length => _sound.FrameCount / (float)_sound.Stream.SampleRate;
        public void SetVolume(float volume) => Raylib.SetSoundVolume(_sound, volume);
        public void Pause() => Raylib.PauseSound(_sound);
        public void Resume() => Raylib.ResumeSound(_sound);

        public void Dispose()
        {
            Raylib.StopSound(_sound);
            Raylib.UnloadSoundAlias(_sound);
        }
    }

    private sealed unsafe class Stream : IVoice
    {
        private readonly Music _music;
        private System.Runtime.InteropServices.GCHandle _bytes;

        private Stream(Music music, System.Runtime.InteropServices.GCHandle bytes, float from)
        {
            (_music, _bytes) = (music, bytes);
            Length = Raylib.GetMusicTimeLength(music) - from;
            Raylib.PlayMusicStream(music);
            if (from > 0f)
                Raylib.SeekMusicStream(music, from);
        }

        public float Length { get; }
        public bool IsClosed { get; private set; }

        public static Stream? Open(AudioClip clip, bool loops, float from)
        {
            // The stream reads on from these bytes while it plays.
            var bytes = System.Runtime.InteropServices.GCHandle.Alloc(clip.Read(), System.Runtime.InteropServices.GCHandleType.Pinned);
            var data = (byte[])bytes.Target!;
            fixed (byte* kind = ".wav\0"u8)
            {
                var music = Raylib.LoadMusicStreamFromMemory((sbyte*)kind, (byte*)bytes.AddrOfPinnedObject(), data.Length);
                if (Raylib.IsMusicValid(music))
                {
                    music.Looping = loops;
                    return new Stream(music, bytes, from);
                }
            }
            bytes.Free();
            return null;
        }

        public void Feed()
        {
            if (!IsClosed)
                Raylib.UpdateMusicStream(_music);
        }

        public void SetVolume(float volume) => Raylib.SetMusicVolume(_music, volume);
        public void Pause() => Raylib.PauseMusicStream(_music);
        public void Resume() => Raylib.ResumeMusicStream(_music);

        public void Dispose()
        {
            if (IsClosed)
                return;
            IsClosed = true;
            Raylib.UnloadMusicStream(_music);
            _bytes.Free();
        }
    }
}
