namespace Orrin;

/// <summary>Everything that is drawn, from back to front: world renderers and canvases share one order.</summary>
internal static class Stage
{
    /// <summary>Masks are drawn into the channels of one texture: those of renderers share the first three, one for each range of
    /// orders they apply to, and those of the interface use the last.</summary>
    private const int RendererChannels = 3;
    private const int InterfaceChannel = 3;

    private static readonly (int Back, int Front)[] Ranges = new (int, int)[RendererChannels];
    private static readonly HashSet<int> Broken = [];
    private static long[] _keys = new long[512];
    private static Component[] _drawn = new Component[512];
    private static int _ranges;

    public static void Paint(Painter painter)
    {
        PaintMasks(painter);
        var count = 0;
        foreach (var renderer in Renderer.Active)
            if (renderer.Color.A > 0f)
                Add(renderer, SortingLayers.Key(renderer.SortingLayer, renderer.SortingOrder, renderer.Id), ref count);
        foreach (var canvas in Canvas.InOrder())
            Add(canvas, canvas.Key, ref count);
        Array.Sort(_keys, _drawn, 0, count);
        for (var i = 0; i < count; i++)
            if (_drawn[i] is Renderer renderer)
                Paint(painter, renderer);
            else
                InterfaceWalk.Paint(painter, (Canvas)_drawn[i], InterfaceChannel);
        Array.Clear(_drawn, 0, count);
        if (ButtonKeys.Chosen is { } button && ButtonKeys.IsReachable(button))
            ChosenRing.Paint(painter, button.Rect!);
    }

    private static void Add(Component what, long key, ref int count)
    {
        if (count == _keys.Length)
        {
            Array.Resize(ref _keys, count * 2);
            Array.Resize(ref _drawn, count * 2);
        }
        (_keys[count], _drawn[count]) = (key, what);
        count++;
    }

    private static void PaintMasks(Painter painter)
    {
        _ranges = 0;
        foreach (var mask in SpriteMask.Active)
        {
            var range = (mask.BackOrder, mask.FrontOrder);
            var channel = Array.IndexOf(Ranges, range, 0, _ranges);
            if (channel < 0)
            {
                channel = Math.Min(_ranges, RendererChannels - 1);
                Ranges[channel] = range;
                _ranges = channel + 1;
            }
            painter.BeginShape(mask.Transform.ToWorld, channel);
            mask.Paint(painter);
        }
    }

    private static void Paint(Painter painter, Renderer renderer)
    {
        var masks = 0u;
        if (renderer.MaskInteraction != MaskInteraction.None)
            for (var i = 0; i < _ranges; i++)
                if (renderer.SortingOrder > Ranges[i].Back && renderer.SortingOrder <= Ranges[i].Front)
                    masks |= 1u << i;
        if (masks == 0 && renderer.MaskInteraction == MaskInteraction.VisibleInside)
            return;
        painter.Begin(renderer.Transform.ToWorld, renderer.Color, renderer.Material, renderer.Blend, masks,
            renderer.MaskInteraction == MaskInteraction.VisibleOutside);
        try
        {
            renderer.Paint(painter);
        }
        catch (Exception e)
        {
            Report(renderer, e);
        }
    }

    /// <summary>A component that cannot be drawn is logged once, and the rest of the frame is still drawn.</summary>
    public static void Report(Component what, Exception e)
    {
        if (!Broken.Add(what.Id))
            return;
        Log.Error($"{what} cannot be drawn");
        Log.Exception(e);
    }
}
