namespace Vellaro.Match3.Views;

/// <summary>The lobby's bubble for explaining an item or showing a text; its script fills and places it.</summary>
public class UITipsView : MonoBase
{
    private const float UsualWidth = 205f;

    /// <summary>The most recently initialised instance.</summary>
    public static UITipsView? Instance;

    [Field] private SceneObject? parent;

    public UIClickInfoView? Info => parent.OrNone()?.GetComponent<UIClickInfoView>();

    /// <summary>Uses the canvas around it, and that canvas's camera.</summary>
    public override void Init()
    {
        Instance = this;
        var canvas = Object.GetComponentInParent<Canvas>();
        Init(canvas?.Transform.Find("Camera")?.Object.GetComponent<Camera>() ?? canvas?.Camera, canvas?.Rect);
    }

    public void Init(Camera? cam, UIRect? canvas) => CallLua("Init", cam, canvas);

    public void showClickInfo(Transform transform, int dataId, int count = 0, float scale = 1f, float width = UsualWidth) =>
        Show("showClickInfo", transform, dataId, count, scale, width);

    public void showClickInfo_rect(Transform transform, int dataId, int count = 0, float scale = 1f, float width = UsualWidth) =>
        Show("showClickInfo_rect", transform, dataId, count, scale, width);

    public void showLocalizInfo(Transform transform, string localizKey, float scale = 1f, float width = UsualWidth) =>
        Show("showLocalizInfo", transform, localizKey, scale, width);

    public void showLocalizInfo_rect(Transform transform, string localizKey, float scale = 1f, float width = UsualWidth) =>
        Show("showLocalizInfo_rect", transform, localizKey, scale, width);

    public void showLocalizStr_rect(Transform transform, string str, float scale = 1f, float width = UsualWidth) =>
        Show("showLocalizStr_rect", transform, str, scale, width);

    private void Show(string function, params object?[] values)
    {
        parent.OrNone()?.SetActive(true);
        CallLuaWith(function, values);
    }
}
