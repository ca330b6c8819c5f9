namespace Vellaro.Tools;

/// <summary>The game's only player of sounds and music, used through the bus. Clips are looked up by name: first the common ones,
/// then the lobby's, then the battle's.</summary>
public partial class AudioManager : OrrinSingleton<AudioManager>
{
    /// <summary>No audio.</summary>
    private const int DefaultInt = -9999;
    private const string SoundState = "SoundState";
    private const string MusicState = "MusicState";
    private const string MenuMusic = "AL_BGM_menu";
    private const string BattleMusic = "AL_BGM_game";
    private const float NamedShare = 0.75f;
    private const float LoweredShare = 0.2f;

    /// <summary>Fades, as sounds that stop abruptly would click.</summary>
    private const float SecondsToStop = 0.05f, SecondsToStopMusic = 0.5f, SecondsToStopTheme = 1f;

    private static readonly string[] _battleBgMusicScenes = ["Match3", "MatchSolo", "MatchRumble", "MatchTeamSolo", "MatchRing"];

    private readonly Dictionary<string, AudioClip> _commonAudioClips = [];
    private readonly Dictionary<string, AudioClip> _hallAudioClips = [];
    private readonly Dictionary<string, AudioClip> _battleAudioClips = [];
    private readonly Dictionary<string, int> _audioDict = [];
    private readonly Dictionary<string, double> _audioTimeDict = [];
    private int _backMusicId = DefaultInt;
    private int _battleRoleMusicId = DefaultInt;
    private bool? _effectSoundEnable;
    private bool? _musicSoundEnable;

    public bool EffectSoundEnable
    {
        get => _effectSoundEnable ??= Preferences.GetInt(SoundState, 1) == 1;
        set
        {
            if (value != EffectSoundEnable)
                Preferences.SetInt(SoundState, value ? 1 : 0);
            _effectSoundEnable = value;
            RefreshSoundsVolume();
        }
    }

    public bool MusicSoundEnable
    {
        get => _musicSoundEnable ??= Preferences.GetInt(MusicState, 1) == 1;
        set
        {
            if (value != MusicSoundEnable)
                Preferences.SetInt(MusicState, value ? 1 : 0);
            _musicSoundEnable = value;
            RefreshMusicVolume();
        }
    }

    private static string SceneName => Scenes.Active.Name;

    public void RefreshAudioVolume()
    {
        RefreshSoundsVolume();
        RefreshMusicVolume();
    }

    public void RefreshSoundsVolume() => AudioOut.SoundVolume = EffectSoundEnable ? 1f : 0f;
    public void RefreshMusicVolume() => AudioOut.MusicVolume = MusicSoundEnable ? 1f : 0f;

    public void SetCommonAudioClips(Dictionary<string, AudioClip?> map) => Add(_commonAudioClips, map);
    public void SetCommonAudioClips(List<AudioClip?> list) => Add(_commonAudioClips, list);
    public void SetHallAudioClips(Dictionary<string, AudioClip?> map) => Add(_hallAudioClips, map);
    public void SetHallAudioClips(List<AudioClip?> list) => Add(_hallAudioClips, list);
    public void SetHallAudioClip(AudioClip? clip) => Add(_hallAudioClips, [clip]);
    public void SetBattleAudioClips(Dictionary<string, AudioClip?> map) => Add(_battleAudioClips, map);
    public void SetBattleAudioClips(List<AudioClip?> list) => Add(_battleAudioClips, list);
    public void SetBattleAudioClip(AudioClip? clip) => Add(_battleAudioClips, [clip]);
    public void ClearHallAudioClips() => _hallAudioClips.Clear();
    public void ClearBattleAudioClips() => _battleAudioClips.Clear();

    /// <summary>Left for scripts to implement.</summary>
    public void AddStaticEvents() { }
    public void RemoveStaticEvents() { }

    protected override void OnCreated()
    {
        if (!StayIfFirst())
            return;
        RefreshAudioVolume();
        SignalBus.OnPlayAudio = PlayAudio;
        SignalBus.OnPlayAudioVolumeTime = PlayAudioVolumeTime;
        SignalBus.OnPlayAudioLoop = PlayAudioLoop;
        SignalBus.OnPlayAudioNonBreaking = PlayAudioNonBreaking;
        SignalBus.OnPlayAudioOnce = PlayAudioOnce;
        SignalBus.OnPlayAudioOnceVolume = OnPlayAudioOnceVolume;
        SignalBus.OnPauseAudio = PauseAudio;
        SignalBus.OnResumeAudio = ResumeAudio;
        SignalBus.OnStopAudio = StopAudio;
        SignalBus.OnMusicVolume1 = PlayBackMusic;
        SignalBus.OnPlayMusic = PlayBackMusic;
        SignalBus.OnStopMusic = StopBackMusic;
        SignalBus.OnPlayBattleRoleMusic = PlayBattleRoleMusic;
        SignalBus.OnLowerMusic = LowerBackMusic;
        SignalBus.OnHigherMusic = HigherBackMusic;
        AddStaticEvents();
    }

    private AudioClip? GetClip(string? audioName) => audioName == null ? null
        : _commonAudioClips.GetValueOrDefault(audioName) ?? _hallAudioClips.GetValueOrDefault(audioName) ?? _battleAudioClips.GetValueOrDefault(audioName);

    private static void Stop(Playing? playing, float seconds)
    {
        if (playing is not { IsStopping: false })
            return;
        playing.FadeOutSeconds = seconds;
        playing.Stop();
    }

    private static void Add(Dictionary<string, AudioClip> table, IEnumerable<AudioClip?> clips)
    {
        foreach (var clip in clips)
            if (clip != null)
                table[clip.Name] = clip;
    }

    private static void Add(Dictionary<string, AudioClip> table, Dictionary<string, AudioClip?> clips)
    {
        foreach (var (name, clip) in clips)
            if (clip != null)
                table[name] = clip;
    }
}

/// <summary>Marks the single place where sounds are heard.</summary>
public class AudioListenerSingle : OrrinSingleton<AudioListenerSingle>
{
    protected override void OnCreated() => StayIfFirst();
}
