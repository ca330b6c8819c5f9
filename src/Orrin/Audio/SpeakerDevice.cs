using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Orrin;

/// <summary>The system's sound card. Short sounds are kept unpacked; long or looping ones are unpacked while they play.</summary>
public sealed class SpeakerDevice : IAudioDevice
{
    /// <summary>The factor for a sound at full volume.</summary>
    public const float Gain = 0.9f;

    /// <summary>The library plays centred sounds at this share of their volume.</summary>
    private const float MiddleShare = 0.6875f;

    /// <summary>The card buffers two pieces of this size, so even a step that takes half a second causes no gap.</summary>
    private const int StoredFrames = 16384;

    private const float LongestKept = 5f;

    private static readonly Limiter Limiter = new();
    private readonly Dictionary<AudioClip, Kept> _kept = [];
    private readonly List<Voice> _voices = [];
    private bool _isLimited;

    private SpeakerDevice() { }

    /// <summary>Falls back to silence if there is no sound card.</summary>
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
        if (_kept.TryGetValue(clip, out var kept) && !loops && from <= 0f)
            return Add(new Shot(kept));
        if (SoundFile.Parse(clip.Read()) is not { } file)
            return null;
        if (loops || from > 0f || file.Seconds > LongestKept)
            return Add(new Stream(file, loops, from));
        // Unpacking takes milliseconds, too long for a frame.
        return Add(new Shot(_kept[clip] = new Kept(Task.Run(() => Load(file)), file.Seconds)));
    }

    public void Update()
    {
        foreach (var voice in _voices)
            voice.Update();
        _voices.RemoveAll(static v => v.IsOver);
        Limit();
    }

    public void Dispose()
    {
        foreach (var voice in _voices)
            voice.Dispose();
        foreach (var kept in _kept.Values)
            Raylib.UnloadSound(kept.Sound.Result);
        Raylib.CloseAudioDevice();
    }

    private Voice Add(Voice voice)
    {
        voice.Update();
        _voices.Add(voice);
        return voice;
    }

    /// <summary>A single sound is never too loud, so the limiter is off while only music plays: it runs managed code, which pauses
    /// during garbage collections, and the music would pause with it.</summary>
    private unsafe void Limit()
    {
        var isLimited = _voices.Count > 1 || !Limiter.IsResting;
        if (isLimited == _isLimited)
            return;
        _isLimited = isLimited;
        if (isLimited)
            Raylib.AttachAudioMixedProcessor(&Process);
        else
            Raylib.DetachAudioMixedProcessor(&Process);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static unsafe void Process(void* samples, uint frames) => Limiter.Process(new Span<float>(samples, (int)frames * 2));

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

    private abstract class Voice(float length) : IVoice
    {
        public float Length => length;
        public bool IsOver { get; private set; }

        /// <summary>Called in every step.</summary>
        public abstract void Update();

        public void SetVolume(float volume) => SetGain(volume * Gain / MiddleShare);
        public abstract void Pause();
        public abstract void Resume();

        public void Dispose()
        {
            if (IsOver)
                return;
            IsOver = true;
            Close();
        }

        protected abstract void SetGain(float gain);
        protected abstract void Close();
    }

    /// <summary>One playback of a kept sound. The first one starts once the sound has loaded, a step or two later.</summary>
    private sealed class Shot(Kept kept) : Voice(kept.Length)
    {
        private Sound? _sound;
        private float _gain;
        private bool _isPaused;

        public override void Update()
        {
            if (_sound != null || IsOver || _isPaused || !kept.Sound.IsCompleted || !Raylib.IsSoundValid(kept.Sound.Result))
                return;
            var sound = Raylib.LoadSoundAlias(kept.Sound.Result);
            Raylib.SetSoundVolume(sound, _gain);
            Raylib.PlaySound(sound);
            _sound = sound;
        }

        public override void Pause()
        {
            _isPaused = true;
            if (_sound is { } sound)
                Raylib.PauseSound(sound);
        }

        public override void Resume()
        {
            _isPaused = false;
            if (_sound is { } sound)
                Raylib.ResumeSound(sound);
        }

        protected override void SetGain(float gain)
        {
            _gain = gain;
            if (_sound is { } sound)
                Raylib.SetSoundVolume(sound, gain);
        }

        protected override void Close()
        {
            if (_sound is not { } sound)
                return;
            Raylib.StopSound(sound);
            Raylib.UnloadSoundAlias(sound);
        }
    }

    /// <summary>Unpacks ahead of playback, in the background.</summary>
    private sealed class Stream : Voice
    {
        private readonly AudioStream _stream;
        private readonly SoundReader _reader;

        /// <summary>Holds as many pieces as the sound card buffers.</summary>
        private readonly Queue<Task<short[]>> _ahead = new();

        public Stream(SoundFile file, bool loops, float from) : base(file.Seconds - from)
        {
            _stream = Raylib.LoadAudioStream(SoundFile.Rate, 16, (uint)file.Channels);
            _reader = new SoundReader(file, loops, from);
            var first = Task.Run(() => Unpack(new short[StoredFrames * file.Channels]));
            _ahead.Enqueue(first);
            _ahead.Enqueue(Then(first, new short[StoredFrames * file.Channels]));
            Raylib.PlayAudioStream(_stream);
        }

        public override unsafe void Update()
        {
            while (!IsOver && _ahead.Peek().IsCompleted && Raylib.IsAudioStreamProcessed(_stream))
            {
                var piece = _ahead.Dequeue().Result;
                fixed (short* data = piece)
                    Raylib.UpdateAudioStream(_stream, data, StoredFrames);
                _ahead.Enqueue(Then(_ahead.Peek(), piece));
            }
        }

        public override void Pause() => Raylib.PauseAudioStream(_stream);
        public override void Resume() => Raylib.ResumeAudioStream(_stream);
        protected override void SetGain(float gain) => Raylib.SetAudioStreamVolume(_stream, gain);
        protected override void Close() => Raylib.UnloadAudioStream(_stream);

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
