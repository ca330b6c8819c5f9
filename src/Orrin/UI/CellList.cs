using System.Numerics;

namespace Orrin;

/// <summary>Shows any number of equal cells in a scroll view, with only as many copies of its first child as can be seen: rows from
/// the top, or columns from the left if the view only scrolls sideways.</summary>
public sealed class CellList : LayoutPart
{
    private const int Nowhere = -1;

    private readonly List<Cell> _cells = [];
    private SceneObject? _template;
    private Action<Cell>? _fill;

    [Field] public Vector2 Spacing;
    [Field] public Borders Padding;

    /// <summary>The number of cells side by side, across the scroll direction; 0 for as many as fit.</summary>
    [Field] public int Lanes = 1;

    public int Count { get; private set; }

    /// <summary>Raised when a cell has left the view.</summary>
    public event Action<SceneObject>? Left;

    private ScrollView? Scroll => Object.GetComponentInParent<ScrollView>();

    /// <summary>`fill` gets a cell and its index whenever the cell comes into view. Calling this again refills all cells in view.</summary>
    public void Show(int count, Action<SceneObject, int> fill)
    {
        (Count, _fill) = (count, c => fill(c.Rect.Object, c.Place));
        _cells.ForEach(c => c.IsStale = true);
        Refresh(true);
    }

    /// <summary>Takes up the space of that many cells without showing any, so that the layout around the list can settle first.</summary>
    public void Reserve(int count)
    {
        (Count, _fill) = (count, null);
        Refresh(true);
    }

    /// <summary>The cell at that index, while it is in view.</summary>
    public SceneObject? CellAt(int place) => Serving(place)?.Rect.Object;

    /// <summary>Scrolls the cell at that index to the middle of the view, as far as the ends allow.</summary>
    public void ScrollTo(int place, float seconds = 0f)
    {
        if (Scroll is not { } scroll || Frame is not { } frame || Count == 0)
            return;
        var middle = frame.Start + (Math.Clamp(place, 0, Count - 1) / frame.Lanes + 0.5f) * frame.Pitch - frame.Gap / 2f;
        var free = frame.Length - frame.View;
        var share = free <= 0f ? 0f : Math.Clamp((middle - frame.View / 2f) / free, 0f, 1f);
        var position = frame.IsSideways ? new Vector2(share, 0f) : new Vector2(0f, 1f - share);
        if (seconds > 0f)
            scroll.ScrollTo(position, seconds);
        else
            scroll.NormalizedPosition = position;
    }

    internal override int Stamp() =>
        Frame is { } frame ? HashCode.Combine(Count, frame.First, frame.End, frame.Lanes, frame.Pitch, frame.Length, Rect!.Size) : 0;

    internal override void Apply()
    {
        if (Frame is not { } wanted || Rect is not { } rect)
            return;
        rect.Size = wanted.IsSideways ? new Vector2(wanted.Length, rect.Height) : new Vector2(rect.Width, wanted.Length);
        // Which cells are in view depends on where the list ends after resizing.
        if (Frame is not { } frame || _template == null || _fill == null)
            return;
        var first = frame.First * frame.Lanes;
        var end = Math.Min(frame.End * frame.Lanes, Count);
        while (_cells.Count < end - first)
            _cells.Add(new Cell(Templates.Instantiate(_template, Transform).Rect!));
        foreach (var cell in _cells)
            if (cell.Place != Nowhere && (cell.Place < first || cell.Place >= end))
            {
                cell.Hide();
                Guard.Run(Left, cell.Rect.Object);
            }
        for (var place = first; place < end; place++)
        {
            var cell = Serving(place) ?? Serving(Nowhere)!;
            if (cell.Place == place && !cell.IsStale)
                continue;
            cell.Show(place, CornerOf(place, frame));
            Guard.Run(_fill, cell);
        }
    }

    private Cell? Serving(int place)
    {
        foreach (var cell in _cells)
            if (cell.Place == place)
                return cell;
        return null;
    }

    /// <summary>Creates the cells that scrolling will need, one per step, so that no step has to create many.</summary>
    protected override void OnUpdate()
    {
        if (_fill == null || _template == null || _cells.Count >= Count || Frame is not { } frame)
            return;
        if (_cells.Count < (int)(frame.View / frame.Pitch + 2f) * frame.Lanes)
            _cells.Add(new Cell(Templates.Instantiate(_template, Transform).Rect!));
    }

    protected override void OnCreated()
    {
        if (Transform.ChildCount == 0)
            return;
        _template = Transform.GetChild(0).Object;
        _template.SetActive(false);
    }

    /// <summary>Lengths are along the scroll direction. Lines from `First` up to `End` are in view, none if the view is
    /// elsewhere.</summary>
    private readonly record struct Lines(bool IsSideways, int Lanes, float Pitch, float Gap, float Start, float Length, float View, int First, int End);

    private Lines? Frame
    {
        get
        {
            if (_template?.Rect is not { } cell || Rect is not { } rect)
                return null;
            var scroll = Scroll;
            var view = scroll?.Viewport.OrNone() ?? scroll?.Rect ?? rect;
            var isSideways = scroll is { Horizontal: true, Vertical: false };
            var (size, gap, across, spread) = isSideways
                ? (cell.Width, Spacing.X, cell.Height + Spacing.Y, rect.Height - Padding.Top - Padding.Bottom + Spacing.Y)
                : (cell.Height, Spacing.Y, cell.Width + Spacing.X, rect.Width - Padding.Left - Padding.Right + Spacing.X);
            var lanes = Lanes > 0 ? Lanes : Math.Max(1, (int)((spread + 0.01f) / across));
            var (start, end) = isSideways ? (Padding.Left, Padding.Right) : (Padding.Top, Padding.Bottom);
            var lines = (Count + lanes - 1) / lanes;
            var pitch = MathF.Max(1f, size + gap);
            var length = start + end + MathF.Max(0f, lines * pitch - gap);
            var seen = scroll == null ? length : isSideways ? view.Width : view.Height;
            var corner = scroll == null ? new Vector3(rect.Min.X, rect.Max.Y, 0f)
                : rect.ToLocalPoint(view.ToWorldPoint(new Vector3(view.Min.X, view.Max.Y, 0f)));
            var passed = (isSideways ? corner.X - rect.Min.X : rect.Max.Y - corner.Y) - start;
            var first = Math.Clamp((int)MathF.Floor(passed / pitch), 0, lines);
            var past = Math.Clamp((int)MathF.Ceiling((passed + seen) / pitch), first, lines);
            return new Lines(isSideways, lanes, pitch, gap, start, length, seen, first, past);
        }
    }

    /// <summary>The cell's upper left corner in the list's own units; the lanes are centred.</summary>
    private Vector2 CornerOf(int place, in Lines frame)
    {
        var (rect, cell) = (Rect!, _template!.Rect!);
        var along = frame.Start + place / frame.Lanes * frame.Pitch;
        var lane = place % frame.Lanes;
        if (frame.IsSideways)
            return new Vector2(rect.Min.X + along, rect.Max.Y - Padding.Top - Aside(rect.Height - Padding.Top - Padding.Bottom, cell.Height, Spacing.Y, lane, frame.Lanes));
        return new Vector2(rect.Min.X + Padding.Left + Aside(rect.Width - Padding.Left - Padding.Right, cell.Width, Spacing.X, lane, frame.Lanes), rect.Max.Y - along);
    }

    private static float Aside(float room, float size, float gap, int lane, int lanes) =>
        (room - lanes * (size + gap) + gap) / 2f + lane * (size + gap);

    private sealed class Cell
    {
        public readonly UIRect Rect;
        public int Place = Nowhere;
        public bool IsStale;

        /// <summary>Anchored at the upper left corner, from which the list grows.</summary>
        public Cell(UIRect rect)
        {
            Rect = rect;
            rect.AnchorMin = rect.AnchorMax = Vector2.UnitY;
        }

        public void Show(int place, Vector2 corner)
        {
            (Place, IsStale) = (place, false);
            LayoutGroup.Place(Rect, corner);
            Rect.Object.SetActive(true);
        }

        public void Hide()
        {
            Place = Nowhere;
            Rect.Object.SetActive(false);
        }
    }
}
