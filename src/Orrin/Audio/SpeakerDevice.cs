using Raylib_cs;

namespace Orrin;

/// The system's sound card. Short sounds are kept unpacked; long or looping ones are unpacked while they play.
public sealed class SpeakerDevice : IAudioDevice
{
    /// The card buffers two pieces of this size, so even a step that takes half a second causes no gap.
    private const int StoredFrames = 16384;

    private const float LongestKept = 5f;

    /// Leaves room for loud sounds that overlap.
    private const float Headroom = 0.8f;

    private readonly Dictionary<AudioClip, Kept> _kept = [];
    private readonly List<Stream> _streams = [];
    private readonly List<Shot> _waiting = [];

    private SpeakerDevice() { }

    /// Falls back to silence if there is no sound card.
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
        if (_kept.TryGetValue(clip, out var kept) && !loops && from <= 0f)
            return Play(kept);
        if (SoundFile.Parse(clip.Read()) is not { } file)
            return null;
        if (loops || from > 0f || file.Seconds > LongestKept)
        {
            var stream = new Stream(file, loops, from);
            _streams.Add(stream);
            return stream;
        }
        // Unpacking takes milliseconds, too long for a frame.
        return Play(_kept[clip] = new Kept(Task.Run(() => Load(file)), file.Seconds));
    }

    private Shot Play(Kept kept)
    {
        var shot = new Shot(kept);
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
        foreach (var kept in _kept.Values)
            Raylib.UnloadSound(kept.Sound.Result);
        Raylib.CloseAudioDevice();
    }

    private static unsafe Sound Load(SoundFile file)
    {
        var samples = SoundReader.ReadAll(file);
        fixed (short* data = samples)
            return Raylib.LoadSoundFromWave(new Wave
            {
                SampleCount = (uint)file.Samples,
                SampleRate = SoundFile.Rate,
                SampleSize = 16,
                Channels = (uint)file.Channels,
                Data = data,
            });
    }

    private sealed record Kept(Task<Sound> Sound, float Length);

    /// One playback of a kept sound. The first one starts once the sound has loaded, a step or two later.
    private sealed class Shot(Kept kept) : IVoice
    {
        private Sound? _sound;
        private float _volume = 1f;
        private bool _isPaused, _isOver;

        public float Length => kept.Length;

        /// True when there is nothing left to wait for.
        public bool Begin()
        {
            if (_isOver || !kept.Sound.IsCompleted)
                return _isOver;
            if (_isPaused)
                return false;
            if (!Raylib.IsSoundValid(kept.Sound.Result))
                return true;
            var sound = Raylib.LoadSoundAlias(kept.Sound.Result);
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

    /// Unpacks ahead of playback, in the background.
    private sealed class Stream : IVoice
    {
        private readonly AudioStream _stream;
        private readonly SoundReader _reader;

        /// Holds as many pieces as the sound card buffers.
        private readonly Queue<Task<short[]>> _ahead = new();

        public Stream(SoundFile file, bool loops, float from)
        {
            Length = file.Seconds - from;
            _stream = Raylib.LoadAudioStream(SoundFile.Rate, 16, (uint)file.Channels);
            _reader = new SoundReader(file, loops, from);
            var first = Task.Run(() => Unpack(new short[StoredFrames * file.Channels]));
            _ahead.Enqueue(first);
            _ahead.Enqueue(Then(first, new short[StoredFrames * file.Channels]));
            Raylib.PlayAudioStream(_stream);
        }

        public float Length { get; }
        public bool IsClosed { get; private set; }

        public unsafe void Feed()
        {
            while (!IsClosed && _ahead.Peek().IsCompleted && Raylib.IsAudioStreamProcessed(_stream))
            {
                var piece = _ahead.Dequeue().Result;
                fixed (short* data = piece)
                    Raylib.UpdateAudioStream(_stream, data, StoredFrames);
                _ahead.Enqueue(Then(_ahead.Peek(), piece));
            }
        }

        public void SetVolume(float volume) => Raylib.SetAudioStreamVolume(_stream, volume);
        public void Pause() => Raylib.PauseAudioStream(_stream);
        public void Resume() => Raylib.ResumeAudioStream(_stream);

        public void Dispose()
        {
            if (IsClosed)
                return;
            IsClosed = true;
            Raylib.UnloadAudioStream(_stream);
        }

        private Task<short[]> Then(Task before, short[] piece) =>
            before.ContinueWith(_ => Unpack(piece), TaskScheduler.Default);

        private short[] Unpack(short[] piece)
        {
            // Anything after the end of the sound is silence.
            piece.AsSpan(_reader.Read(piece)).Clear();
            return piece;
        }
    }
}
