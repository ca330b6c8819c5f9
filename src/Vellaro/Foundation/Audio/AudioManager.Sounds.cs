namespace Vellaro.Tools;

public partial class AudioManager
{
    public void PlayAudio(string audioName) => Play(audioName, 1f);
    public void PlayAudioVolumeTime(string audioName, float volume, float time) => Play(audioName, volume, from: time is > 0f and < 1f ? time : 0f);
    public void PlayAudioLoop(string audioName) => Play(audioName, 1f, loops: true);

    /// <summary>Does nothing while the sound is still playing.</summary>
    public void PlayAudioNonBreaking(string audioName)
    {
        if (_audioDict.TryGetValue(audioName, out var id) && AudioOut.Find(id) != null)
            return;
        if (Play(audioName, 1f) is { } playing)
            _audioDict[audioName] = playing.Id;
    }

    public void PlayAudioOnce(string audioName, float duration) => OnPlayAudioOnceVolume(audioName, duration, 1f);

    /// <summary>Does nothing if the sound was last played this way less than `duration` seconds ago.</summary>
    public void OnPlayAudioOnceVolume(string audioName, float duration, float volume)
    {
        if (_audioTimeDict.TryGetValue(audioName, out var last) && Time.Now - last <= duration)
            return;
        if (Play(audioName, volume) != null)
            _audioTimeDict[audioName] = Time.Now;
    }

    public void PauseAudio(string audioName) => FindSound(audioName)?.Pause();
    public void ResumeAudio(string audioName) => FindSound(audioName)?.Resume();
    public void StopAudio(string audioName) => Stop(FindSound(audioName), SecondsToStop);

    private Playing? Play(string audioName, float volume, bool loops = false, float from = 0f) =>
        GetClip(audioName) is { } clip ? AudioOut.Play(clip, volume, loops, from) : null;

    private Playing? FindSound(string audioName) => GetClip(audioName) is { } clip ? AudioOut.Find(clip, false) : null;
}
