namespace Vellaro.Match3.Views;

// Windows implemented by their scripts: these classes hold what the scripts work with.

public class ChangeAccountView : PopupWindow
{
    [Field] public Transform? _canvasTsfm;
    [Field] public SceneObject? _btnPanel, _checkBoxTip, _privacyObject;
    [Field] public Button? _wxBtn, _qqBtn, _appleBtn, _btnNotifice;
    [Field] public Toggle? _privacyToggle;
    [Field] public Component? _linkHelper;
    [Field] public UILoadingView? _loadingView;
}

public class UILanguageView : MonoBase
{
    [Field] public UILanguageSelectView? _selectView;
    [Field] public UILanguageConfirmView? _confirmView;
}

public class UILanguageSelectView : MonoBase
{
    [Field] public UIRect? _lightImgRtsfm;
    [Field] public Button? _closeBtn, _enBtn, _jaBtn, _zhcnBtn, _porBraBtn, _pycBraBtn, _frenchBtn, _italianBtn, _germanBtn, _polishBtn, _koreanBtn;

    public string _selectedCode = "";
    public Action<string>? OnChangeLanguage;
    public Action? OnClosed;
}

public class UILanguageConfirmView : MonoBase
{
    [Field] public Button? _confirmBtn, _cancelBtn;

    public Action? OnConfirm, OnCancel;
}

public class UIRecoveryView : MonoBase
{
    [Field] public Button? _closeBtn, _yesBtn, _noBtn;
    [Field] public Label? _nameText, _crownText, _coinText;
}

public class UIServerdownView : MonoBase
{
    [Field] public Label? _contentText;
    [Field] public Button? _btnClose;

    public int _sec;
    public Tween? _timeTweener;
}

/// <summary>Links to the players' communities.</summary>
public class UIOfficailCommunityView : PopupWindow
{
    [Field] public Button? _closeBtn;

    public override void Init() => CallLua("Init");
}

public class UISettingMusicView : MonoBase
{
    [Field] public Button? _closeBtn, _languageBtn, _teamOfUsButton, _PrivaceButton, _copyButton, _btnRedCode;
    [Field] public Toggle? _musicToggle, _soundToggle;
    [Field] public Image? _musicCloseImage, _musicOpenImage, _soundCloseImage, _soundOpenImage;
    [Field] public Label? _version, _userID;
    [Field] public SceneObject? DebugViewPre, _debugArea, _Bgview;

    public Action? OnCloseMusicSetting;
}

public class UISettingView : MonoBase
{
    [Field] public UISettingMusicView? _musicsettingPnl;
    [Field] public Button? _spinBtn, _friendBtn, _inviteFriendsBtn, _expressionBtn, _freeCoinBtn, _settingBtn, _signBtn, _CloseBtn, _serviceBtn, _rankBtn, _newsBtn;
    [Field] public ClipPlayer? _anim;
    [Field] public SceneObject? _spinRedPoint, _signRedPoint, _inviteFriendsRedPoint, _friendsRedPoint, _newsRedPoint;
}

/// <summary>Developer settings during a battle.</summary>
public class GameDebugSetting : Component
{
    [Field] private Button? _applyBtn;
    [Field] private InputField? _inputField;

    protected override void OnStarted() => UIExpView.OnClick(_applyBtn, () =>
    {
        if (!int.TryParse(_inputField.OrNone()?.Text.Trim(), out _))
            VLDebug.LogWarning("A number is needed here");
        Object.SetActive(false);
    });
}
