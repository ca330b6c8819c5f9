using System.Numerics;
using System.Text;

namespace Orrin;

/// A line of text that can be written into, once it was pressed.
public class InputField : Component, IPointerHandler
{
    private const int BlinkSteps = 30;

    private int _caret;
    private long _caretMovedAt;
    private Image? _caretMark;
    private string _textBefore = "";

    /// Shows the text; its own text is overwritten.
    [Field] public Label? Label;

    /// Shows while there is no text.
    [Field] public SceneObject? Placeholder;
    [Field] private string _text = "";
    [Field] public int MaxLength;
    [Field] public bool Interactable = true;

    /// Shows a dot for each character.
    [Field] public bool IsSecret;

    /// With every change by the player or by `Text`.
    public event Action<string>? Changed;

    /// When the player leaves the field, by Enter too.
    public event Action<string>? Ended;

    /// Enter was pressed.
    public event Action<string>? Submitted;

    public static bool IsAnyFocused { get; private set; }

    public PointerSignal Handles => PointerSignal.Select | PointerSignal.Deselect | PointerSignal.Down | PointerSignal.Click;
    public bool IsFocused { get; private set; }

    public string Text
    {
        get => _text;
        set
        {
            if (value == _text)
                return;
            SetWithoutNotify(value);
            Guard.Run(Changed, _text);
        }
    }

    public void SetWithoutNotify(string text)
    {
        _text = MaxLength > 0 && text.Length > MaxLength ? text[..MaxLength] : text;
        _caret = Math.Min(_caret, _text.Length);
        ShowText();
    }

    public void Focus() => PointerEvents.Select(Object);

    public void Unfocus()
    {
        if (IsFocused)
            PointerEvents.Select(null);
    }

    public virtual void OnPointer(PointerSignal signal, PointerEvent e)
    {
        switch (signal)
        {
            case PointerSignal.Select when Interactable && CanvasGroup.Allows(Transform):
                SetFocus(true);
                _textBefore = _text;
                MoveCaret(_text.Length);
                break;
            case PointerSignal.Deselect:
                EndWriting();
                break;
            case PointerSignal.Down when IsFocused:
                MoveCaret(CaretAt(e.World));
                break;
        }
    }

    protected override void OnEnabled() => ShowText();

    /// Signals no longer reach what is hidden.
    protected override void OnDisabled()
    {
        Unfocus();
        EndWriting();
    }

    protected override void OnUpdate()
    {
        if (!IsFocused)
            return;
        foreach (var rune in Keys.Typed.EnumerateRunes())
            if (!Rune.IsControl(rune) && (MaxLength <= 0 || _text.Length + rune.Utf16SequenceLength <= MaxLength))
                Replace(_caret, 0, rune.ToString());
        if (Keys.IsPressed(Key.Backspace) && _caret > 0)
            Replace(Before(_caret), _caret - Before(_caret), "");
        if (Keys.IsPressed(Key.Delete) && _caret < _text.Length)
            Replace(_caret, After(_caret) - _caret, "");
        if (Keys.IsPressed(Key.Left))
            MoveCaret(Before(_caret));
        if (Keys.IsPressed(Key.Right))
            MoveCaret(After(_caret));
        if (Keys.IsPressed(Key.Home))
            MoveCaret(0);
        if (Keys.IsPressed(Key.End))
            MoveCaret(_text.Length);
        if (Keys.IsPressed(Key.Back))
            Text = _textBefore;
        if (Keys.IsPressed(Key.Enter))
            Guard.Run(Submitted, _text);
        if (Keys.IsPressed(Key.Enter) || Keys.IsPressed(Key.Back))
            Unfocus();
        ShowCaret();
    }

    private void EndWriting()
    {
        if (!IsFocused)
            return;
        SetFocus(false);
        _caretMark.OrNone()?.Object.SetActive(false);
        Guard.Run(Ended, _text);
    }

    private void SetFocus(bool isFocused) => IsFocused = IsAnyFocused = isFocused;

    private int Before(int at) => Math.Max(0, at - (at > 1 && char.IsLowSurrogate(_text[at - 1]) ? 2 : 1));
    private int After(int at) => Math.Min(_text.Length, at + (at < _text.Length && char.IsHighSurrogate(_text[at]) ? 2 : 1));

    private void Replace(int at, int length, string by)
    {
        var text = _text.Remove(at, length).Insert(at, by);
        MoveCaret(at + by.Length);
        Text = text;
    }

    private void MoveCaret(int to) => (_caret, _caretMovedAt) = (to, Time.Step);

    private void ShowText()
    {
        Placeholder.OrNone()?.SetActive(_text == "");
        if (Label.OrNone() is not { } label)
            return;
        label.IsRich = false;
        label.Wraps = false;
        label.Text = IsSecret ? new string('•', _text.Length) : _text;
    }

    /// The place of the caret nearest to a point of the world.
    private int CaretAt(Vector3 world)
    {
        if (Label.OrNone() is not { } label)
            return _text.Length;
        var x = label.Transform.ToLocalPoint(world).X - label.Rect!.Min.X;
        foreach (ref readonly var c in label.Characters)
            if (x < c.Position.X + c.Advance / 2f)
                return c.Index;
        return _text.Length;
    }

    private void ShowCaret()
    {
        if (Label.OrNone() is not { Rect: { } rect } label)
            return;
        if (!_caretMark.Alive())
        {
            var mark = new SceneObject("caret", rect, ui: true);
            _caretMark = mark.AddComponent<Image>();
            _caretMark.CatchesPointer = false;
        }
        _caretMark!.Object.SetActive(IsFocused && (Time.Step - _caretMovedAt) / BlinkSteps % 2 == 0);
        _caretMark.Color = label.Color;
        var characters = label.Characters;
        var x = characters.Length == 0 ? rect.Width * (int)label.Align / 2f
            : characters[^1].Position.X + characters[^1].Advance;
        foreach (ref readonly var c in characters)
            if (c.Index >= _caret)
            {
                x = c.Position.X;
                break;
            }
        var caret = _caretMark.Rect!;
        caret.SizeDelta = new Vector2(4f, label.FontSize * 1.1f);
        caret.LocalPosition = new Vector3(rect.Min.X + x, (rect.Min.Y + rect.Max.Y) / 2f, 0f);
    }
}
