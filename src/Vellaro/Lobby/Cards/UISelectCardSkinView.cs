namespace Vellaro.Match3.Views;

public enum TabDirection { Left = 1, Right }

/// <summary>Native code leads here: the skins of one character, which ones exist and which one it wears.</summary>
public class UISelectCardSkinView : MonoBase
{
    private const int FirstCard = 101;

    [Field] public Image? _roleImg;
    [Field] public Button? _selectSkinBtn, _buyBtn, _leftBtn, _rightBtn;
    [Field] public UISkinBtnController? _btnController;
    [Field] public ScrollView? _scrollView;
    [Field] public Label? _skinName;
    [Field] public SceneObject? _usingMark, _lockObj;

    public UICardDisplayView? cardView;
    public List<SkinConfig> skinList = [];
    public SkinConfig? selectSkin;
    public int selectIndex, selectSkinID;
    public bool isBusy;

    private static ConfigResourceLoader Configs => ConfigResourceLoader.Instance;
    private static TansyTools Tools => TansyTools.Instance;

    public override void Init()
    {
        base.Init();
        OnClick(_leftBtn, () => ChangeSkinView(TabDirection.Left));
        OnClick(_rightBtn, () => ChangeSkinView(TabDirection.Right));
        _scrollView.OrNone()?.OnSelectCardSkinView(OnSelectionChanged);
        SignalBus.OnCardSelectSkinChange += OnSelectionChanged;
        SignalBus.OnSelectCardSkinView += OnCardViewSelectSkin;
        UIExpView.OnClick(_selectSkinBtn, () => UseSkin(cardView.OrNone()?.CardId ?? 0, selectSkinID));
        UIExpView.OnClick(_buyBtn, () => cardView.OrNone()?.OnMoneyAddCard?.Invoke(cardView!.OneCardSale, cardView.FiveCardSale, false));
    }

    public void ChangeSkinView(TabDirection direction)
    {
        if (direction == TabDirection.Left)
            _scrollView.OrNone()?.SelectPrevCell();
        else
            _scrollView.OrNone()?.SelectNextCell();
    }

    public void SelectCard(UICardDisplayView cardView)
    {
        this.cardView = cardView;
        ResetSkinView(cardView.CardConfig);
    }

    public void ResetSkinView(CardConfig? cardConfig)
    {
        var card = cardConfig?.id ?? FirstCard;
        if (Configs.SkinConfigs?.FindAll(skin => skin.card_id == card) is not { Count: > 0 } skins)
            return;
        skinList = skins;
        _scrollView.OrNone()?.UpdateData(skins);
        var worn = WornSkin();
        SelectSkin(worn == 0 ? 0 : skins.FindIndex(skin => skin.skin_id == worn));
    }

    public void OnSelectionChanged(int index) => SelectSkin(index);
    public void OnCardViewSelectSkin(int idx) => SelectSkin(selectIndex);

    public void SelectSkin(int index)
    {
        selectIndex = index;
        Mark(false, false);
        if (index < 0 || index >= skinList.Count)
            return;
        var skin = selectSkin = skinList[index];
        ShowSkin(skin);
        ShowState(skin);
        _scrollView.OrNone()?.SelectCell(index);
    }

    /// <summary>Left for scripts to implement.</summary>
    public void Destroy() { }

    public void UseSkin(int cardid, int skinId)
    {
        Tools.SetHallTouchEnable(false);
        isBusy = true;
        HttpService.Instance.RequestUseSkin(new() { skinId = skinId, cardId = cardid }, entry =>
        {
            GoOn();
            SignalBus.OnSelectSkinFromServer?.Invoke(entry!);
            if (!this.Alive())
                return;
            _btnController.OrNone()?.ShowSelected();
            cardView.OrNone()?.RefreshInfo();
            Mark(true, false);
        }, (code, _) =>
        {
            GoOn();
            Tools.OpenTip("connection.error.problem.tittle", "connection.error.problem.doc", "connection.error.problem.btn", null, $"{code}");
        });
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        SignalBus.OnCardSelectSkinChange -= OnSelectionChanged;
        SignalBus.OnSelectCardSkinView -= OnCardViewSelectSkin;
    }

    private void GoOn()
    {
        Tools.SetHallTouchEnable(true);
        isBusy = false;
    }

    /// <summary>The worn skin's own id; 0 for the character's default look.</summary>
    private int WornSkin() => cardView.OrNone()?.CardCommodity is { skinId: not 0 } entry ? Configs.GetIdConfig(entry.skinId)?.goods_id ?? 0 : 0;

    private void ShowSkin(SkinConfig skin)
    {
        var isOwnLook = skin.e_skin_type == SkinType.None;
        if (_skinName.Alive())
            _skinName.Text = Tools.GetLocalizedString((isOwnLook ? Configs.GetIdConfig(skin.card_id)?.localizeKey : skin.name_id) ?? "");
        Configs.LoadAssetAsync(Object, AssetType.ConfigImage, Configs.GetCardConfig(skin.card_id)?.person ?? "", portrait =>
        {
            if (_roleImg.Alive() && selectSkin == skin)
                _roleImg.Sprite = portrait;
        });
    }

    private void ShowState(SkinConfig skin)
    {
        var owned = (cardView.OrNone()?.CardCommodity?.skins ?? []).Select(own => Configs.GetIdConfig(own.skinId)).OfType<IdConfig>().ToList();
        var worn = WornSkin();
        if (skin.e_skin_type == SkinType.None)
        {
            selectSkinID = 0;
            if (owned.Count > 0 && worn != 0)
                _btnController.OrNone()?.ShowSelectBtn();
            else
                ShowWorn();
        }
        else if (owned.Count > 0 && worn == skin.skin_id)
            ShowWorn();
        else if (owned.Find(item => item.goods_id == skin.skin_id) is { } item)
        {
            selectSkinID = item.id;
            _btnController.OrNone()?.ShowSelectBtn();
        }
        else if (owned.Count == 0 && (SkinBuyType)skin.buy_type is SkinBuyType.Buy or SkinBuyType.Season)
        {
            _btnController.OrNone()?.ShowBuySkin();
            Mark(false, true);
        }
        else
            _btnController.OrNone()?.Showlock();
    }

    private void ShowWorn()
    {
        _btnController.OrNone()?.ShowSelected();
        Mark(true, false);
    }

    private void Mark(bool isUsed, bool isLocked)
    {
        _usingMark.OrNone()?.SetActive(isUsed);
        _lockObj.OrNone()?.SetActive(isLocked);
    }

    private static void OnClick(Button? button, Action action)
    {
        if (button.Alive())
            button.Clicked += action;
    }
}

/// <summary>Shows one of four controls, depending on what can be done with a skin.</summary>
public class UISkinBtnController : Component
{
    [Field] private SceneObject? _selectBtn, _selectedMark, _lockMark, _buyBtn;

    public void ShowSelectBtn() => ShowOnly(_selectBtn);
    public void ShowSelected() => ShowOnly(_selectedMark);
    public void Showlock() => ShowOnly(_lockMark);
    public void ShowBuySkin() => ShowOnly(_buyBtn);
    public void ShowOpenWindow() => ShowOnly(null);

    private void ShowOnly(SceneObject? shown)
    {
        foreach (var each in new[] { _selectBtn, _selectedMark, _lockMark, _buyBtn })
            each.OrNone()?.SetActive(each == shown);
    }
}

/// <summary>Shows what a skin does before it is bought. Its script fills it.</summary>
public class UISkinInfoView : PopupWindow
{
    [Field] public Label? _skinName, _skinDes, _buyText;
    [Field] public Image? _roleImg;
    [Field] public UISkinBtnController? _btnController;
    [Field] public Button? _closeBtn, _selectBtn, _buyBtn;

    public SkinConfig? skinConfig;

    public override void SetUp(object? param, bool isPositive)
    {
        Init(WinType, isPositive);
        OnRefreshSkinUI(param as SkinConfig);
    }

    public override void Init(PopupWindowType winType, bool isPositive = false)
    {
        base.Init(winType, isPositive);
        CallLua("initView", isPositive);
    }

    public void OnRefreshSkinUI(SkinConfig? infodata) => CallLua("onRefreshSkinUI", infodata);
    public override bool MobileBackDismiss() => true;

    // Left for scripts to implement.
    public override void Open(bool isPositive) { }
    public override void Close() { }
    public void OnClickBuySkin() { }
}
