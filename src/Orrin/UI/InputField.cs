/*
 * Edits a string from pointer signals and typed keys, and shows it through a Label with two marks
 * for caret and selection. OnPointer takes and drops the focus and moves the caret; OnUpdate,
 * while focused, applies the step's typing, editing and movement keys in that order, then Back and
 * Enter, then places the marks. Typing and deleting go through Replace to Text, which cuts to
 * MaxLength, rewrites the label and raises Changed. Caret and anchor are UTF-16 indices into the
 * text, and the label's character indices must match them.
 */
using System.Numerics;
using System.Text;

namespace Orrin;

/// <summary>A text that can be edited once it is pressed. That press selects all of it, so that typing replaces it.</summary>
public class InputField : Component, IPointerHandler
{
    private const int BlinkSteps = 30;

    // Relative to the baseline, as fractions of the font size.
    private const float MiddleOfLine = 0.36f, BelowLine = -0.265f;

    private static readonly Color SelectionColor = new(0.25f, 0.55f, 1f, 0.35f);

    private int _caret;

    /// <summary>The other end of the selection; equal to the caret if nothing is selected.</summary>
    private int _anchor;
    private long _caretMovedAt;
    private Image? _caretMark, _selectionMark;
    /// <summary>
    /// The step in which the focus came: a press in that same step selects all instead of placing
    /// the caret, and that step's keys are ignored.
    /// </summary>
    private long _focusedAt = -1;
    /// <summary>
    /// Set by Focus and cleared just before Submitted is raised, so afterwards it tells whether a
    /// handler asked to go on.
    /// </summary>
    private bool _goesOn;
    private string _textBefore = "";

    /// <summary>Displays the text; the label's own text is overwritten.</summary>
    [Field] public Label? Label;

    /// <summary>Shown while there is no text.</summary>
    [Field] public SceneObject? Placeholder;
    [Field] private string _text = "";
    /// <summary>
    /// In UTF-16 units, so an emoji usually takes two or more; 0 or less sets no limit.
    /// </summary>
    [Field] public int MaxLength;
    [Field] public bool Interactable = true;

    /// <summary>Continues on the next line when one is full.</summary>
    [Field] public bool Wraps;

    /// <summary>Shows a dot for each character.</summary>
    [Field] public bool IsSecret;

    /// <summary>Raised whenever the player or `Text` changes the text.</summary>
    public event Action<string>? Changed;

    /// <summary>Raised when the player leaves the field, including with Enter.</summary>
    public event Action<string>? Ended;

    /// <summary>Raised when Enter is pressed. A handler that requests the focus again lets the player keep writing.</summary>
    public event Action<string>? Submitted;

    public static bool IsAnyFocused { get; private set; }

    public PointerSignal Handles => PointerSignal.Select | PointerSignal.Deselect | PointerSignal.Down
        | PointerSignal.Click | PointerSignal.AllDrags;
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
        // A caret at the end stays at the end, so that the player can go on typing.
        var wasAtEnd = _caret == _text.Length && !HasSelection;
        _text = MaxLength > 0 && text.Length > MaxLength ? text[..MaxLength] : text;
        (_caret, _anchor) = wasAtEnd ? (_text.Length, _text.Length) : (Math.Min(_caret, _text.Length), Math.Min(_anchor, _text.Length));
        ShowText();
    }

    public void Focus()
    {
        _goesOn = true;
        PointerEvents.Select(Object);
    }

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
                _focusedAt = Time.Step;
                MoveCaret(_text.Length);
                break;
            case PointerSignal.Deselect:
                EndWriting();
                break;
            case PointerSignal.Down when IsFocused && _focusedAt == Time.Step:
                SelectAll();
                break;
            case PointerSignal.Down when IsFocused:
                MoveCaret(CaretAt(e.World));
                break;
            // Drops the selection left by the first press, so that the drag selects from here
            // instead of from the start of the text.
            case PointerSignal.DragBegin when IsFocused && HasSelection:
                MoveCaret(CaretAt(e.World));
                break;
            case PointerSignal.Drag when IsFocused:
                MoveCaret(CaretAt(e.World), true);
                break;
        }
    }

    protected override void OnEnabled() => ShowText();

    /// <summary>Hidden objects receive no more signals, so editing has to end here.</summary>
    protected override void OnDisabled()
    {
        // This may already end the editing through Deselect; EndWriting then finds no focus and
        // returns, so Ended is not raised twice.
        Unfocus();
        EndWriting();
    }

    protected override void OnUpdate()
    {
        // What is pressed in the same step led here: Enter on a button, perhaps.
        if (!IsFocused || _focusedAt == Time.Step)
            return;
        // The selected part is subtracted as it is about to be replaced: with MaxLength 5, the
        // text "hello" and "ell" selected, one more letter gives 5 - 3 + 1 = 3 and is taken.
        foreach (var rune in Keys.Typed.EnumerateRunes())
            if (FontFallback.CanShow(rune) && (MaxLength <= 0 || _text.Length - Selected.Length + rune.Utf16SequenceLength <= MaxLength))
                ReplaceSelected(rune.ToString());
        if (Keys.IsPressed(Key.SelectAll))
            SelectAll();
        // Has to run before the removal below, which empties the selection. A secret text is
        // neither copied nor cut.
        if ((Keys.IsPressed(Key.Copy) || Keys.IsPressed(Key.Cut)) && HasSelection && !IsSecret)
            App.Clipboard = Selected;
        var isCut = Keys.IsPressed(Key.Cut) && !IsSecret;
        if (HasSelection && (isCut || Keys.IsPressed(Key.Backspace) || Keys.IsPressed(Key.Delete)))
            ReplaceSelected("");
        else if (Keys.IsPressed(Key.Backspace) && _caret > 0)
            Replace(Before(_caret), _caret - Before(_caret), "");
        else if (Keys.IsPressed(Key.Delete) && _caret < _text.Length)
            Replace(_caret, After(_caret) - _caret, "");
        // Without Shift a selection collapses to its near end: with 2 to 5 selected, Left goes to
        // 2 and Right to 5, not one further.
        if (Keys.IsPressed(Key.Left))
            MoveCaret(HasSelection && !Keys.IsShiftDown ? From : Before(_caret), Keys.IsShiftDown);
        if (Keys.IsPressed(Key.Right))
            MoveCaret(HasSelection && !Keys.IsShiftDown ? To : After(_caret), Keys.IsShiftDown);
        if (Keys.IsPressed(Key.Home))
            MoveCaret(0, Keys.IsShiftDown);
        if (Keys.IsPressed(Key.End))
            MoveCaret(_text.Length, Keys.IsShiftDown);
        // Comes after the edits, so it takes back this step's as well.
        if (Keys.IsPressed(Key.Back))
            Text = _textBefore;
        _goesOn = false;
        if (Keys.IsPressed(Key.Enter))
            Guard.Run(Submitted, _text);
        if (Keys.IsPressed(Key.Enter) && !_goesOn || Keys.IsPressed(Key.Back))
            Unfocus();
        ShowCaret();
    }

    private void EndWriting()
    {
        if (!IsFocused)
            return;
        // The focus goes first, so that a handler of Ended that disables the field does not raise
        // Ended again.
        SetFocus(false);
        _caretMark.OrNone()?.Object.SetActive(false);
        _selectionMark.OrNone()?.Object.SetActive(false);
        Guard.Run(Ended, _text);
    }

    public void SelectAll()
    {
        // MoveCaret sets both ends, so the anchor has to follow it.
        MoveCaret(_text.Length);
        _anchor = 0;
    }

    private int From => Math.Min(_anchor, _caret);
    private int To => Math.Max(_anchor, _caret);
    private bool HasSelection => _anchor != _caret;
    private string Selected => _text[From..To];

    /// <summary>
    /// The static flag is shared by all fields, so one field must lose the focus before the next
    /// gains it, or it would clear the flag for the new one.
    /// </summary>
    private void SetFocus(bool isFocused) => IsFocused = IsAnyFocused = isFocused;

    /// <summary>
    /// Steps over a surrogate pair as a whole, so that no half is left behind: with a pair at 3 and
    /// 4, Before(5) is 3 and After(3) is 5.
    /// </summary>
    private int Before(int at) => Math.Max(0, at - (at > 1 && char.IsLowSurrogate(_text[at - 1]) ? 2 : 1));
    private int After(int at) => Math.Min(_text.Length, at + (at < _text.Length && char.IsHighSurrogate(_text[at]) ? 2 : 1));

    private void Replace(int at, int length, string by)
    {
        var text = _text.Remove(at, length).Insert(at, by);
        MoveCaret(at + by.Length);
        Text = text;
    }

    private void ReplaceSelected(string by) => Replace(From, To - From, by);

    private void MoveCaret(int to, bool selects = false) =>
        (_caret, _anchor, _caretMovedAt) = (to, selects ? _anchor : to, Time.Step);

    private void ShowText()
    {
        Placeholder.OrNone()?.SetActive(_text == "");
        if (Label.OrNone() is not { } label)
            return;
        (label.IsRich, label.IsWritten) = (false, true);
        label.Wraps = Wraps;
        // One dot for each UTF-16 unit keeps the label's indices equal to those of the text.
        label.Text = IsSecret ? new string('•', _text.Length) : _text;
    }

    /// <summary>The caret position nearest to a point in the world.</summary>
    private int CaretAt(Vector3 world)
    {
        if (Label.OrNone() is not { } label)
            return _text.Length;
        var (x, y) = (label.Transform.ToLocalPoint(world).X - label.Rect!.Min.X, label.Transform.ToLocalPoint(world).Y - label.Rect.Max.Y);
        var characters = label.Characters;
        // Starts from the last line and takes the topmost one whose lower edge lies below the
        // point, so a point under the text hits the last line.
        var line = characters.Length == 0 ? 0 : characters[^1].Line;
        foreach (ref readonly var c in characters)
            if (c.Line < line && y > c.Position.Y + c.Size * BelowLine)
                line = c.Line;
        // The caret goes before the first character whose middle is right of the point: for one at
        // 20 with advance 10, x = 24 gives its index and 26 goes on to the next. Past the line's
        // end, the next line's first character is taken.
        foreach (ref readonly var c in characters)
            if (c.Line > line || c.Line == line && x < c.Position.X + c.Advance / 2f)
                return c.Index;
        return _text.Length;
    }

    private void ShowCaret()
    {
        if (Label.OrNone() is not { Rect: { } rect } label)
            return;
        _selectionMark = Mark(_selectionMark, "selection", rect, SelectionColor, HasSelection);
        // Counted from the last move, steps 0 to 29 show the caret and 30 to 59 hide it, so it is
        // visible right after a move.
        _caretMark = Mark(_caretMark, "caret", rect, label.Color, (Time.Step - _caretMovedAt) / BlinkSteps % 2 == 0);
        var (from, to, at) = (PlaceOf(From), PlaceOf(To), PlaceOf(_caret));
        // A selection over several lines is shown as whole lines.
        var isOneLine = from.Y == to.Y;
        Put(_selectionMark, isOneLine ? (from + to) / 2f : new Vector2(rect.Width / 2f, (from.Y + to.Y) / 2f), isOneLine ? to.X - from.X : rect.Width, from.Y - to.Y);
        Put(_caretMark, at, 4f, 0f);

        // Takes the left edge of the first character at or after the index, else the right edge of
        // the last. Without characters the label's alignment decides: a value of 1 gives half the
        // width.
        Vector2 PlaceOf(int index)
        {
            var characters = label.Characters;
            foreach (ref readonly var c in characters)
                if (c.Index >= index)
                    return Middle(c, 0f);
            return characters.Length == 0 ? new Vector2(rect.Width * (int)label.Align / 2f, -rect.Height / 2f) : Middle(characters[^1], characters[^1].Advance);
        }

        static Vector2 Middle(in TextCharacter c, float x) => new(c.Position.X + x, c.Position.Y + c.Size * MiddleOfLine);

        void Put(Image mark, Vector2 middle, float width, float moreHeight)
        {
            mark.Rect!.SizeDelta = new Vector2(width, label.FontSize * 1.1f + moreHeight);
            mark.Rect.LocalPosition = new Vector3(rect.Min.X + middle.X, rect.Max.Y + middle.Y, 0f);
        }
    }

    private Image Mark(Image? mark, string name, UIRect parent, Color color, bool isShown)
    {
        // Made when first needed, and again if it was destroyed. It must not catch the pointer, or
        // it would take presses meant for the field.
        if (!mark.Alive())
        {
            mark = new SceneObject(name, parent, ui: true).AddComponent<Image>();
            mark.CatchesPointer = false;
        }
        mark.Color = color;
        mark.Object.SetActive(IsFocused && isShown);
        return mark;
    }
}
