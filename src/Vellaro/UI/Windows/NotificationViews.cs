namespace Vellaro.Match3.Views;

/// <summary>News from the server, page by page; filled by its script.</summary>
public class NotificationView : MonoBase
{
    [Field] public Button? _btnClose;
    [Field] public Transform? content;
    [Field] public SceneObject? _point, _start;
    [Field] public NotificationPageView? _pageView;

    public bool isInit;

    /// <summary>The template of a page.</summary>
    public void LoadPrefab(Action<SceneObject?> onLoaded) => ConfigResourceLoader.Instance.LoadNotificationItemResource(onLoaded);
}

/// <summary>One notice.</summary>
public class UINotificationItem : Component
{
    [Field] public SceneObject? _layoutPanel, _txtPanel;
    [Field] public Image? _spriteItem;
    [Field] public Label? _titleTxt, _contentTxt;
    [Field] public ClipPlayer? sAnim;
}
