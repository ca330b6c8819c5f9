namespace Vellaro.Match3.Views;

/// <summary>A character's card on the selection page. The page's script assigns the character, calls `Init` and handles the buttons;
/// the same card may show another character later.</summary>
public class UICardDisplayView : MonoBase
{
    private const float SecondsToTurn = 0.3f;
    private static readonly Vector3 Raised = new(0f, 30f, 0f), Stretched = new(1.02f, 1.05f, 1f), Tilted = new(0f, 0f, 2f);

    [Field] public Transform? _cardBody;
    [Field] public Button? _selectBtn, _playBtn, _addBtn, _adAddBtn, _coinPlayBtn;
    [Field] public SceneObject? _playProtect, _coinPlayProtect, _notePnl, _timerPnl, _timerMask, _countObj, _coinPnl, _cardMask;
    [Field] public SceneObject? _newBadge, _saleBadge, _adBadge;
    [Field] public Label? _noteText, _timerText, _countText, _coinText, _coinPlayText;
    [Field] public Image? _gradeImg, _faceImg, _lockedImg;
    [Field] public UICardStarView? _starView;
    [Field] public ClipPlayer? _selectAnim;

    public CardConfig? CardConfig;

    /// <summary>Null if the player has never owned this character.</summary>
    public CardCommodity? CardCommodity;

    /// <summary>Used by the page's script.</summary>
    public SaleCardConfig? OneCardSale, FiveCardSale;
    public Vector2 CurSize = new(310f, 397f), TargetSize = new(325.5f, 416.85f);

    public Action<bool>? OnSelect;
    public Action? OnPlay, OnAddCard, OnCoinPlay, OnNoteBtnClick, OnNoteClick, OnAdAddCard, OnMoneyPlay;
    public Action<SaleCardConfig?, SaleCardConfig?, bool>? OnMoneyAddCard;

    private readonly Dictionary<Image, string> _wanted = [];
    private bool _isBound, _isSelected;

    public int CardId => CardConfig?.id ?? 0;
    public bool IsLocked { get; private set; }
    public bool IsSeasonSaleCard { get; set; }
    public int CurCardCount { get; private set; }
    public bool IsSkinShown { get; private set; }

    private static ConfigResourceLoader Configs => ConfigResourceLoader.Instance;

    public override void Init()
    {
        Bind();
        if (CardConfig is not { } card)
            return;
        IsLocked = CardCommodity == null;
        Show(_cardMask, false);
        Write(_coinText, card.price);
        Write(_coinPlayText, card.price);
        if (_gradeImg.Alive())
            _gradeImg.Sprite = Configs.GetGradeImage(card.e_grade, card.star);
        ShowPicture(_faceImg, card.icon);
        if (IsLocked)
            ShowPicture(_lockedImg, card.icon_lock);
        _starView.OrNone()?.SetStar(card.star);
        DecideLock(card);
    }

    /// <summary>Call this after the player's entry has changed.</summary>
    public void RefreshInfo()
    {
        if (CardConfig is not { } card)
            return;
        IsLocked = CardCommodity == null;
        ShowNew();
        var skin = CardCommodity is { skinId: not 0 } entry ? Configs.GetSkinConfig(Configs.GetIdConfig(entry.skinId)?.goods_id ?? 0) : null;
        IsSkinShown = skin != null;
        ShowPicture(_faceImg, skin?.skin_icon ?? (card.icon == "icon_126" ? "icon_126_1" : card.icon));
        ShowCount();
        DecideLock(card);
    }

    public virtual void ShowNew()
    {
        if (CardCommodity != null)
            ShowBadges(HttpService.Instance.GetNewCardState(CardCommodity.id));
    }

    public virtual void CloseNew()
    {
        if (CardCommodity == null)
            return;
        HttpService.Instance.SetNewCardState(false, CardCommodity.id);
        ShowBadges(false);
    }

    public virtual void SetLocked()
    {
        Open();
        HideAll(_countObj, _timerPnl, _addBtn, _faceImg, _coinPnl, _playBtn, _coinPlayBtn, _newBadge, _saleBadge, _adBadge);
        Show(_lockedImg, true);
    }

    public virtual void SetUnlocked()
    {
        Open();
        HideAll(_lockedImg, _addBtn, _coinPnl, _timerPnl);
        Show(_faceImg, true);
        ShowCount();
        UnSelect();
    }

    public void SetUnvisible() => Close();

    public virtual void Select(bool Isclick)
    {
        CardGetBigger();
        CheckIsProtect();
        VLDebug.Log($"SelectCard:{CardId}");
    }

    public virtual void UnSelect()
    {
        if (CardCommodity is { count: 0 })
            switch (CardConfig?.e_price_type)
            {
                case PriceType.Cash: Show(_timerPnl, false); break;
                case PriceType.Coin: Show(_coinPnl, true); break;
                case PriceType.PartCoin: Show(_timerPnl, true); break;
            }
        HideAll(_adAddBtn, _playBtn, _coinPlayBtn, _notePnl);
        CardGetSmaller();
    }

    public virtual void OpenNote(bool state)
    {
        VLDebug.Log($"OpenNote {CardId}: {_notePnl.OrNone()?.ActiveSelf}");
        Show(_notePnl, state);
        VLDebug.Log($"OpenNote {CardId}: {_notePnl.OrNone()?.ActiveSelf}");
    }

    /// <summary>Nothing can be lost in a friend match, so it shows no protection.</summary>
    public void CheckIsProtect()
    {
        var isProtected = false;
        if (MainPageController.Instance.OrNone()?.CardSelectPresenter.OrNone()?._isFriendMatch != true)
        {
            isProtected = HttpService.Instance.GetProtectCardType();
            VLDebug.Log($"检查显示是否保护{isProtected}");
        }
        SetProtectCardState(isProtected);
    }

    public void SetProtectCardState(bool state)
    {
        state &= CardConfig?.e_price_type != PriceType.Ad;
        Show(_playProtect, state);
        Show(_coinPlayProtect, state);
    }

    public virtual void CardGetBigger()
    {
        _selectAnim.OrNone()?.Play("Idle");
        _isSelected = true;
        Turn(Raised, Stretched, Tilted);
    }

    public virtual void CardGetSmaller()
    {
        if (!_isSelected)
            return;
        _isSelected = false;
        _selectAnim.OrNone()?.Play("Default");
        Turn(Vector3.Zero, Vector3.One, Vector3.Zero);
    }

    public Vector3 GetPlayBtnPos() => _playBtn.OrNone()?.Transform.Position ?? Transform.Position;

    private void Turn(Vector3 place, Vector3 scale, Vector3 angles)
    {
        if (_cardBody.OrNone() is not { } body)
            return;
        Tween.Kill(body);
        foreach (var tween in new[] { body.LocalMoveTo(place, SecondsToTurn), body.ScaleTo(scale, SecondsToTurn), body.RotateTo(angles, SecondsToTurn) })
            tween.SetTarget(body).BindTo(body.Object);
    }

    private void DecideLock(CardConfig card)
    {
        if (CardCommodity != null && Enum.IsDefined(card.e_unlock))
            SetUnlocked();
        else if (card.e_unlock == UnlockType.UnlockVisible)
            SetUnvisible();
        else if (card.e_unlock == UnlockType.UnlockShadow)
            SetLocked();
    }

    private void ShowBadges(bool isNew)
    {
        Show(_newBadge, isNew);
        Show(_saleBadge, !isNew && IsSeasonSaleCard);
        Show(_adBadge, !isNew && CardConfig?.e_price_type == PriceType.Ad);
    }

    private void ShowCount()
    {
        CurCardCount = CardCommodity?.count ?? 0;
        Show(_countObj, CurCardCount > 1);
        Write(_countText, CurCardCount);
    }

    /// <summary>Pictures that arrive after the card has switched to another character are dropped.</summary>
    private void ShowPicture(Image? image, string? name)
    {
        if (!image.Alive() || name == null || _wanted.GetValueOrDefault(image) == name)
            return;
        _wanted[image] = name;
        image.Sprite = Configs.EmptySprite;
        Configs.LoadAssetAsync(Object, AssetType.CardImage, name, sprite =>
        {
            if (image.Alive() && _wanted[image] == name)
                image.Sprite = sprite;
        });
    }

    private void Bind()
    {
        if (_isBound)
            return;
        _isBound = true;
        OnClick(_selectBtn, () => OnSelect?.Invoke(true));
        OnClick(_playBtn, () => OnPlay?.Invoke());
        OnClick(_addBtn, () => OnAddCard?.Invoke());
        OnClick(_coinPlayBtn, () =>
        {
            Show(_cardMask, true);
            OnCoinPlay?.Invoke();
        });
    }

    private void OnClick(Button? button, Action action)
    {
        if (button.Alive())
            button.Clicked += () =>
            {
                if (CardCommodity == null)
                    return;
                SignalBus.OnPlayAudio?.Invoke("AL_Normal_Click");
                action();
            };
    }

    private static void Show(EngineObject? part, bool isShown) =>
        (part.OrNone() as SceneObject ?? (part.OrNone() as Component)?.Object)?.SetActive(isShown);

    private static void HideAll(params EngineObject?[] parts)
    {
        foreach (var part in parts)
            Show(part, false);
    }

    private static void Write(Label? label, int number)
    {
        if (label.Alive())
            label.Text = number.ToString();
    }
}
