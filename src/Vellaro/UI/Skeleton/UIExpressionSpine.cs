using System.Collections;

namespace Vellaro.Tools;

/// <summary>The duration of an animation, and its name in the figure if that differs.</summary>
public class SpineAnimationDurationPair
{
    public string Name = "";
    public float Duration;
    public string uniformName = "";
}

/// <summary>An animated UI figure, controlled by animation names.</summary>
public class UIExpressionSpine : Component
{
    [Field] private Figure? _spine;
    [Field] private string m_defaultAnimation = "animation1";
    [Field] private List<SpineAnimationDurationPair> m_spineAnimationPairs = [];

    public Figure? Spine => _spine.OrNone();

    /// <summary>A figure is its own skeleton.</summary>
    public Figure? Skeleton => Spine;

    public string GetUniformAnimationName(string animationName)
    {
        if (m_spineAnimationPairs.Find(p => p.Name == animationName) is not { } pair)
            return animationName;
        if (string.IsNullOrEmpty(pair.uniformName))
            pair.uniformName = animationName;
        return pair.uniformName;
    }

    public bool IsAnimationEnable(string animationName)
    {
        if (!_spine.Alive())
            return false;
        if (_spine.FindAnimation(animationName) != null)
            return true;
        VLDebug.LogError($"{_spine.Object.Name} no animation:{animationName}");
        return false;
    }

    public void PlayAnim(string anim, bool isLoop) =>
        Routines.Start(NextFrame(GetUniformAnimationName(anim), name => _spine!.SetAnimation(0, name, isLoop)));

    public void AddAnim(string anim, bool isLoop, float delay) =>
        StartRoutine(NextFrame(GetUniformAnimationName(anim), name => _spine!.AddAnimation(0, name, isLoop, delay)));

    public void ClearAnim()
    {
        _spine.OrNone()?.ClearTracks();
        StopAllRoutines();
    }

    public void SetFlipX(bool flip)
    {
        if (_spine.Alive())
            _spine.FlipX = flip;
    }

    public float GetDuration(string anim)
    {
        var name = GetUniformAnimationName(anim);
        return (m_spineAnimationPairs.Find(p => p.Name == name) ?? m_spineAnimationPairs.Find(p => p.Name == anim))?.Duration ?? 0f;
    }

    protected override void OnStarted()
    {
        if (!_spine.Alive())
            return;
        _spine.SetToSetupPose();
        _spine.ClearTracks();
        var name = GetUniformAnimationName(m_defaultAnimation);
        if (IsAnimationEnable(name))
            _spine.SetAnimation(0, name, true);
    }

    private IEnumerator NextFrame(string name, Action<string> play)
    {
        yield return null;
        if (IsAnimationEnable(name))
            play(name);
    }
}
