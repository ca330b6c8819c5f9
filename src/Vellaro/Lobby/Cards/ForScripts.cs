/*
 * Collects small card, skin and popup views that are mostly fields for scripts. The star views
 * forward their calls to script functions of the same name. UiPropPopView, UIPropBoxAnim and
 * UINewSkinUnlock have logic of their own: a container switched along with the popup, animator
 * states reported back through callbacks, and a skin looked up, shown and then acknowledged on
 * closing.
 */
namespace Vellaro.Match3.Views;

// No template uses these, but scripts may.

/// <summary>Shows the skill's video enlarged.</summary>
public class UISelectCardMovieLayer : Component
{
    [Field] public SceneObject? _cardPnl;
    [Field] public List<Button> _movieBtns = [];
    [Field] public Button? _closeBtn;
}

public class UIArtCardStarView : MonoBase
{
    [Field] public SceneObject? _star1, _star2, _star3, _crown, _skinStar1, _skinStar2, _skinStar3, _skinCrown;
    [Field] public bool _isSkin;

    public void SetStar(int star) => CallLua("SetStar", star);
    public void SetCrown(int crown) => CallLua("SetCrown", crown);
    public void SetUR(int crown) => CallLua("SetUR", crown);
    public void SetMark(StarType starType, int mark) => CallLua("SetMark", starType, mark);
    public void CloseAllStar() => CallLua("CloseAllStar");
}

public class UIArtCardSetStar : MonoBase
{
    [Field] public List<Image> _images = [], _backs = [];
    [Field] public StarType _starType;

    public void SetStar() => CallLua("SetStar");
}

public class UIBattleCardReBack : MonoBase
{
    [Field] public Image? _leftCardBack, _rightCardBack, _leftRole, _rightRole;
    [Field] public UICardStarView? _cardStarView;
}

public class UINewCardUnlockView : MonoBase
{
    [Field] public Image? _roleImg;
    [Field] public Label? _nameText, _unlockText;
    [Field] public Button? _closeBtn;

    public int _newCardCount;
}

public class UIOnfireItemView : MonoBase
{
    public string _productId = "";
    public int _goodsId, _extraValue, _index;

    [Field] public Button? _btn;
    [Field] public Label? _extraText, _extraText2;
    [Field] public Transform? _startTransform;
}

public class UiPropPopView : MonoBase
{
    [Field] public SceneObject? _container;

    public override void Open()
    {
        SignalBus.OnPlayAudio?.Invoke("AL_switch");
        // The container is switched on before the base opens the view, and Close switches it off
        // only after the base has closed it.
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

/// <summary>A gift box that appears, opens and leaves, timed by its animation.</summary>
public class UIPropBoxAnim : MonoBase
{
    [Field] public Animator? _animator;

    public Action? OnOpenedBox, OnBoxExit;

    public override void Init()
    {
        base.Init();
        if (_animator.Alive())
            VLDebug.Log("礼物进场");
    }

    /// <summary>
    /// OpenBox and ExitBox start an animation; OpenedBox and BoxExit are the reports that it has
    /// finished, and only pass the news to the callbacks.
    /// </summary>
    public void OpenBox() => Set("open");
    public void ExitBox() => Set("exit");
    public void OpenedBox() => OnOpenedBox?.Invoke();
    public void BoxExit() => OnBoxExit?.Invoke();

    private void Set(string state)
    {
        if (!_animator.Alive())
            return;
        // The trigger and the bool go together: the bool names the state wanted. Nothing here sets
        // a bool back to false, so after ExitBox both "open" and "exit" are true.
        _animator.SetTrigger("set");
        _animator.SetBool(state, true);
    }
}

// Types of their own for the templates of each grade.
public class UICardDisplayViewCopper : UICardDisplayView;
public class UICardDisplayViewSilver : UICardDisplayView;
public class UICardDisplayViewGold : UICardDisplayView;
public class UICardDisplayViewDiamonds : UICardDisplayView;
public class UICardDisplayViewLegend : UICardDisplayView;

/// <summary>"A new look!"</summary>
public class UINewSkinUnlock : MonoBase
{
    [Field] public Image? _roleImg;
    [Field] public Label? _nameText;
    [Field] public Button? _closeBtn, _shareBtn;

    public int _newCardCount;
    public Action? OnClosed;

    public override void Init()
    {
        // Starts hidden; ShowNewPerson opens the view once it has a skin to show.
        Close();
        UIExpView.OnClick(_closeBtn, CloseView);
    }

    /// <summary>
    /// Takes the general id, not the skin's own: the id's config gives goods_id, and that finds the
    /// skin. If either is missing, the view stays as it was and nothing opens.
    /// </summary>
    public void ShowNewPerson(int skinid)
    {
        var configs = ConfigResourceLoader.Instance;
        if (configs.GetSkinConfig(configs.GetIdConfig(skinid)?.goods_id ?? 0) is not { } skin)
            return;
        if (_nameText.Alive())
            _nameText.Text = TansyTools.Instance.GetLocalizedString(skin.name_id ?? "");
        // The portrait may arrive after the view has opened or its image has been destroyed, hence
        // the check inside the callback.
        configs.LoadAssetAsync(Object, AssetType.RoleSprite, skin.skin_portrait ?? "", portrait =>
        {
            if (_roleImg.Alive())
                _roleImg.Sprite = portrait;
        });
        Open();
    }

    public override void Open()
    {
        SignalBus.OnPlayAudio?.Invoke("AL_switch");
        base.Open();
    }

    /// <summary>
    /// Use this rather than Close when the player dismisses the view: Close alone neither empties
    /// the list of new cards nor calls OnClosed. The list is emptied first, so an OnClosed handler
    /// already finds it empty.
    /// </summary>
    public void CloseView()
    {
        Close();
        HttpService.Instance.UnlockNewCards.Clear();
        OnClosed?.Invoke();
    }
}

public class UISkinSkillView : MonoBase
{
    public SkinConfig? _skinConfig;
    public CardConfig? _cardConfig;
    public SkinType _skinType;

    /// <summary>Its script does the rest.</summary>
    public void ShowSkill(SkinConfig skinConfig) =>
        (_skinConfig, _cardConfig, _skinType) = (skinConfig, ConfigResourceLoader.Instance.GetCardConfig(skinConfig.card_id), skinConfig.e_skin_type);
}
