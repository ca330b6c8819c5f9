namespace Vellaro.Match3.Views;

/// <summary>An icon that flies off the wheel.</summary>
public class UIFireFlyView : MonoBase
{
    [Field] private Image? _fireImg;

    public void Init(IdConfig idconfig) => UIPropPrizeView.Show(_fireImg, idconfig);
}

/// <summary>A prize that was won; a click explains what it is.</summary>
public class UIPropPrizeView : MonoBase
{
    [Field] private Image? _roleImg;
    [Field] private UIClickInfoView? _UIClickInfoView;
    [Field] private Button? _clickButton;

    public IdConfig? IdConfig;

    public void Init(IdConfig idConfig, int count, bool isCardBtnAvailable)
    {
        IdConfig = idConfig;
        Show(_roleImg, idConfig);
        if (!_clickButton.Alive())
            return;
        _clickButton.Object.SetActive(isCardBtnAvailable);
        if (isCardBtnAvailable)
            UIExpView.OnClick(_clickButton, () => _UIClickInfoView.OrNone()?.showClickInfo(idConfig.id, 0, 1f));
    }

    internal static void Show(Image? image, IdConfig config)
    {
        if (image.Alive())
            ConfigResourceLoader.Instance.LoadAssetAsync(image.Object, AssetType.ConfigImage, config.icon ?? "", sprite =>
            {
                if (image.Alive())
                    image.Sprite = sprite;
            });
    }
}

/// <summary>Closed until its script needs it.</summary>
public class UICollectPrizeView : MonoBase
{
    public static UICollectPrizeView? instance;

    public override void Init()
    {
        instance = this;
        Close();
    }
}

public class UIHomePageSettingView : MonoBase
{
    [Field] public InputField? _roomInput;
    [Field] public Button? _confirmBtn;

    public override void Init() => Close();
}

/// <summary>Coins for sale; its script handles the store.</summary>
public class UICoinItemView : MonoBase
{
    public string ProductId = "";
    public int GoodsId, DisplayCoin, PageCoins;
    public Action? OnBuyCoinFinish;

    [Field] public Button? _backBtn, _btn;
    [Field] public Label? _displayCoinText, _saleCoinText;
    [Field] public SceneObject? _salebg;

    public void ResetCoinsData() => CallLua("ResetCoinsData");
}
