namespace Orrin;

/// <summary>A cut-out figure: the parts below one object, moved by named animations on numbered tracks. Higher tracks are applied on
/// top of lower ones.</summary>
public sealed class Figure : Component
{
    private readonly SortedList<int, Track> _tracks = [];
    private Pose? _pose;

    [Field] public ClipSet Clips = ClipSet.Empty;
    [Field] public string DefaultAnimation = "idle";
    [Field] public float TimeScale = 1f;

    /// <summary>Raised with the track number and animation name at the end of an animation and of each loop.</summary>
    public event Action<int, string>? Completed;
    public event Action<ClipEvent>? EventFired;

    private Pose Pose => _pose ??= new Pose(Object);

    public Clip? FindAnimation(string name) => Clips.Find(name);
    public string Current(int track = 0) => _tracks.TryGetValue(track, out var t) ? t.Playback.Clip?.Name ?? "" : "";

    public void SetAnimation(int track, string name, bool loops)
    {
        if (FindAnimation(name) is not { } clip)
            return;
        var t = TrackOf(track);
        t.Queue.Clear();
        t.Playback.Start(clip, loops);
    }

    /// <summary>Plays after whatever is on the track, or after `delay` seconds if given.</summary>
    public void AddAnimation(int track, string name, bool loops, float delay = 0f)
    {
        if (FindAnimation(name) is not { } clip)
            return;
        var t = TrackOf(track);
        if (t.Playback.Clip == null && delay <= 0f)
            t.Playback.Start(clip, loops);
        else
            t.Queue.Enqueue((clip, loops, delay <= 0f ? -1 : Time.GameStep + Time.ToSteps(delay)));
    }

    public void ClearTrack(int track)
    {
        if (!_tracks.Remove(track, out var t))
            return;
        var clip = t.Playback.Clip;
        t.End();
        if (clip != null)
            Pose.Restore(clip);
    }

    public void ClearTracks()
    {
        foreach (var track in _tracks.Values)
            track.End();
        _tracks.Clear();
    }

    public void SetToSetupPose() => Pose.RestoreAll();

    public bool FlipX
    {
        get => Transform.LocalScale.X < 0f;
        set => Transform.LocalScale = Transform.LocalScale with { X = MathF.Abs(Transform.LocalScale.X) * (value ? -1f : 1f) };
    }

    public void SetColor(Color color)
    {
        foreach (var renderer in Object.GetComponentsInChildren<Renderer>(true))
            renderer.Color = color;
        foreach (var graphic in Object.GetComponentsInChildren<Graphic>(true))
            graphic.Color = color;
    }

    protected override void OnEnabled()
    {
        if (_tracks.Count == 0 && DefaultAnimation != "")
            SetAnimation(0, DefaultAnimation, true);
    }

    protected override void OnUpdate()
    {
        for (var i = 0; i < _tracks.Count; i++)
        {
            var (number, track) = (_tracks.Keys[i], _tracks.Values[i]);
            var clip = track.Playback.Clip;
            var ended = track.Playback.Advance(TimeScale);
            if (ended && clip != null)
                Completed?.Invoke(number, clip.Name);
            if (track.Queue.TryPeek(out var next) && (next.At < 0 ? ended || track.Playback.HasEnded || clip == null : Time.GameStep >= next.At)
                && ReferenceEquals(track.Playback.Clip, clip))
            {
                track.Queue.Dequeue();
                track.Playback.Start(next.Clip, next.Loops);
            }
            else if (track.Playback.HasEnded && track.Playback.Clip == clip && clip is { Next: { Length: > 0 } after } && FindAnimation(after) is { } then)
                track.Playback.Start(then);
        }
    }

    private Track TrackOf(int number)
    {
        if (!_tracks.TryGetValue(number, out var track))
            _tracks[number] = track = new Track(new Playback(Pose, e => EventFired?.Invoke(e)));
        return track;
    }

    private sealed record Track(Playback Playback)
    {
        public Queue<(Clip Clip, bool Loops, long At)> Queue { get; } = new();

        public void End()
        {
            Queue.Clear();
            Playback.Stop();
        }
    }
}
