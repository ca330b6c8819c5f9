/// <summary>
/// Sets the edges, pivot and anchors of a UIRect through extension methods. Both preset enums begin
/// with the same nine points in the same order, and PointOf turns that number into coordinates, so
/// reordering or inserting members there changes the results. Anchors that span a side or the whole
/// parent come from the Stretched table instead.
/// </summary>
public enum AnchorPresets
{
    TopLeft,
    TopCenter,
    TopRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    BottomLeft,
    BottomCenter,
    BottomRight,
    BottomStretch,
    VertStretchLeft,
    VertStretchRight,
    VertStretchCenter,
    HorStretchTop,
    HorStretchMiddle,
    HorStretchBottom,
    StretchAll,
}

/// <summary>
/// The order must stay row by row from the top, since SetPivot casts the value to a number for
/// PointOf.
/// </summary>
public enum PivotPresets
{
    TopLeft,
    TopCenter,
    TopRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    BottomLeft,
    BottomCenter,
    BottomRight,
}

/// <summary>Places a rectangle by its edges, or by presets for anchors and pivot.</summary>
public static class RectTransformExtensions
{
    /// <summary>Only the anchors that stretch; the others are points.</summary>
    private static readonly Dictionary<AnchorPresets, (Vector2 Min, Vector2 Max)> Stretched = new()
    {
        [AnchorPresets.VertStretchLeft] = (new(0f, 0f), new(0f, 1f)),
        [AnchorPresets.VertStretchRight] = (new(1f, 0f), new(1f, 1f)),
        [AnchorPresets.VertStretchCenter] = (new(0.5f, 0f), new(0.5f, 1f)),
        [AnchorPresets.HorStretchTop] = (new(0f, 1f), new(1f, 1f)),
        [AnchorPresets.HorStretchMiddle] = (new(0f, 0.5f), new(1f, 0.5f)),
        [AnchorPresets.HorStretchBottom] = (new(0f, 0f), new(1f, 0f)),
        [AnchorPresets.StretchAll] = (new(0f, 0f), new(1f, 1f)),
    };

    public static void SetLeft(this UIRect rt, float left) => rt.OffsetMin = rt.OffsetMin with { X = left };
    /// <summary>
    /// Right and top are given as insets, positive inwards, while OffsetMax grows outwards; hence
    /// the minus sign, and 20 is stored as -20.
    /// </summary>
    public static void SetRight(this UIRect rt, float right) => rt.OffsetMax = rt.OffsetMax with { X = -right };
    public static void SetTop(this UIRect rt, float top) => rt.OffsetMax = rt.OffsetMax with { Y = -top };
    public static void SetBottom(this UIRect rt, float bottom) => rt.OffsetMin = rt.OffsetMin with { Y = bottom };

    public static void SetPivot(this UIRect rt, PivotPresets preset)
    {
        if (PointOf((int)preset) is { } point)
            rt.Pivot = point;
    }

    public static void SetAnchor(this UIRect rt, AnchorPresets align, int offsetX = 0, int offsetY = 0)
    {
        rt.AnchoredPosition = new Vector2(offsetX, offsetY);
        // MiddleRight is 5: the column 5 % 3 = 2 gives X 1, the row 5 / 3 = 1 gives Y 0.5, and
        // both anchors become (1, 0.5).
        if (PointOf((int)align) is { } point)
            (rt.AnchorMin, rt.AnchorMax) = (point, point);
        else if (Stretched.TryGetValue(align, out var span))
            (rt.AnchorMin, rt.AnchorMax) = span;
    }

    /// <summary>The first nine presets run from the upper left to the lower right.</summary>
    private static Vector2? PointOf(int preset) => preset is >= 0 and < 9 ? new Vector2(preset % 3 / 2f, 1f - preset / 3 / 2f) : null;
}
