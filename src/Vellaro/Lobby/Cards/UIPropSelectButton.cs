namespace Vellaro.Match3.Views;

/// <summary>A slot for a perk to take into the battle.</summary>
public class UIPropSelectButton : MonoBase
{
    private const float SecondsToTurn = 0.4f, SecondsToScale = 0.2f, Chosen = 1.2f;

    [Field] public SceneObject? _payBack, _freeBack, _countObj;
    [Field] public Image? _iconImg;
    [Field] public Label? _countText;
    [Field] public ClipPlayer? _anim;
    [Field] public Transform? _scaleTsfm;

    private PropConfig? _config;
    private Tween? _scaling;

    public void SetProp(BaseCommodity baseCommodity)
    {
        _config = Find(baseCommodity);
        ShowIcon(AssetType.ConfigImage);
        ShowCount(baseCommodity.count);
    }

    public void AnimaSetProp(BaseCommodity baseCommodity)
    {
        _config = Find(baseCommodity);
        _anim.OrNone()?.Stop();
        _anim.OrNone()?.Play("Default");
        TansyTools.Instance.DOLateExec(SecondsToTurn, Object, () =>
        {
            ShowIcon(AssetType.CardImage);
            ShowCount(baseCommodity.count);
        });
    }

    public void ChangeScale(bool change)
    {
        _scaling?.Kill();
        _scaling = _scaleTsfm.OrNone()?.ScaleTo(change ? Chosen : 1f, SecondsToScale).SetEase(Ease.Linear).BindTo(Object);
    }

    public void UpdateInfo()
    {
        if (_config != null && HttpService.Instance.InitInfo?.item?.Find(item => item.id == _config.id) is { } held)
            ShowCount(held.count);
    }

    private static PropConfig? Find(BaseCommodity perk) => ConfigResourceLoader.Instance.PropConfigs?.Find(config => config.id == perk.id);

    private void ShowIcon(AssetType type)
    {
        if (_config is { icon: { } icon } config)
            ConfigResourceLoader.Instance.LoadAssetAsync(Object, type, icon, sprite =>
            {
                if (_iconImg.Alive() && _config == config)
                    _iconImg.Sprite = sprite;
            });
    }

    private void ShowCount(int count)
    {
        if (_config == null)
            return;
        var isFree = _config.item1_price == 0;
        _freeBack.OrNone()?.SetActive(isFree);
        _payBack.OrNone()?.SetActive(!isFree);
        _countObj.OrNone()?.SetActive(!isFree);
        if (_countText.Alive())
            _countText.Text = $"{count}";
    }
}
