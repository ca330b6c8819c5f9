/*
 * Gives access to the interface layers by level through one static root. Each UILayerCanvas
 * records its own transform and object when it is created. The root enters the canvases of
 * layerCanvases into a dictionary in its own OnCreated, and its layer methods look them up there,
 * so a canvas put into the array later is not found.
 */
namespace ZEPHEngine.UI;

public enum UILayerLevel
{
    MainLayer,
    PopupLayer,
    MainPageLayer,
}

/// <summary>A layer of the interface root into which scripts put their views.</summary>
public class UILayerCanvas : Component
{
    [Field] public UILayerLevel layerLevel;
    [Field] private bool m_Visible = true;

    public Transform? LayerTransform { get; private set; }
    public SceneObject? LayerGameObject { get; private set; }

    public bool Visible
    {
        get => m_Visible;
        set
        {
            if (m_Visible == value)
                return;
            m_Visible = value;
            // Before OnCreated there is no object to switch, and the value is only stored.
            LayerGameObject?.SetActive(value);
        }
    }

    protected override void OnCreated() => (LayerTransform, LayerGameObject) = (Transform, Object);
}

/// <summary>Owns the layers. The first root stays; later ones remove themselves.</summary>
public class UIRoot : Component
{
    private static UIRoot? _root;

    /// <summary>The scene's camera unless it is set.</summary>
    public Camera? uiCamera { get => field.OrNone() ?? Camera.Main; set; }
    [Field] public UILayerCanvas[] layerCanvases = [];
    private readonly Dictionary<UILayerLevel, UILayerCanvas> layerCanvasDic = [];

    public static UIRoot? Root => _root.OrNone();

    public Transform? GetLayerTransform(UILayerLevel level) => Find(level)?.LayerTransform;
    public SceneObject? GetLayerGameObject(UILayerLevel level) => Find(level)?.LayerGameObject;
    public bool GetLayerVisible(UILayerLevel level) => Find(level)?.Visible ?? false;

    public void SetLayerVisible(UILayerLevel level, bool visible)
    {
        if (Find(level) is { } canvas)
            canvas.Visible = visible;
    }

    protected override void OnCreated()
    {
        // A surplus root returns before it registers anything, so the static root and its
        // dictionary stay untouched.
        if (Root != null && Root != this)
        {
            Destroy(this);
            return;
        }
        _root = this;
        Object.KeepAcrossScenes();
        // The first canvas of a level wins; a second one is logged and cannot be reached by level.
        foreach (var canvas in layerCanvases)
            if (!layerCanvasDic.TryAdd(canvas.layerLevel, canvas))
                Log.Error("UIRoot::Awake->The layer has been added");
    }

    /// <summary>
    /// Null for a level without a canvas: the getters then give null or false, and SetLayerVisible
    /// does nothing.
    /// </summary>
    private UILayerCanvas? Find(UILayerLevel level) => layerCanvasDic.GetValueOrDefault(level);
}
