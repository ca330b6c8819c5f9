using System.Numerics;

namespace Orrin;

/// <summary>What can happen to an interface object under the pointer. One press sends: down, drag may start, drag begin, drags, up,
/// click, drag end.</summary>
[Flags]
public enum PointerSignal
{
    None = 0,
    Enter = 1,
    Exit = 2,
    Down = 4,
    Up = 8,

    /// <summary>Released over the object that took the press.</summary>
    Click = 16,
    DragMayStart = 32,
    DragBegin = 64,
    Drag = 128,
    DragEnd = 256,
    Scroll = 512,

    /// <summary>The object was pressed and now receives keys; `Deselect` is sent when it no longer does.</summary>
    Select = 1024,
    Deselect = 2048,

    AllDrags = DragMayStart | DragBegin | Drag | DragEnd,
}

/// <summary>A component that responds to the pointer. Each signal goes to the graphic that was hit or, if nothing there handles it,
/// to the nearest object above that does.</summary>
public interface IPointerHandler
{
    PointerSignal Handles { get; }
    void OnPointer(PointerSignal signal, PointerEvent e);
}

/// <summary>Decides for each press whether the graphic on the same object catches it or lets it through to what is below.</summary>
public interface IPointerFilter
{
    bool Catches(PointerEvent e);
}

/// <summary>One press, or a hovering pointer. Positions are in pixels from the lower left.</summary>
public sealed class PointerEvent
{
    public Vector2 Position { get; internal set; }

    /// <summary>Since the last step.</summary>
    public Vector2 Delta { get; internal set; }
    public Vector2 PressPosition { get; internal set; }
    public float Wheel { get; internal set; }
    public bool IsDragging { get; internal set; }

    /// <summary>The object that was hit.</summary>
    public SceneObject? Hit { get; internal set; }
    public Camera? Camera => Camera.Main;

    /// <summary>The point in the world under the pointer.</summary>
    public Vector3 World => View.ScreenToWorld(Position);
}
