using System.Collections;

namespace Vellaro.Tools;

/// <summary>The box that opens over won coins.</summary>
public class UICoinsBoxSpine : Component
{
    [Field] private Figure? _spine;

    public void Init()
    {
        _spine.OrNone()?.SetToSetupPose();
        _spine.OrNone()?.ClearTracks();
    }

    public void PlayAnim(string anim, bool isLoop) => Routines.Start(NextFrame(() => _spine.OrNone()?.SetAnimation(0, anim, isLoop)));
    public void AddAnim(string anim, bool isLoop, float delay) => StartRoutine(NextFrame(() => _spine.OrNone()?.AddAnimation(0, anim, isLoop, delay)));

    public void ClearAnim()
    {
        StopAllRoutines();
        _spine.OrNone()?.ClearTrack(0);
    }

    protected override void OnStarted() => Init();

    private static IEnumerator NextFrame(Action play)
    {
        yield return null;
        play();
    }
}
