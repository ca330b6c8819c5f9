namespace Orrin;

/// <summary>Plays named clips on an object, without states or triggers. An unknown name does nothing.</summary>
public sealed class ClipPlayer : Component
{
    private Playback? _playback;
    private Pose? _pose;

    [Field] public ClipSet Clips = ClipSet.Empty;

    /// <summary>Plays automatically whenever the object becomes active; empty for none.</summary>
    [Field] public string PlayOnEnable = "Default";
    [Field] public float Speed = 1f;

    public event Action<ClipEvent>? EventFired;
    public event Action<string>? Ended;

    public string Current => _playback?.Clip?.Name ?? "";
    public bool IsPlaying(string name) => _playback is { Clip: { } clip, HasEnded: false } && clip.Name == name;
    public bool Has(string name) => Clips.Find(name) != null;
    public float Length(string name) => Clips.Find(name)?.Length ?? 0f;

    public void Play(string name, bool? loops = null)
    {
        if (Clips.Find(name) is not { } clip)
            return;
        _pose ??= new Pose(Object);
        _playback ??= new Playback(_pose, e => EventFired?.Invoke(e));
        _playback.Start(clip, loops);
    }

    public void Stop() => _playback?.Stop();

    protected override void OnEnabled()
    {
        if (PlayOnEnable != "")
            Play(PlayOnEnable);
    }

    protected override void OnUpdate()
    {
        if (_playback?.Advance(Speed) != true || !_playback.HasEnded)
            return;
        var ended = _playback.Clip!;
        Guard.Run(Ended, ended.Name);
        if (_playback.Clip == ended && _playback.HasEnded && ended.Next != "")
            Play(ended.Next);
    }
}
