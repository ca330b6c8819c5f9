using System.Numerics;

namespace Orrin;

public enum TouchPhase
{
    Began,
    Moved,
    Stationary,
    Ended,
    Cancelled,
}

public readonly record struct Touch(int Finger, Vector2 Position, TouchPhase Phase);

/// <summary>The state of the pointing devices in this step. Positions are in pixels from the lower left. Mouse and finger share the
/// primary press; raw touches are kept separate.</summary>
public static class Pointer
{
    private static readonly List<Touch> Raw = [];

    public static IReadOnlyList<Touch> Touches => Raw;
    public static Vector2 Position { get; private set; }
    public static bool IsDown { get; private set; }

    /// <summary>The primary press in this step; null while nothing is pressed or released.</summary>
    public static Touch? Press { get; private set; }
    public static float Wheel { get; private set; }

    /// <summary>Called once per step by whatever reads the devices: the window, or a test.</summary>
    public static void Feed(Vector2 position, bool isDown, float wheel = 0f, IEnumerable<Touch>? touches = null)
    {
        TouchPhase? phase = (IsDown, isDown) switch
        {
            (false, true) => TouchPhase.Began,
            (true, false) => TouchPhase.Ended,
            (true, true) => position == Position ? TouchPhase.Stationary : TouchPhase.Moved,
            _ => null,
        };
        Press = phase is { } p ? new Touch(0, position, p) : null;
        (Position, IsDown, Wheel) = (position, isDown, wheel);
        Raw.Clear();
        if (touches != null)
            Raw.AddRange(touches);
    }
}

public enum Key
{
    Back,
    Enter,
    Backspace,
    Delete,
    Left,
    Right,
    Home,
    End,
    Tab,
    Debug,
    SelectAll,
    Copy,
    Cut,
}

public static class Keys
{
    private static readonly HashSet<Key> Pressed = [];

    /// <summary>Whether the key went down or repeated in this step.</summary>
    public static bool IsPressed(Key key) => Pressed.Contains(key);
    public static string Typed { get; private set; } = "";

    /// <summary>While this is held, moving the caret selects text.</summary>
    public static bool IsShiftDown { get; private set; }

    public static void Feed(ReadOnlySpan<Key> pressed, string typed = "", bool isShiftDown = false)
    {
        IsShiftDown = isShiftDown;
        Pressed.Clear();
        foreach (var key in pressed)
            Pressed.Add(key);
        Typed = typed;
    }
}
