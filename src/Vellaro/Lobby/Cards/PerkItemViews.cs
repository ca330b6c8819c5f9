/*
 * Fills a perk's view with its name, icon and count, and passes clicks on to OnClickPerks. The
 * long Init stores the perk and then calls the short virtual one, which draws it and, in
 * UIPropFreeItemview, attaches the button. A click runs Choose, which tells the listener and then
 * may show the "selected" bubble, depending on UseState.
 */
namespace Vellaro.Match3.Views;

/// <summary>One of the perks that the player can choose from. The page's script decides what a click does.</summary>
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

    /// <summary>
    /// The fields are set before the short Init because that reads PropId and PropConfig. Without a
    /// commodity the count is 0.
    /// </summary>
    public virtual void Init(PropConfig porpconfig, BaseCommodity? baseCommodity, PerksUseState useState)
    {
        (PropId, PropConfig, UseState) = (porpconfig.id, porpconfig, useState);
        Commodity = new() { id = PropId, count = baseCommodity?.count ?? 0 };
        _infoObj.OrNone()?.SetActive(false);
        Init();
    }

    public override void Init()
    {
        if (_nameText.Alive())
            _nameText.Text = TansyTools.Instance.GetLocalizedString(ConfigResourceLoader.Instance.GetIdConfig(PropId)?.localizeKey ?? "");
        if (PropConfig is { icon: { } name } config)
            ConfigResourceLoader.Instance.LoadAssetAsync(Object, AssetType.CardImage, name, icon =>
            {
                // The view may have been given another perk while the icon loaded; comparing
                // configs drops the outdated picture.
                if (_iconImg.Alive() && PropConfig == config)
                    _iconImg.Sprite = icon;
            });
        _emptyMask.OrNone()?.SetActive(false);
        _selectMask.OrNone()?.SetActive(false);
    }

    public virtual void SetSelectDisplayState(bool isSelected) { }
    public virtual void UpdateInfo(BaseCommodity? baseCommodity) => Commodity = baseCommodity;

    public virtual void RefreshInfo()
    {
        _infoObj.OrNone()?.SetActive(false);
        if (_infoText.Alive())
            _infoText.Text = "";
    }

    /// <summary>Replaces earlier listeners, since the view may be set up more than once.</summary>
    protected void ListenTo(Button? button, Action action)
    {
        if (!button.Alive())
            return;
        button.RemoveAllListeners();
        UIExpView.OnClick(button, action);
    }

    protected void Choose()
    {
        // The listener goes first because it may change UseState, for instance through
        // SetSelectDisplayState, and the bubble depends on the new value.
        OnClickPerks?.Invoke(this);
        if (UseState == PerksUseState.Using)
            ShowSelectTipAnimation();
    }

    /// <summary>Shows a bubble saying that the perk is selected; a second click hides it.</summary>
    protected void ShowSelectTipAnimation()
    {
        if (!_infoObj.Alive())
            return;
        var bubble = _infoObj.Transform;
        if (!_infoObj.ActiveSelf)
        {
            _infoObj.SetActive(true);
            bubble.LocalScale = Vector3.Zero;
            bubble.ScaleTo(1f, SecondsToGrow).SetEase(Ease.OutQuad).BindTo(_infoObj);
            if (_infoText.Alive())
                _infoText.Text = TansyTools.Instance.GetLocalizedString("win.perks.selected");
            _hiding?.Kill();
            // The second runs from the click, and growing takes 0.25 of it, so the bubble stands
            // at full size for about 0.75 seconds.
            _hiding = TansyTools.Instance.DOLateExec(SecondsToRead, _infoObj, HideTip);
        }
        else if (bubble.LocalScale.X == 1f)
        {
            _hiding?.Kill();
            HideTip();
        }
    }

    /// <summary>
    /// Deactivated only after shrinking, since the active state is what tells
    /// ShowSelectTipAnimation whether to start a new bubble.
    /// </summary>
    private void HideTip() => _infoObj!.Transform.ScaleTo(0f, SecondsToGrow).SetEase(Ease.OutQuad).OnComplete(() => _infoObj.SetActive(false)).BindTo(_infoObj);
}

/// <summary>A free perk, which never runs out.</summary>
public class UIPropFreeItemview : UIPropBaseItemview
{
    public override void Init(PropConfig porpconfig, BaseCommodity? baseCommodity, PerksUseState useState)
    {
        base.Init(porpconfig, baseCommodity, useState);
        // Replaces the commodity set by the base, whose count would be 0 when none was given.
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
