/*
 * Turns the placing attributes of a template element into changes of a SceneObject's transform or
 * interface rectangle. TemplateReader calls Set once per attribute, in document order; Set tries
 * the names that suit any object, then SetRect if the object has a rectangle. False means that the
 * name is unknown, while values that can't be read throw.
 */
using System.Numerics;
using System.Xml.Linq;

namespace Orrin;

/// <summary>The attributes that place an object, either in the world or as an interface rectangle.</summary>
internal static class TemplatePlace
{
    /// <summary>
    /// Points as fractions of the parent, with x to the right and y upwards, so "top-left" is (0,
    /// 1). They serve both `anchor` and `pivot`.
    /// </summary>
    private static readonly Dictionary<string, Vector2> Anchors = new()
    {
        ["center"] = new(0.5f, 0.5f),
        ["top"] = new(0.5f, 1f), ["bottom"] = new(0.5f, 0f), ["left"] = new(0f, 0.5f), ["right"] = new(1f, 0.5f),
        ["top-left"] = new(0f, 1f), ["top-right"] = new(1f, 1f), ["bottom-left"] = new(0f, 0f), ["bottom-right"] = new(1f, 0f),
    };

    /// <summary>Returns false for unknown attributes.</summary>
    public static bool Set(SceneObject o, string name, string text, XElement e)
    {
        var t = o.Transform;
        switch (name)
        {
            // TemplateReader handles these itself; accepting them here keeps them from being
            // reported as unknown.
            case "name" or "path" or "of" or "ui":
                return true;
            case "active":
                o.SetActive((bool)Values.Read(typeof(bool), text));
                return true;
            case "layer":
                o.SetLayer(Layers.Get(text));
                return true;
            // Must stand before the plain "at", which would otherwise also move interface objects
            // by their local position.
            case "at" when o.Rect is { } rect:
                rect.AnchoredPosition = (Vector2)Values.Read(typeof(Vector2), text);
                return true;
            case "at":
                t.LocalPosition = (Vector3)Values.Read(typeof(Vector3), text);
                return true;
            case "turn":
                // A single number turns about z: "90" becomes (0, 0, 90).
                t.LocalEuler = Values.Numbers(text) is [var z] ? new Vector3(0f, 0f, z) : (Vector3)Values.Read(typeof(Vector3), text);
                return true;
            case "scale":
                // A single number scales x and y and leaves z at 1: "2" gives (2, 2, 1). With more
                // numbers, a z of 0 becomes 1, so that the object isn't flattened.
                t.LocalScale = Values.Numbers(text) is [var s] ? new Vector3(s, s, 1f)
                    : (Vector3)Values.Read(typeof(Vector3), text) is var v && v.Z == 0f ? v with { Z = 1f } : v;
                return true;
        }
        return o.Rect is { } r && SetRect(r, name, text, e);
    }

    /// <summary>`anchor` names a point of the parent ("top-left"), which also becomes the pivot, or stretches the rectangle: "fill",
    /// "fill-x", "fill-y", and "fill-top" for a bar along that edge. Two pairs of numbers set the anchors directly.</summary>
    private static bool SetRect(UIRect r, string name, string text, XElement e)
    {
        switch (name)
        {
            case "size":
                r.SizeDelta = (Vector2)Values.Read(typeof(Vector2), text);
                return true;
            case "pivot":
                r.Pivot = Anchors.TryGetValue(text, out var point) ? point : (Vector2)Values.Read(typeof(Vector2), text);
                return true;
            case "margins":
                // Margins count inwards, so right and top are negated: a right margin of 20 gives
                // an OffsetMax.X of -20.
                var m = (Borders)Values.Read(typeof(Borders), text);
                r.OffsetMin = new Vector2(m.Left, m.Bottom);
                r.OffsetMax = new Vector2(-m.Right, -m.Top);
                return true;
            case "anchor":
                (r.AnchorMin, r.AnchorMax, var pivot) = ReadAnchor(text);
                // A pivot given in the same element wins, whichever of the two attributes comes
                // first.
                if (e.Attribute("pivot") == null)
                    r.Pivot = pivot;
                // Without a size of its own the rectangle spans exactly the stretch between its
                // anchors.
                if (text.StartsWith("fill") && e.Attribute("size") == null)
                    r.SizeDelta = Vector2.Zero;
                return true;
            default:
                return false;
        }
    }

    private static (Vector2 Min, Vector2 Max, Vector2 Pivot) ReadAnchor(string text)
    {
        if (Anchors.TryGetValue(text, out var point))
            return (point, point, point);
        // Four numbers are the lower and the upper corner: "0 0.5 1 0.5" gives (0, 0.5) and (1,
        // 0.5), the same as "fill-x".
        if (Values.Numbers(text) is [var x0, var y0, var x1, var y1])
            return (new Vector2(x0, y0), new Vector2(x1, y1), new Vector2(0.5f));
        // Bars lie with their pivot on the edge they are named for.
        return text switch
        {
            "fill" => (Vector2.Zero, Vector2.One, new Vector2(0.5f)),
            "fill-x" => (new Vector2(0f, 0.5f), new Vector2(1f, 0.5f), new Vector2(0.5f)),
            "fill-y" => (new Vector2(0.5f, 0f), new Vector2(0.5f, 1f), new Vector2(0.5f)),
            "fill-top" => (new Vector2(0f, 1f), Vector2.One, new Vector2(0.5f, 1f)),
            "fill-bottom" => (Vector2.Zero, new Vector2(1f, 0f), new Vector2(0.5f, 0f)),
            "fill-left" => (Vector2.Zero, new Vector2(0f, 1f), new Vector2(0f, 0.5f)),
            "fill-right" => (new Vector2(1f, 0f), Vector2.One, new Vector2(1f, 0.5f)),
            _ => throw new FormatException($"no anchor '{text}'"),
        };
    }
}
