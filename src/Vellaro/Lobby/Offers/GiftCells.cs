namespace Vellaro.Match3.Views;

/// <summary>A cell of an offer. A press opens a bubble that says what the cell shows.</summary>
public abstract class GiftCell : MonoBase
{
    /// <summary>The lobby's own, unless a script gives the cell another one.</summary>
    public UIClickInfoView? _uiClickInfoView { get => field.OrNone() ?? Bubble; set; }

    internal static UIClickInfoView? Bubble => UITipsView.Instance.OrNone()?.Info;

    public void HideClickTipView() => CallLua("HideClickTipView");

    /// <summary>Whether dragging also closes the bubble.</summary>
    public void SetClickViewDragHide(bool state) => _uiClickInfoView?.SetCheckDragHideSelfState(state);
}

/// <summary>One of the items in an offer. Its script draws it, with `preStr` before the number, and calls `onClickInfo` when the
/// player asks what it is, passing the cell's own info bubble if it has one.</summary>
public class UIGiftCommon : GiftCell
{
    [Field] public Image? _icon, _perksBg;
    [Field] public Label? _text;
    [Field] public Button? _infoClickBtn;
    [Field] public SceneObject? _itemContainer;

    public UIClickInfoView? _clickInfoView { get => _uiClickInfoView; set => _uiClickInfoView = value; }

    public virtual void Init(BaseCommodity item, string preStr, Action<UIClickInfoView?>? onClickInfo) => CallLua("Init", item, preStr, onClickInfo);
    public virtual void SetItemScale(Vector3 scale) => CallLua("SetItemScale", scale);
}

/// <summary>A character included in an offer.</summary>
public class UIGiftCardView : GiftCell
{
    [Field] public Image? _backImg, _roleImg;
    [Field] public Label? _countText;
    [Field] public UICardStarView? _cardStar;
    [Field] public Button? _cardButton;
    [Field] public SceneObject? _cardContainer;

    public UIClickInfoView? _UIClickInfoView { get => _uiClickInfoView; set => _uiClickInfoView = value; }

    public void Init(CardConfig cardConfig, int count, bool isCardBtnAvailable, Action<UIClickInfoView?>? onClickInfo) =>
        CallLua("InitWithCardConfig", cardConfig, count, isCardBtnAvailable, onClickInfo);

    public virtual void Init(BaseCommodity item, string preStr, Action<UIClickInfoView?>? onClickInfo) => CallLua("InitWithCommodity", item, preStr, onClickInfo);
    public void SetItemScale(Vector3 scale) => CallLua("SetItemScale", scale);
}

/// <summary>Anything in a bundle except characters and looks.</summary>
public partial class UILoginGiftPrizeItemView : RewardItemView
{
    public void ShowItem(BaseCommodity commodity) => SetData(commodity, null);
    public void ShowItemByReward(RewardListItem reward) => ShowItem(new BaseCommodity { id = reward.id, count = reward.count });
}

/// <summary>A character or look in a bundle.</summary>
public partial class UILoginGiftCardItemView : RewardItemView
{
    public void ShowItem(RewardListItem reward) => SetData(new BaseCommodity { id = reward.id, count = reward.count }, null);
}

/// <summary>A perk in the perk bundle, with its name.</summary>
public partial class UIPerksGiftItem : RewardItemView
{
    [Field] public Label? _perkNameTxt;

    public void Init(PropConfig config, int count) => SetData(new BaseCommodity { id = config.id, count = count }, null);

    public override void SetDataAll(BaseCommodity reward, Transform? parent, float scale, bool showTip, bool showCount, bool showOtherBg, Action? onClick)
    {
        base.SetDataAll(reward, parent, scale, showTip, showCount, showOtherBg, onClick);
        if (_perkNameTxt.Alive())
            _perkNameTxt.Text = TansyTools.Instance.GetLocalizedString(ConfigResourceLoader.Instance.GetIdConfig(reward.id)?.localizeKey ?? "");
    }
}

/// <summary>One of the goods of a stage.</summary>
public partial class StageGiftPrizeItemView : RewardItemView
{
    /// <summary>If the item cannot be shown, logs that and keeps the previous one.</summary>
    public void ShowItem(BaseCommodity commodity)
    {
        try
        {
            RefreshItem(commodity);
        }
        catch (Exception e)
        {
            VLDebug.LogWarning(e);
        }
    }

    public void RefreshItem(BaseCommodity commodity) => SetData(commodity, null);
}

/// <summary>The plus signs between the goods of a stage.</summary>
public class UIstageGiftAddImageView : MonoBase
{
    [Field] public SceneObject[] _uIStageGiftItemviewPrefba = [];
    [Field] public HorizontalGroup? AddImgGroup;

    /// <summary>The number of goods between which they stand.</summary>
    public int a;

    public void ShowAddImage(int Count)
    {
        a = Count;
        for (var i = 0; i < _uIStageGiftItemviewPrefba.Length; i++)
            _uIStageGiftItemviewPrefba[i].SetActive(i < Count - 1);
        Object.SetActive(Count > 1);
    }
}

/// <summary>On a locked stage: a lock for each stage left before it, and a check mark for each stage done.</summary>
public class UIstageGiftKeyView : MonoBase
{
    [Field] public SceneObject[] _uIKeyLock = [], _uIKeyunlock = [];

    public void showKey(int Keynumber, int UnlockNumber)
    {
        Show(_uIKeyLock, Keynumber);
        Show(_uIKeyunlock, UnlockNumber);
        Object.SetActive(true);
    }

    private static void Show(SceneObject[] images, int count)
    {
        for (var i = 0; i < images.Length; i++)
            images[i].SetActive(i < count);
    }
}
