/*
 * Holds the popups around a player's profile. UIPlayerInfoView passes its calls on to a script
 * with CallLua, and UIChangeIconFlagView only gives its script the fields and services to work
 * with. UIChangeNickName does its opening and closing in C#: Init(int) notes the reason and opens
 * it, and Close plays an animation and then destroys the object, so an instance serves for one
 * showing.
 */
using System.Text;

namespace Vellaro.Match3.Views;

/// Who a player is, and how they have played; its script fills it.
public class UIPlayerInfoView : MonoBase
{
    [Field] public Image? UserIcon;
    [Field] public Button? _closeButton, _bgCloseButton, _changeIconButton, _changNameButton;
    [Field] public Label? _nameInput, _CupText;
    [Field] public Image? _Flag, _userIcom;
    [Field] public UIChangeIconFlagView? _uIChangeIconView;
    [Field] public Label? _starsEarned, _bestMoveScore, _winningGames, _longestWinStreak, _currentWinStreak, _gamePlayed, _bestGameScore, _averageScore, _winRateScore;
    [Field] public Animator? InfoAnimator;
    public bool _isRequestingUserData;

    public override void Init() => CallLua("Init");
    public void ShowPlayerInfo(string uid) => CallLua("ShowPlayerInfo", uid);
    public override void Open() => CallLua("Open");
}

/// The choice of a picture and a flag; its script runs it.
public class UIChangeIconFlagView : MonoBase
{
    [Field] public Image? UserIcon;
    [Field] public Button? _closeButton, _okButton;
    [Field] public Label? _nameText;
    [Field] public Image? _Flag, _userIcom;
    [Field] public UIChangeFlagView? uIChangeFlagView;
    [Field] public UIChangeAvataView? uIChangeavataView;
    [Field] public Toggle? _iconToggleGroup, _flagToggleGroup;

    public FlagConfig? _selectFlagConfig;
    public AvataConfig? _selectAvataConfig;
    public HttpService _httpService => HttpService.Instance;
    public ConfigResourceLoader _resourceLoader => ConfigResourceLoader.Instance;
}

/// Asks for a new name.
public class UIChangeNickName : MonoBase
{
    /// <summary>
    /// The object is destroyed after this time, so a longer "Close" clip would be cut off.
    /// </summary>
    private const double SecondsToClose = 0.3;

    [Field] public Button? CloseBtn, OkBtn;
    [Field] public Label? TitleText;
    [Field] public InputField? ChangeNameInputField;
    [Field] public SceneObject? ChangeNameView;
    [Field] public ClipPlayer? _Bgview;

    /// Why: chosen by the opener.
    public int _changeType;

    public override void Init() => UIExpView.OnClick(CloseBtn, Close);

    /// <summary>
    /// Does not call the Init without parameters, which is the one that connects the close button.
    /// </summary>
    public void Init(int changeNameType)
    {
        _changeType = changeNameType;
        Open();
    }

    public override void Open()
    {
        SignalBus.OnPlayAudio?.Invoke(Defines.Audio.AL_switch);
        base.Open();
        _Bgview.OrNone()?.Play("Default");
        AddPopupOpenedRecord();
    }

    public override void Close()
    {
        _Bgview.OrNone()?.Play("Close");
        // The record of open popups is cleared at once, while the view itself stays for another
        // 0.3 s so that its closing animation can be seen.
        OnRemovePopupOpenedRecord();
        TansyTools.Instance.DOLateExec((float)SecondsToClose, Object, () =>
        {
            // Runs late for the same reason: closing or destroying the object straight away would
            // end the animation before it was seen.
            base.Close();
            EngineObject.Destroy(Object);
        });
    }

    /// <summary>
    /// Adds the click sound, then takes the same way out as the close button.
    /// </summary>
    public override bool MobileBackDismiss()
    {
        SignalBus.OnPlayAudio?.Invoke(Defines.Audio.AL_Normal_Click);
        Close();
        return true;
    }

    /// For scripts to supply.
    public void RecSuccessfully() { }

    /// Signs beyond ASCII, and question marks, count twice.
    public int GetLength(string? text) => (text ?? "").EnumerateRunes().Sum(rune => rune.IsAscii && rune != new Rune('?') ? 1 : 2);
}
