namespace Vellaro.Match3.Views;

/// <summary>A sticker waiting to be placed. It is dragged or clicked into its place; its script checks where it was dropped.</summary>
public class UIStickersDragItem : MonoBase, IPointerHandler
{
    private UIStickersPatent? _over;

    [Field] public UIRect? imgRect, Canvas;
    [Field] public Image? _newStickerImg, _newStickerImg1;
    [Field] public ClipPlayer? _Companim;

    /// <summary>The sticker's id, not the component's.</summary>
    public new int Id;

    public int Page;
    public bool _canMove = true, _isDrug, _isMatch, _setParent;
    public Vector2 defPos, offset;

    /// <summary>Where it was dropped.</summary>
    public UIStickersPatent? _newParent;
    public Action? CantBack;

    /// <summary>The places where it can be dropped.</summary>
    public List<UIStickersPatent> Places = [];

    public PointerSignal Handles => PointerSignal.Down | PointerSignal.Click | PointerSignal.DragBegin | PointerSignal.Drag | PointerSignal.DragEnd;

    public void OnPointer(PointerSignal signal, PointerEvent e)
    {
        if (!_canMove)
            return;
        switch (signal)
        {
            case PointerSignal.Down:
                CallLua("OnPointerDown", e);
                break;
            case PointerSignal.Drag:
                CallLua("OnDrag", e);
                Touch();
                break;
            case PointerSignal.DragEnd:
                CallLua("OnEndDrag", e);
                break;
            case PointerSignal.Click when !e.IsDragging:
                CallLua("OnClick", e);
                break;
        }
    }

    /// <summary>Notifies the script of the place below it.</summary>
    private void Touch()
    {
        var below = Places.Find(place => place.Alive() && place.Object.ActiveInHierarchy && place.Rect!.Contains(imgRect!.Center));
        if (_over != null && _over != below)
            CallLua("OnTriggerExit2D", _over);
        _over = below;
        if (below != null)
            CallLua("OnTriggerStay2D", below);
    }
}
