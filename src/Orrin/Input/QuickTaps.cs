using System.Numerics;

namespace Orrin;

/// <summary>Quick taps in one place all mean what the first one hit. If something else is there by the second press of a double click,
/// such as the next price or a button that was behind a window, that press does nothing.</summary>
internal static class QuickTaps
{
    private const int StepsBetween = 30;

    private static long _firstAt, _lastAt = -StepsBetween, _changedAt;
    private static SceneObject? _target;
    private static Vector2 _place;

    /// <summary>A press that becomes a drag is no tap.</summary>
    public static void End() => _lastAt = -StepsBetween;

    /// <summary>Whether a press continues quick taps in its place. Then it is one of them.</summary>
    public static bool Continue(Vector2 place)
    {
        if (!IsNext(place))
            return false;
        _lastAt = Time.Step;
        return true;
    }

    /// <summary>Adds a press. True if it was meant for something that is no longer there. After a moment, players have noticed the
    /// change.</summary>
    public static bool IsStray(SceneObject? target, Vector2 place)
    {
        var now = Time.Step;
        if (!IsNext(place))
            (_firstAt, _changedAt) = (now, -StepsBetween);
        else if (target != _target)
            _changedAt = now;
        (_lastAt, _place, _target) = (now, place, target);
        if (target?.GetComponent<Button>() is not { } button)
            return false;
        // The button may be the same, but do something else since the first tap.
        var changedAt = button.ChangedAt > _firstAt ? Math.Max(_changedAt, button.ChangedAt) : _changedAt;
        return now - changedAt < StepsBetween;
    }

    private static bool IsNext(Vector2 place) =>
        Time.Step - _lastAt < StepsBetween && Vector2.Distance(place, _place) < PointerEvents.DragThreshold;

    /// <summary>Whether the button has changed its meaning since the second or later of several taps began.</summary>
    public static bool HasChanged(SceneObject target) => _firstAt < _lastAt && target.GetComponent<Button>()?.ChangedAt >= _lastAt;
}
