/*
 * Stands in for the speaker: the game starts voices here, and each update mixes one step of them,
 * limits the mix and appends it to the samples. Time is therefore the number of samples recorded
 * so far. While mixing, each voice notes when it first becomes audible, and when it is disposed,
 * whether it still was. These notes become the lists of heard and cut sounds.
 */
namespace Vellaro.Bench;

/// <summary>Mixes and records what the game plays, as the speaker would play it, in the game's own time.</summary>
internal sealed class Recording : IAudioDevice
{
    public const int Rate = SoundFile.Rate;
    private const int StepFrames = Rate / Time.StepsPerSecond;

    /// <summary>Nobody notices sounds below this level, nor their end.</summary>
    private const float Audible = 0.01f;

    /// <summary>
    /// Shared by all recordings, so a clip is unpacked once for many battles. Clips are told apart
    /// by name alone.
    /// </summary>
    private static readonly Dictionary<string, short[]> Unpacked = [];
    private readonly List<Voice> _voices = [];
    private readonly List<(string Name, double At)> _heard = [];
    private readonly Limiter _limiter = new();
    private readonly float[] _step = new float[StepFrames * 2];

    /// <summary>Both channels, interleaved.</summary>
    public List<float> Samples { get; } = [];

    /// <summary>The names of all sounds that were loud enough to be heard.</summary>
    public IEnumerable<string> Heard => _heard.Select(h => h.Name);

    /// <summary>Sounds that were stopped while they could still be heard.</summary>
    public List<string> Cut { get; } = [];

    /// <summary>
    /// During an update this is the start of the step being mixed, because its samples are appended
    /// last.
    /// </summary>
    private double Seconds => Samples.Count / 2.0 / Rate;

    /// <summary>The sounds that began around the second that starts at `moment`.</summary>
    public IEnumerable<string> HeardAt(double moment) => _heard.Where(h => h.At > moment - 0.5 && h.At < moment + 1).Select(h => h.Name);

    public IVoice? Start(AudioClip clip, bool loops, float from)
    {
        // A clip that can't be parsed gets no voice, and so can't be listed as heard.
        if (SoundFile.Parse(clip.Read()) is not { } file)
            return null;
        if (!Unpacked.TryGetValue(clip.Name, out var samples))
            Unpacked[clip.Name] = samples = SoundReader.ReadAll(file);
        var voice = new Voice(this, clip.Name, samples, file.Channels, loops, (int)(from * Rate));
        _voices.Add(voice);
        return voice;
    }

    public void Update()
    {
        Array.Clear(_step);
        foreach (var voice in _voices)
            voice.AddTo(_step);
        _voices.RemoveAll(static v => v.IsOver);
        // The limiter works on the finished mix, since single voices may be quiet enough while
        // their sum is not.
        _limiter.Process(_step);
        Samples.AddRange(_step);
    }

    public void Dispose() => _voices.Clear();

    private sealed class Voice(Recording owner, string name, short[] samples, int channels, bool loops, int start) : IVoice
    {
        private readonly int _frames = samples.Length / channels;
        private int _at = start;
        private float _volume, _latest;
        private bool _isPaused, _isHeard;

        public float Length { get; } = (samples.Length / channels - start) / (float)Rate;
        public bool IsOver { get; private set; }

        public void SetVolume(float volume) => _volume = volume;
        public void Pause() => _isPaused = true;
        public void Resume() => _isPaused = false;

        public void Dispose()
        {
            // `_latest` is the peak of the last mixed step. A voice that has run out or is paused
            // has 0 there after the next update, so stopping it then is no cut.
            if (!IsOver && _latest > Audible)
                owner.Cut.Add(name);
            IsOver = true;
        }

        /// <summary>
        /// A voice starts with volume 0 and is silent until it is given one. Running out of samples
        /// doesn't set `IsOver`; the voice stays in the list, adding nothing, until it is disposed.
        /// </summary>
        public void AddTo(float[] mix)
        {
            _latest = 0;
            for (var i = 0; i < mix.Length && !IsOver && !_isPaused; i += 2)
            {
                if (_at >= _frames && !loops)
                    break;
                // The remainder makes loops start again: with 1000 stereo frames, position 1003
                // reads frame 3, at index 6. With one channel, both sides read the same sample.
                var at = _at++ % _frames * channels;
                var (left, right) = (Level(samples[at]), Level(samples[at + channels - 1]));
                _latest = Math.Max(_latest, Math.Max(Math.Abs(left), Math.Abs(right)));
                (mix[i], mix[i + 1]) = (mix[i] + left, mix[i + 1] + right);
            }
            // Each voice is listed once, in the first step that reaches the audible level, which
            // may be long after its start.
            if (_isHeard || _latest < Audible)
                return;
            _isHeard = true;
            owner._heard.Add((name, owner.Seconds));
        }

        private float Level(short sample) => sample / 32768f * _volume * SpeakerDevice.Gain;
    }
}
