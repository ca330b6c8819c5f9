using System.Numerics;
using System.Text;
using Raylib_cs;

namespace Orrin;

/// Brings the window's mouse and keys to the logic, one step at a time.
internal sealed class WindowInput
{
    private static readonly (KeyboardKey Key, Key Means)[] KeyTable =
    [
        (KeyboardKey.Escape, Key.Back), (KeyboardKey.Enter, Key.Enter), (KeyboardKey.KpEnter, Key.Enter),
        (KeyboardKey.Backspace, Key.Backspace), (KeyboardKey.Delete, Key.Delete), (KeyboardKey.Left, Key.Left),
        (KeyboardKey.Right, Key.Right), (KeyboardKey.Home, Key.Home), (KeyboardKey.End, Key.End), (KeyboardKey.Tab, Key.Tab),
        (KeyboardKey.F1, Key.Debug),
    ];

    private readonly StringBuilder _typed = new();
    private readonly List<Key> _pressed = [];
    private bool _wasPressed;
    private float _wheel;

    /// After each look at the window, so that nothing is lost when several pictures pass without a step.
    public void Notice()
    {
        _wasPressed |= Raylib.IsMouseButtonPressed(MouseButton.Left);
        _wheel += Raylib.GetMouseWheelMove();
        foreach (var (key, means) in KeyTable)
            if (Raylib.IsKeyPressed(key) || Raylib.IsKeyPressedRepeat(key))
                _pressed.Add(means);
        if (Raylib.IsKeyPressed(KeyboardKey.Q) && !InputField.IsAnyFocused)
            _pressed.Add(Key.Back);
        if (Raylib.IsKeyPressed(KeyboardKey.V) && (Raylib.IsKeyDown(KeyboardKey.LeftControl) || Raylib.IsKeyDown(KeyboardKey.RightControl)
            || Raylib.IsKeyDown(KeyboardKey.LeftSuper)))
            _typed.Append(App.Clipboard);
        for (var c = Raylib.GetCharPressed(); c > 0; c = Raylib.GetCharPressed())
            _typed.Append(new Rune(c).ToString());
    }

    public void Read()
    {
        var scale = new Vector2(Screen.Width, Screen.Height) / new Vector2(Math.Max(1, Raylib.GetScreenWidth()), Math.Max(1, Raylib.GetScreenHeight()));
        var at = Raylib.GetMousePosition() * scale;
        Pointer.Feed(at with { Y = Screen.Height - at.Y }, Raylib.IsMouseButtonDown(MouseButton.Left) || _wasPressed, _wheel);
        Keys.Feed(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_pressed), _typed.Length == 0 ? "" : _typed.ToString());
        (_wasPressed, _wheel) = (false, 0f);
        _pressed.Clear();
        _typed.Clear();
    }
}
