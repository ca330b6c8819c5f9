namespace Vellaro.Tools;

/// <summary>Reports the id of the link that was pressed in the text on the same object.</summary>
public class OpenHyperLink : Component, IPointerHandler
{
    [Field] private Camera? _renderCamera;

    public Action<string>? OnClickLink;

    public PointerSignal Handles => PointerSignal.Click;

    /// <summary>The camera that shows the text, if it is not the default one.</summary>
    public void SetRenderCamera(Camera? camera) => _renderCamera = camera;

    public void OnPointer(PointerSignal signal, PointerEvent e)
    {
        var place = _renderCamera.OrNone()?.ScreenToWorld(e.Position) ?? e.World;
        if (GetComponent<Label>() is { } text && text.LinkAt(place) is >= 0 and var link)
            OnClickLink?.Invoke(text.Links[link]);
    }
}
