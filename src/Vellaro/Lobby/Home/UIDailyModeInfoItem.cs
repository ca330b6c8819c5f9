namespace Vellaro.Match3.Views;

/// <summary>One of the rules, with its picture.</summary>
public class UIDailyModeInfoItem : MonoBase
{
    private const float ElementSize = 100f;

    [Field] private Image? _modeImage;
    [Field] private Label? _infoText;

    public void Init(IdConfig? idConfig)
    {
        if (idConfig != null)
            Show(idConfig, idConfig.localizeKey!, _ => { });
    }

    public void InitUnusual(IdConfig? idConfig)
    {
        if (idConfig != null)
            Show(idConfig, $"icon_{idConfig.id}", image => image.Rect!.Size = new Vector2(ElementSize));
    }

    private void Show(IdConfig config, string key, Action<Image> loaded)
    {
        ConfigResourceLoader.Instance.LoadAssetAsync(Object, AssetType.ConfigImage, config.icon!, sprite =>
        {
            if (!_modeImage.Alive())
                return;
            _modeImage.Sprite = sprite;
            loaded(_modeImage);
        });
        if (_infoText.Alive())
            _infoText.Text = TansyTools.Instance.GetLocalizedString(key);
    }
}
