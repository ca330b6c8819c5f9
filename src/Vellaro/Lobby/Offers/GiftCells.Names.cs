namespace Vellaro.Match3.Views;

// The parts of an offer's cells, under the names that the scripts of single windows know.

public partial class UILoginGiftPrizeItemView
{
    public Image? _uiPrizebgImage { get => _icon; set => _icon = value; }
    public Label? _uiPrizeCountText { get => _countTxt; set => _countTxt = value; }
    public Button? _uiPrizeClick { get => _btnPanel; set => _btnPanel = value; }
    public UIPropPrizeView? _uiPropPrize { get => _perksItemPre; set => _perksItemPre = value; }
    public UIClickInfoView? uIClickInfoView => GiftCell.Bubble;
}

public partial class UILoginGiftCardItemView
{
    [Field] public UICardStarView? UICardStarView;

    public Image? _uiCardbgImage => _itemBg.OrNone()?.GetComponent<Image>();
    public Image? _uiCardPersonImage { get => _icon; set => _icon = value; }
    public Label? _uiCountText { get => _countTxt; set => _countTxt = value; }
    public SceneObject? _uiCountObj => _countTxt.OrNone()?.Object;
    public Button? _uiPrizeClick { get => _btnPanel; set => _btnPanel = value; }
    public UIClickInfoView? uIClickInfoView => GiftCell.Bubble;
}

public partial class UIPerksGiftItem
{
    public Image? _iconImage { get => _icon; set => _icon = value; }
    public Label? _perkCountTxt { get => _countTxt; set => _countTxt = value; }
}

/// <summary>One face shows characters, perks and everything else.</summary>
public partial class StageGiftPrizeItemView
{
    [Field] public UICardStarView? _cardStar;

    public SceneObject? _uiCardview => _icon.OrNone()?.Object;
    public SceneObject? _uiPrizeview => _uiCardview;
    public SceneObject? _uiPropView => _uiCardview;

    public Image? _uicardbgImg => _itemBg.OrNone()?.GetComponent<Image>();
    public Image? _uicardPersonImg { get => _icon; set => _icon = value; }
    public Image? _uiPrizeImg { get => _icon; set => _icon = value; }
    public Image? _uiPropImg { get => _icon; set => _icon = value; }

    public Label? _uiCardCountText { get => _countTxt; set => _countTxt = value; }
    public Label? _uiPrizeCountText { get => _countTxt; set => _countTxt = value; }
    public Label? _uiPropCountText { get => _countTxt; set => _countTxt = value; }

    public Button? ClickItem { get => _btnPanel; set => _btnPanel = value; }
    public UIClickInfoView? _UIClickInfoView => GiftCell.Bubble;
}
