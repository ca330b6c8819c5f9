/*
 * Declares the slots for requests about music and sound effects; nothing is played here. They are
 * plain Actions, so a sender gets no result back, and a slot without listeners is null and must be
 * raised with `?.Invoke`.
 */
namespace Vellaro.Match3;

public static partial class SignalBus
{
    // Audio
    public static Action? OnMusicVolume1;
    public static Action<string>? OnPlayMusic;
    public static Action? OnStopMusic;
    public static Action<string>? OnPlayBattleRoleMusic;
    public static Action? OnLowerMusic;
    public static Action? OnHigherMusic;
    public static Action<string>? OnPlayAudio;
    public static Action<string, float, float>? OnPlayAudioVolumeTime;
    public static Action<string>? OnPlayAudioLoop;
    public static Action<string>? OnPlayAudioNonBreaking;
    public static Action<string, float>? OnPlayAudioOnce;
    public static Action<string, float, float>? OnPlayAudioOnceVolume;
    public static Action<string>? OnPauseAudio;
    public static Action<string>? OnResumeAudio;
    public static Action<string>? OnStopAudio;
}
