namespace Vellaro.Common;

/// <summary>Reports when each clip of an animated object starts, is half over and ends, without needing such events in the clips.</summary>
public class AnimationEventBuilder : Component
{
    /// <summary>Clips are shared by all copies of an object: the first builder adds the events and the last one removes them.</summary>
    private static readonly Dictionary<Clip, (ClipEvent[] Events, int Users)> existedClips = [];

    private readonly List<Clip> clips = [];
    private Animator? animator;

    /// <summary>Passes the clip's name.</summary>
    public Action<string>? OnEnd;

    protected override void OnStarted()
    {
        animator = GetComponent<Animator>();
        if (animator == null)
            return;
        animator.EventFired += OnFired;
        clips.AddRange(animator.Clips.Clips);
        foreach (var clip in clips)
            AddEvents(clip);
    }

    protected override void OnDestroyed()
    {
        if (animator != null)
            animator.EventFired -= OnFired;
        foreach (var clip in clips)
            RemoveEvents(clip);
    }

    // Left for scripts to implement.
    private void StartEvent(string clipName) { }
    private void HalfEvent(string clipName) { }

    private void EndEvent(string clipName) => OnEnd?.Invoke(clipName);

    private void OnFired(ClipEvent e)
    {
        switch (e.Function)
        {
            case nameof(StartEvent):
                StartEvent(e.Text);
                break;
            case nameof(HalfEvent):
                HalfEvent(e.Text);
                break;
            case nameof(EndEvent):
                EndEvent(e.Text);
                break;
        }
    }

    private static void AddEvents(Clip clip)
    {
        if (existedClips.TryGetValue(clip, out var known))
        {
            existedClips[clip] = (known.Events, known.Users + 1);
            return;
        }
        ClipEvent[] events =
        [
            new(nameof(StartEvent), clip.Name, 0f),
            new(nameof(HalfEvent), clip.Name, clip.Length * 0.5f),
            new(nameof(EndEvent), clip.Name, clip.Length),
        ];
        clip.Events.AddRange(events);
        existedClips[clip] = (events, 1);
    }

    private static void RemoveEvents(Clip clip)
    {
        var (events, users) = existedClips[clip];
        if (users > 1)
        {
            existedClips[clip] = (events, users - 1);
            return;
        }
        existedClips.Remove(clip);
        clip.Events.RemoveAll(e => events.Contains(e, ReferenceEqualityComparer.Instance));
    }
}

/// <summary>Empty, but scripts may add behaviour.</summary>
public class CSModelManager : Singleton<CSModelManager>;

/// <summary>The row shown while more of the team's chat is loading; its script moves it.</summary>
public class UITeamChatLoadItem : Component
{
    [Field] public SceneObject? mRoot;
    [Field] public Label? mText;
    [Field] public SceneObject? mArrow;
    [Field] public SceneObject? mWaitingIcon;
    [Field] public UIRect? mRect;
}
