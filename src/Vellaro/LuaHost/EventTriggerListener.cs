namespace ZEPHEngine.Lua;

/// <summary>Turns pointer signals on an interface object into clicks, long presses, double clicks and drags. Inside a scroll view it
/// passes drags on, so that the list stays scrollable.</summary>
public class EventTriggerListener : Component, IPointerHandler
{
    /// <summary>Minimum time between two accepted clicks, even on different objects.</summary>
    private const float m_twoClickTime = 0.5f;
    private const float PRESS_TIME = 0.5f;
    private const float DOUBLE_CLICK_TIME = 0.2f;

    /// <summary>The callbacks that scripts set by key.</summary>
    internal static readonly Dictionary<string, Action<EventTriggerListener, Action<SceneObject>?>> Plain = new()
    {
        ["onclick"] = (l, f) => l.onClick = f,
        ["onDown"] = (l, f) => l.onDown = f,
        ["onUp"] = (l, f) => l.onUp = f,
        ["onExit"] = (l, f) => l.onExit = f,
        ["onPress"] = (l, f) => l.onPress = f,
        ["onDoubleClick"] = (l, f) => l.onDoubleClick = f,
        ["OnDragBegin"] = (l, f) => l.OnDragBegin = f,
        ["OnDragFuc"] = (l, f) => l.OnDragFuc = f,
        ["OnDragEnd"] = (l, f) => l.OnDragEnd = f,
    };

    internal static readonly Dictionary<string, Action<EventTriggerListener, Action<SceneObject, PointerEvent>?>> WithPointer = new()
    {
        ["onBeginDragOPM"] = (l, f) => l.onBeginDragOPM = f,
        ["onDragOPM"] = (l, f) => l.onDragOPM = f,
        ["onEndDragOPM"] = (l, f) => l.onEndDragOPM = f,
    };

    /// <summary>In logic steps, like all times here.</summary>
    private static long m_lastClickTime = -1000;

    public Action<SceneObject>? onClick, onDown, onEnter, onExit, onUp, onSelect, onUpdateSelect, onPress, onDoubleClick;
    public Action<SceneObject>? OnDragBegin, OnDragFuc, OnDragEnd;
    public Action<SceneObject, PointerEvent>? onBeginDragOPM, onDragOPM, onEndDragOPM;

    private bool m_isPointDown;
    private long m_CurrDownTime;
    private int m_ClickCount;
    private bool m_isPress;
    private ScrollView? _scrollrect;
    private bool m_isDragging;

    /// <summary>When false, the three callbacks that receive the pointer are not called.</summary>
    public bool Interactable { get; set; } = true;

    public PointerSignal Handles => PointerSignal.Enter | PointerSignal.Exit | PointerSignal.Down | PointerSignal.Up | PointerSignal.Click
        | PointerSignal.Select | PointerSignal.AllDrags | (_scrollrect.Alive() ? PointerSignal.Scroll : PointerSignal.None);

    public static EventTriggerListener Get(SceneObject go) => go.GetOrAddComponent<EventTriggerListener>();

    public void OnPointer(PointerSignal signal, PointerEvent e)
    {
        var go = Object;
        if ((signal & (PointerSignal.AllDrags | PointerSignal.Scroll)) != 0)
            _scrollrect.OrNone()?.OnPointer(signal, e);
        switch (signal)
        {
            case PointerSignal.Enter:
                onEnter?.Invoke(go);
                break;
            case PointerSignal.Exit:
                onExit?.Invoke(go);
                break;
            case PointerSignal.Select:
                onSelect?.Invoke(go);
                break;
            case PointerSignal.Down:
                (m_isPointDown, m_isPress, m_CurrDownTime) = (true, false, Time.Step);
                onDown?.Invoke(go);
                break;
            case PointerSignal.Up:
                m_isPointDown = false;
                if (!m_isPress)
                    m_ClickCount++;
                onUp?.Invoke(go);
                break;
            case PointerSignal.Click:
                Click();
                break;
            case PointerSignal.DragBegin:
                if (Interactable)
                    onBeginDragOPM?.Invoke(go, e);
                OnDragBegin?.Invoke(go);
                break;
            case PointerSignal.Drag:
                m_isDragging = true;
                if (Interactable)
                    onDragOPM?.Invoke(go, e);
                OnDragFuc?.Invoke(go);
                break;
            case PointerSignal.DragEnd:
                m_isDragging = false;
                if (Interactable)
                    onEndDragOPM?.Invoke(go, e);
                OnDragEnd?.Invoke(go);
                break;
        }
    }

    /// <summary>The click that ends a drag arrives before the drag's end, and is ignored.</summary>
    private void Click()
    {
        if (m_isDragging)
        {
            m_isDragging = false;
            return;
        }
        if (m_ClickCount > 1 || Time.Step - m_lastClickTime < Time.ToSteps(m_twoClickTime))
            return;
        m_lastClickTime = Time.Step;
        onClick?.Invoke(Object);
    }

    protected override void OnStarted()
    {
        var scroll = Object.GetComponentInParent<ScrollView>();
        for (var at = Transform; scroll?.Content?.Parent is { } area && at != null; at = at.Parent)
            if (at.Parent == area)
                _scrollrect = scroll;
    }

    protected override void OnUpdate()
    {
        if (PointerEvents.Selected == Object)
            onUpdateSelect?.Invoke(Object);
        if (m_isPointDown && Time.Step - m_CurrDownTime >= Time.ToSteps(PRESS_TIME))
        {
            (m_isPress, m_CurrDownTime, m_isPointDown) = (true, 0, false);
            onPress?.Invoke(Object);
        }
        if (m_ClickCount < 1)
            return;
        if (Time.Step - m_CurrDownTime >= Time.ToSteps(DOUBLE_CLICK_TIME))
            m_ClickCount = 0;
        else if (m_ClickCount >= 2)
        {
            onDoubleClick?.Invoke(Object);
            m_ClickCount = 0;
        }
    }

    /// <summary>Keeps the callbacks that receive the pointer.</summary>
    public void UnregisterAllEvents()
    {
        onClick = onDown = onEnter = onExit = onUp = onSelect = onUpdateSelect = onPress = onDoubleClick = null;
        OnDragBegin = OnDragFuc = OnDragEnd = null;
        _scrollrect.OrNone()?.RemoveAllListeners();
        _scrollrect = null;
    }

    public void UnloadFunction() => UnregisterAllEvents();

    protected override void OnDestroyed() => UnregisterAllEvents();
}
