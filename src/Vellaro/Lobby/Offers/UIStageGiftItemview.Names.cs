namespace Vellaro.Match3.Views;

/// <summary>A stage has one face, whatever its state: these are its parts, under the names of the two faces that scripts know.</summary>
public partial class UIStageGiftItemview
{
    [Field] public SceneObject? _maskObj, _stageUnLockObj, UnlockMask;
    [Field] public LayoutGroup? prizeGroup;

    public GiftDataItem? _giftList => GiftManager.Instance.GetGiftData(triggerType)?.multiGift?.ElementAtOrDefault(_IteamIndex - 1) ?? ThisGiftList;
    public string ProductId => ThisGiftList?.productId ?? "";
    public int GoodsId => ThisGiftList?.id ?? 0;

    public SceneObject? _uIUnLockTitle => _uItitleText.OrNone()?.Object;
    public SceneObject? _uIUnPricebutton => _buyBtn.OrNone()?.Object;
    public Label? _uItitlelockText => _uItitleText;
    public Label? _uILockPriceText => _uIUnLockPricelText;
    public Image? _imgUnlockBackground => GetComponent<Image>();
    public Image? _imgLockBackground => GetComponent<Image>();
}
