using Raylib_cs;

namespace Orrin;

/// The system's sound card. Short sounds are kept loaded; music and all that is long or loops is streamed.
public sealed class SpeakerDevice : IAudioDevice
{
    /// Half a second of music in store, so that a step that takes long is not heard.
    private const int StoredFrames = 16384;

    private const float LongestKept = 5f;

    /// Room for loud sounds that meet.
    private const float Headroom = 0.8f;

    private readonly Dictionary<AudioClip, (Task<Sound> Sound, float Length)> _loaded = [];
    private readonly List<Stream> _streams = [];
    private readonly List<Shot> _waiting = [];

    private SpeakerDevice() { }

    /// Silence when there is no sound card.
    public static IAudioDevice Open()
    {
        SoundLibraryLog.Silence();
        Raylib.InitAudioDevice();
        if (Raylib.IsAudioDeviceReady())
        {
            Raylib.SetAudioStreamBufferSizeDefault(StoredFrames);
            Raylib.SetMasterVolume(Headroom);
            return new SpeakerDevice();
        }
        Log.Warning("No sound card: the game plays in silence");
        return new SilentDevice();
    }

    public IVoice? Start(AudioClip clip, bool loops, float from)
    {
        if (!_loaded.TryGetValue(clip, out var kept))
        {
            var file = clip.Read();
            kept.Length = WaveInfo.Seconds(file);
            if (kept.Length <= 0f)
                return null;
            if (loops || from > 0f || kept.Length > LongestKept)
                return Open(file, loops, from);
            // To bring a sound into the card's form takes milliseconds, which a picture does not have.
            _loaded[clip] = kept = (Task.Run(() => Load(file)), kept.Length);
        }
        if (loops || from > 0f)
            return Open(clip.Read(), loops, from);
        var shot = new Shot(kept.Sound, kept.Length);
        if (!shot.Begin())
            _waiting.Add(shot);
        return shot;
    }

    public void Update()
    {
        _waiting.RemoveAll(static s => s.Begin());
        foreach (var stream in _streams)
            stream.Feed();
        _streams.RemoveAll(static s => s.IsClosed);
    }

    public void Dispose()
    {
        foreach (var stream in _streams)
            stream.Dispose();
        foreach (var (sound, _) in _loaded.Values)
            Raylib.UnloadSound(sound.Result);
        Raylib.CloseAudioDevice();
    }

    private static Sound Load(byte[] file)
    {
        var wave = Raylib.LoadWaveFromMemory(".wav", file);
        var sound = Raylib.LoadSoundFromWave(wave);
        Raylib.UnloadWave(wave);
        return sound;
    }

    private Stream? Open(byte[] file, bool loops, float from)
    {
        var stream = Stream.Open(file, loops, from);
        if (stream != null)
            _streams.Add(stream);
        return stream;
    }

    /// One play of a kept sound. The first one begins when the sound is loaded, a step later or two.
    private sealed class Shot(Task<Sound> loading, float length) : IVoice
    {
        private Sound? _sound;
        private float _volume = 1f;
        private bool _isPaused, _isOver;

        public float Length => length;

        /// True when there is nothing more to wait for.
        public bool Begin()
        {
            if (_isOver || !loading.IsCompleted)
                return _isOver;
            if (_isPaused)
                return false;
            if (!Raylib.IsSoundValid(loading.Result))
                return true;
            var sound = Raylib.LoadSoundAlias(loading.Result);
            Raylib.SetSoundVolume(sound, _volume);
            Raylib.PlaySound(sound);
            _sound = sound;
            return true;
        }

        public void SetVolume(float volume)
        {
            _volume = volume;
            if (_sound is { } sound)
                Raylib.SetSoundVolume(sound, volume);
        }

        public void Pause()
        {
            _isPaused = true;
            if (_sound is { } sound)
                Raylib.PauseSound(sound);
        }

        public void Resume()
        {
            _isPaused = false;
            if (_sound is { } sound)
                Raylib.ResumeSound(sound);
        }

        public void Dispose()
        {
            _isOver = true;
            if (_sound is not { } sound)
                return;
            Raylib.StopSound(sound);
            Raylib.UnloadSoundAlias(sound);
            _sound = null;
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

        public static Stream? Open(byte[] data, bool loops, float from)
        {
            // The stream reads on from these bytes while it plays.
            var bytes = System.Runtime.InteropServices.GCHandle.Alloc(data, System.Runtime.InteropServices.GCHandleType.Pinned);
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
