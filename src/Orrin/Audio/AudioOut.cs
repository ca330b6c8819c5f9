namespace Orrin;

/// <summary>A sound or piece of music being played.</summary>
public sealed class Playing
{
    /// <summary>The time from silence to full volume, so that volume changes don't click.</summary>
    private const float GlideSeconds = 0.15f;

    private readonly IVoice _voice;
    private float _heard;
    private float _fade = 1f;
    private double _endsAt;
    private double _pausedAt;

    internal Playing(int id, AudioClip clip, IVoice voice, float volume, bool loops, bool isMusic)
    {
        (Id, Clip, _voice, Volume, Loops, IsMusic) = (id, clip, voice, volume, loops, isMusic);
        _endsAt = Time.UnscaledNow + voice.Length;
        voice.SetVolume(_heard = Wanted);
    }

    public int Id { get; }
    public AudioClip Clip { get; }
    public bool Loops { get; }
    public bool IsMusic { get; }
    public bool IsPaused { get; private set; }
    public bool IsStopping { get; private set; }

    /// <summary>Neither ended nor stopped.</summary>
    public bool HasSource { get; private set; } = true;
    public bool IsPlaying => HasSource && !IsPaused && !IsStopping;

    /// <summary>How long `Stop` takes, in seconds.</summary>
    public float FadeOutSeconds { get; set; }

    public float Volume { get; set; }

    internal long StartStep { get; } = Time.Step;
    private float Wanted => AudioOut.IsMuted ? 0f : Math.Clamp(Volume * _fade * (IsMusic ? AudioOut.MusicVolume : AudioOut.SoundVolume), 0f, 1f);

    public void Pause()
    {
        if (!HasSource || IsPaused)
            return;
        IsPaused = true;
        _pausedAt = Time.UnscaledNow;
        _voice.Pause();
    }

    public void Resume()
    {
        if (!HasSource || !IsPaused)
            return;
        IsPaused = false;
        _endsAt += Time.UnscaledNow - _pausedAt;
        _voice.Resume();
    }

    public void Stop()
    {
        if (FadeOutSeconds <= 0f)
            End();
        else
            IsStopping = true;
    }

    internal void Update()
    {
        if (IsStopping)
        {
            _fade = Math.Max(0f, _fade - Time.UnscaledDelta / FadeOutSeconds);
            if (_heard <= 0f)
                End();
        }
        else if (!Loops && !IsPaused && Time.UnscaledNow >= _endsAt)
            End();
        var glide = Time.UnscaledDelta / GlideSeconds;
        if (HasSource && _heard != Wanted)
            _voice.SetVolume(_heard += Math.Clamp(Wanted - _heard, -glide, glide));
    }

    private void End()
    {
        if (!HasSource)
            return;
        HasSource = false;
        _voice.Dispose();
    }
}

/// <summary>Plays sounds and music. Each playback has a number by which it can be found while it lasts.</summary>
public static class AudioOut
{
    /// <summary>A sound that starts again within this many steps would only get louder, so it's played once.</summary>
    private const int TwinSteps = 2;

    private static readonly List<Playing> All = [];
    private static IAudioDevice _device = new SilentDevice();
    private static int _lastId;

    static AudioOut() => GameLoop.Settle += Update;

    /// <summary>Applies to everything that plays, now and later.</summary>
    public static float SoundVolume { get; set; } = 1f;
    public static float MusicVolume { get; set; } = 1f;

    /// <summary>Silences everything without stopping it.</summary>
    public static bool IsMuted { get; set; }

    public static void Use(IAudioDevice device)
    {
        StopAll();
        _device.Dispose();
        _device = device;
    }

    /// <summary>Null when the clip cannot be played.</summary>
    public static Playing? Play(AudioClip clip, float volume = 1f, bool loops = false, float from = 0f) =>
        (loops ? null : FindTwin(clip, volume)) ?? Start(clip, volume, loops, from, false);

    public static Playing? PlayMusic(AudioClip clip, float volume = 1f, bool loops = true) => Start(clip, volume, loops, 0f, true);

    public static Playing? Find(int id) => All.Find(p => p.Id == id && p.HasSource);

    /// <summary>Finds the latest one: an earlier one may still be fading out.</summary>
    public static Playing? Find(AudioClip clip, bool isMusic) => All.FindLast(p => p.Clip == clip && p.IsMusic == isMusic && p.HasSource);

    public static void StopAll()
    {
        foreach (var playing in All.ToArray())
        {
            playing.FadeOutSeconds = 0f;
            playing.Stop();
        }
        All.Clear();
    }

    private static Playing? FindTwin(AudioClip clip, float volume)
    {
        foreach (var playing in All)
        {
            if (playing.Clip != clip || Time.Step - playing.StartStep > TwinSteps || playing.IsMusic || playing.Loops || !playing.HasSource)
                continue;
            playing.Volume = Math.Max(playing.Volume, volume);
            return playing;
        }
        return null;
    }

    private static Playing? Start(AudioClip clip, float volume, bool loops, float from, bool isMusic)
    {
        if (Open(clip, loops, from) is not { } voice)
        {
            Log.Warning($"Not a sound: {clip.Name}");
            return null;
        }
        var playing = new Playing(++_lastId, clip, voice, volume, loops, isMusic);
        All.Add(playing);
        return playing;
    }

    /// <summary>A missing sound file is logged and must not disturb the caller.</summary>
    private static IVoice? Open(AudioClip clip, bool loops, float from)
    {
        try
        {
            return _device.Start(clip, loops, from);
        }
        catch (Exception e)
        {
            Log.Warning(e.Message);
            return null;
        }
    }

    private static void Update()
    {
        _device.Update();
        for (var i = 0; i < All.Count; i++)
            All[i].Update();
        All.RemoveAll(static p => !p.HasSource);
    }
}
