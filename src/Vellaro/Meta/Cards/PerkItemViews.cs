/*
 * Shows perks as the player chooses them, carries them into battle and gets them in a box. In
 * UIPropBaseItemview the long Init stores the config, count and use state, then calls the short
 * Init to draw them; a press goes through Choose to OnClickPerks. The free and the paid entry
 * differ in how they count and in when they can be selected. UIPropSelectButton keeps one config
 * and draws its icon and count, while the last two classes open a popup and drive the box's
 * animator.
 */
namespace Vellaro.Match3.Views;

/// One perk among those that the player chooses from. The page's script decides what a press does.
public class UIPropBaseItemview : MonoBase
{
    private const float SecondsToGrow = 0.25f, SecondsToRead = 1f;

    [Field] public Image? _backImg, _iconImg;
    [Field] public SceneObject? _emptyMask, _selectMask, _infoObj;
    [Field] public Label? _infoText, _nameText;
    [Field] public Button? _selectBtn;

    public PropConfig? PropConfig;
    public BaseCommodity? Commodity;
    public PerksUseState UseState;
    public Action<UIPropBaseItemview>? OnClickPerks;

    private Tween? _hiding;

    public int PropId { get; private set; }

    public virtual void Init(PropConfig porpconfig, BaseCommodity? baseCommodity, PerksUseState useState)
    {
        (PropId, PropConfig, UseState) = (porpconfig.id, porpconfig, useState);
        // A new object, so later changes to the caller's commodity do not reach this view. A null
        // commodity counts as 0.
        Commodity = new() { id = PropId, count = baseCommodity?.count ?? 0 };
        _infoObj.OrNone()?.SetActive(false);
        // Runs the subclass's override, which may draw from Commodity and UseState, so both have
        // to be set by now.
        Init();
    }

    public override void Init()
    {
        if (_nameText.Alive())
            _nameText.Text = TansyTools.Instance.GetLocalizedString(ConfigResourceLoader.Instance.GetIdConfig(PropId)?.localizeKey ?? "");
        if (PropConfig is { icon: { } name } config)
            ConfigResourceLoader.Instance.LoadAssetAsync(Object, AssetType.CardImage, name, icon =>
            {
                // The icon can arrive after the view has been set up for another perk; comparing
                // the configs drops such a late one.
                if (_iconImg.Alive() && PropConfig == config)
                    _iconImg.Sprite = icon;
            });
        _emptyMask.OrNone()?.SetActive(false);
        _selectMask.OrNone()?.SetActive(false);
    }

    public virtual void SetSelectDisplayState(bool isSelected) { }
    /// <summary>
    /// Keeps the caller's own object, where Init makes a new one, and lets Commodity become null.
    /// </summary>
    public virtual void UpdateInfo(BaseCommodity? baseCommodity) => Commodity = baseCommodity;

    public virtual void RefreshInfo()
    {
        _infoObj.OrNone()?.SetActive(false);
        if (_infoText.Alive())
            _infoText.Text = "";
    }

    /// The only listener, however often the view is set up.
    protected void ListenTo(Button? button, Action action)
    {
        if (!button.Alive())
            return;
        button.RemoveAllListeners();
        UIExpView.OnClick(button, action);
    }

    protected void Choose()
    {
        // The listener may change UseState, for instance through SetSelectDisplayState, so the
        // state is read only afterwards. The bubble therefore follows the outcome of the press,
        // not the state before it.
        OnClickPerks?.Invoke(this);
        if (UseState == PerksUseState.Using)
            ShowSelectTipAnimation();
    }

    /// A bubble that says that the perk is chosen; a second press takes it away.
    protected void ShowSelectTipAnimation()
    {
        if (!_infoObj.Alive())
            return;
        var bubble = _infoObj.Transform;
        if (!_infoObj.ActiveSelf)
        {
            _infoObj.SetActive(true);
            // The tween grows from the present scale, so without this a bubble left at full size
            // would appear at once.
            bubble.LocalScale = Vector3.Zero;
            bubble.ScaleTo(1f, SecondsToGrow).SetEase(Ease.OutQuad).BindTo(_infoObj);
            if (_infoText.Alive())
                _infoText.Text = TansyTools.Instance.GetLocalizedString("win.perks.selected");
            _hiding?.Kill();
            // The second counts from the press and includes the growing: 0.25 s to grow leaves
            // about 0.75 s at full size before it shrinks.
            _hiding = TansyTools.Instance.DOLateExec(SecondsToRead, _infoObj, HideTip);
        }
        else if (bubble.LocalScale.X == 1f)
        {
            // Reached only at full size, so a press while the bubble grows or shrinks does
            // nothing. The waiting timer has to go, or it would start a second shrinking later.
            _hiding?.Kill();
            HideTip();
        }
    }

    /// <summary>
    /// The bubble is switched off only once it has shrunk. Until then it still counts as active,
    /// which keeps ShowSelectTipAnimation from starting it again halfway.
    /// </summary>
    private void HideTip() => _infoObj!.Transform.ScaleTo(0f, SecondsToGrow).SetEase(Ease.OutQuad).OnComplete(() => _infoObj.SetActive(false)).BindTo(_infoObj);
}

/// There is always one more of these.
public class UIPropFreeItemview : UIPropBaseItemview
{
    public override void Init(PropConfig porpconfig, BaseCommodity? baseCommodity, PerksUseState useState)
    {
        base.Init(porpconfig, baseCommodity, useState);
        // Replaces the count that the base took from the caller, so a free perk has 1 even when
        // none was passed. The drawing has already run by now, but for a free perk it does not
        // read the count.
        Commodity = new() { id = porpconfig.id, count = 1 };
    }

    public override void Init()
    {
        base.Init();
        ListenTo(_selectBtn, Choose);
    }

    public override void SetSelectDisplayState(bool isSelected)
    {
        _selectMask.OrNone()?.SetActive(isSelected);
        UseState = isSelected ? PerksUseState.Using : PerksUseState.None;
    }
}

/// There are as many as the player has.
public class UIPropPayItemview : UIPropBaseItemview
{
    [Field] public Image? _countImg;
    [Field] public Label? _countText;
    [Field] public Button? _addBtn;
    [Field] public Sprite? _payBackSprite, _lockBackSprite;

    public override void Init(PropConfig porpconfig, BaseCommodity? baseCommodity, PerksUseState useState)
    {
        // Looks at the parameter because UseState still holds its former value until the base has
        // run.
        if (_backImg.Alive())
            _backImg.Sprite = useState == PerksUseState.Lock ? _lockBackSprite : _payBackSprite;
        base.Init(porpconfig, baseCommodity, useState);
    }

    public override void Init()
    {
        base.Init();
        ListenTo(_selectBtn, Choose);
        ListenTo(_addBtn, () => OnClickPerks?.Invoke(this));
        // Has to follow the base, which hides the empty mask that this may need to show.
        ShowOwned();
    }

    public override void UpdateInfo(BaseCommodity? baseCommodity)
    {
        base.UpdateInfo(baseCommodity);
        ShowOwned();
    }

    public override void SetSelectDisplayState(bool isSelected)
    {
        // A locked perk stays locked whatever is asked. Its mask can be turned on here, but a
        // request to deselect leaves it as it is; Init is what hides it.
        if (UseState == PerksUseState.Lock)
        {
            if (isSelected)
                _selectMask.OrNone()?.SetActive(true);
            return;
        }
        // With a count of 0 or a null commodity, a request to select ends as a deselection: the
        // mask goes off and the state becomes None.
        isSelected &= Commodity is { count: >= 1 };
        _selectMask.OrNone()?.SetActive(isSelected);
        UseState = isSelected ? PerksUseState.Using : PerksUseState.None;
    }

    private void ShowOwned()
    {
        // A null commodity and a count of 0 look the same: add button and empty mask on, number
        // image off.
        var isOwned = Commodity is { count: not 0 };
        _addBtn.OrNone()?.Object.SetActive(!isOwned);
        _emptyMask.OrNone()?.SetActive(!isOwned);
        _countImg.OrNone()?.Object.SetActive(isOwned);
        if (_countText.Alive())
            _countText.Text = $"{Commodity?.count ?? 0}";
    }
}

/// A place for a perk that goes into the battle.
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
        // Set first, because ShowIcon and ShowCount both read it. If no config has this id it
        // becomes null, and both leave the old picture and number standing.
        _config = Find(baseCommodity);
        ShowIcon(AssetType.ConfigImage);
        ShowCount(baseCommodity.count);
    }

    public void AnimaSetProp(BaseCommodity baseCommodity)
    {
        // The config changes at once, but the icon and the count follow only after 0.4 s, when the
        // turning animation has run that long. This way takes the card image, where SetProp takes
        // the config image.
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
        // Stops the running tween so that two do not pull at the scale together when the choice
        // changes quickly.
        _scaling?.Kill();
        _scaling = _scaleTsfm.OrNone()?.ScaleTo(change ? Chosen : 1f, SecondsToScale).SetEase(Ease.Linear).BindTo(Object);
    }

    public void UpdateInfo()
    {
        // The count comes from the item list in the server's start data. If the slot is empty or
        // the perk is not in that list, the old number stays.
        if (_config != null && HttpService.Instance.InitInfo?.item?.Find(item => item.id == _config.id) is { } held)
            ShowCount(held.count);
    }

    private static PropConfig? Find(BaseCommodity perk) => ConfigResourceLoader.Instance.PropConfigs?.Find(config => config.id == perk.id);

    private void ShowIcon(AssetType type)
    {
        if (_config is { icon: { } icon } config)
            ConfigResourceLoader.Instance.LoadAssetAsync(Object, type, icon, sprite =>
            {
                // Guards against a slow load: the slot may hold another perk by now.
                if (_iconImg.Alive() && _config == config)
                    _iconImg.Sprite = sprite;
            });
    }

    private void ShowCount(int count)
    {
        if (_config == null)
            return;
        // A free perk gets the free back and no count object; any other perk gets the reverse.
        var isFree = Match3Util.IsFreePerks(_config.id);
        _freeBack.OrNone()?.SetActive(isFree);
        _payBack.OrNone()?.SetActive(!isFree);
        _countObj.OrNone()?.SetActive(!isFree);
        if (_countText.Alive())
            _countText.Text = $"{count}";
    }
}

/// <summary>
/// A popup whose content sits in a container of its own. The container is switched on before the
/// base opens and off after the base has closed, so it is active during both.
/// </summary>
public class UiPropPopView : MonoBase
{
    [Field] public SceneObject? _container;

    public override void Open()
    {
        SignalBus.OnPlayAudio?.Invoke("AL_switch");
        _container.OrNone()?.SetActive(true);
        base.Open();
        AddPopupOpenedRecord();
    }

    public override void Close()
    {
        base.Close();
        _container.OrNone()?.SetActive(false);
    }

    public override bool MobileBackDismiss()
    {
        Close();
        return true;
    }
}

/// A gift box that comes, opens and goes. Its animation tells when.
public class UIPropBoxAnim : MonoBase
{
    [Field] public Animator? _animator;

    /// <summary>
    /// Raised by OpenedBox and BoxExit. OpenBox and ExitBox only set the animator going, so a
    /// listener hears when a stage has been reached, not when it was asked for.
    /// </summary>
    public Action? OnOpenedBox, OnBoxExit;

    public override void Init()
    {
        base.Init();
        if (_animator.Alive())
            VLDebug.Log("礼物进场");
    }

    public void OpenBox() => Set("open");
    public void ExitBox() => Set("exit");
    public void OpenedBox() => OnOpenedBox?.Invoke();
    public void BoxExit() => OnBoxExit?.Invoke();

    private void Set(string state)
    {
        if (!_animator.Alive())
            return;
        // The trigger starts a change and the flag names which one. Flags are not reset here:
        // after OpenBox and then ExitBox both "open" and "exit" are true, and the animator's
        // transitions have to allow for that.
        _animator.SetTrigger("set");
        _animator.SetBool(state, true);
    }
}
