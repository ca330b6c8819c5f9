namespace Vellaro.Tools;

/// <summary>A layer over the lobby that swallows every touch while it is switched on.</summary>
public class UITouchBlockLayer : Component
{
    /// <summary>Set by the current layer: true lets touches through.</summary>
    public static Action<bool>? OnTouchEnable;

    [Field] private int m_DefaultOverrideOrder = 1000;
    [Field] private Canvas? mCanvas;
    [Field] private Image? mImage;

    private Action<bool>? _own;

    public void Init()
    {
        mCanvas ??= GetComponent<Canvas>();
        mImage ??= GetComponent<Image>();
        if (mCanvas != null)
            (mCanvas.HasOwnOrder, mCanvas.SortingOrder) = (true, m_DefaultOverrideOrder);
    }

    public void SetLayerEnable(bool enable)
    {
        if (mImage.Alive())
            mImage.CatchesPointer = !enable;
    }

    protected override void OnCreated()
    {
        Init();
        OnTouchEnable = _own = SetLayerEnable;
    }

    protected override void OnDestroyed()
    {
        if (OnTouchEnable == _own)
            OnTouchEnable = null;
    }
}
