using System.Numerics;

namespace Orrin;

/// Whatever is drawn inside an interface rectangle. Drawn in hierarchy order within the nearest canvas.
public abstract class Graphic : Component
{
    [Field] public Color Color = Color.White;
    [Field] public Material? Material;

    /// Whether pointer tests stop here.
    [Field] public bool CatchesPointer = true;
}

/// The root of an interface, or a part of it with an order of its own. The outermost canvas is 1080 units wide at the least
/// and stands in the camera's world: 1 unit is 0.01 world unit.
public sealed class Canvas : Component
{
    [Field] public int SortingOrder;
    [Field] public string SortingLayer = SortingLayers.UI;

    /// Whether the order above counts inside another canvas.
    [Field] public bool HasOwnOrder;
}

/// Fades, or shuts off, everything below.
public sealed class CanvasGroup : Component
{
    [Field] public float Alpha = 1f;
    [Field] public bool Interactable = true;
    [Field] public bool CatchesPointer = true;
}

public enum ImageKind
{
    Simple,
    Sliced,
    Tiled,
    Filled,
}

public enum FillDirection
{
    Right,
    Left,
    Up,
    Down,
    Clockwise,
}

public class Image : Graphic
{
    [Field] public Sprite? Sprite;
    [Field] public ImageKind Kind;
    [Field] public FillDirection FillDirection;
    [Field] public float FillAmount = 1f;
    [Field] public bool KeepsAspect;

    /// Shown in place of `Sprite` while set.
    public Sprite? OverrideSprite { get; set; }

    /// One interface unit for each pixel at 100 pixels per unit.
    public void SetNativeSize()
    {
        if ((OverrideSprite ?? Sprite) is { } sprite && Rect is { } rect)
            rect.Size = sprite.Size * 100f;
    }
}

/// Draws a whole texture: downloaded pictures, videos.
public class RawImage : Graphic
{
    [Field] public Texture? Texture;
    [Field] public RectF Part = new(0f, 0f, 1f, 1f);
}

public enum TextAlign
{
    Left,
    Center,
    Right,
}

public enum TextAnchor
{
    Top,
    Middle,
    Bottom,
}

/// A text, with tags for colour (`<color=#ff0000>`), bold, size and links when `IsRich`.
public class Label : Graphic
{
    [Field] public string Text = "";
    [Field] public float FontSize = 36f;
    [Field] public bool IsBold = true;
    [Field] public bool IsRich = true;
    [Field] public bool Wraps = true;

    /// Shrinks long texts down to this size before they are cut; 0 keeps the size.
    [Field] public float MinFontSize;
    [Field] public TextAlign Align = TextAlign.Center;
    [Field] public TextAnchor Anchor = TextAnchor.Middle;
    [Field] public Color Outline = Color.Clear;
    [Field] public float OutlineWidth;
    [Field] public float LineSpacing = 1f;
    [Field] public float LetterSpacing;
}
