namespace Vellaro.Tools;

public partial class AudioManager
{
    private Playing? BackMusic => AudioOut.Find(_backMusicId);

    /// <summary>Once a battle is decided, the lobby's music takes over.</summary>
    private AudioClip? SceneClip => GetClip(SceneName == "MainPage" ? MenuMusic
        : !_battleBgMusicScenes.Contains(SceneName) ? null : BattleInfo.EndInfo == null ? BattleMusic : MenuMusic);

    /// <summary>The scene's own music.</summary>
    public void PlayBackMusic()
    {
        if (SceneClip is not { } clip)
        {
            _backMusicId = DefaultInt;
            VLDebug.LogWarning($"{SceneName} Scene Back Music Clip is null or has been destroyed");
            return;
        }
        if (AudioOut.Find(clip, true) is { IsStopping: false } music)
        {
            _backMusicId = music.Id;
            music.Volume = 1f;
            music.Resume();
            return;
        }
        StartMusic(clip, 1f);
    }

    public void PlayBackMusic(string audioName)
    {
        if (GetClip(audioName) is { } clip)
            StartMusic(clip, audioName is MenuMusic or BattleMusic ? NamedShare : 1f);
    }

    public void StopBackMusic()
    {
        var music = BackMusic ?? (SceneClip is { } clip ? AudioOut.Find(clip, true) : null);
        _backMusicId = DefaultInt;
        Stop(music, SecondsToStopMusic);
        StopTheme();
    }

    public void PauseMusic(string audioName) => FindMusic(audioName)?.Pause();
    public void ResumeMusic(string audioName) => FindMusic(audioName)?.Resume();

    /// <summary>A character's theme, over the lowered battle music.</summary>
    public void PlayBattleRoleMusic(string musicName)
    {
        if (_battleAudioClips.GetValueOrDefault(musicName) is not { } clip)
            return;
        StopTheme();
        _battleRoleMusicId = AudioOut.PlayMusic(clip)?.Id ?? DefaultInt;
    }

    public void LowerBackMusic() => SetBackVolume(LoweredShare);

    public void HigherBackMusic()
    {
        StopTheme();
        SetBackVolume(1f);
    }

    private void StopTheme()
    {
        Stop(AudioOut.Find(_battleRoleMusicId), SecondsToStopTheme);
        _battleRoleMusicId = DefaultInt;
    }

    /// <summary>Only one piece plays at a time: the previous one fades out.</summary>
    private void StartMusic(AudioClip clip, float volume)
    {
        Stop(BackMusic, SecondsToStopMusic);
        _backMusicId = AudioOut.PlayMusic(clip, volume)?.Id ?? DefaultInt;
    }

    private void SetBackVolume(float volume)
    {
        if (BackMusic is { } music)
            music.Volume = volume;
    }

    private Playing? FindMusic(string audioName) => GetClip(audioName) is { } clip ? AudioOut.Find(clip, true) : null;
}
