namespace Vellaro.Match3.Views;

/// <summary>The rings inside the wheels, which turn on the tenth star; scripts run them.</summary>
public class UISpinsView : PopupWindow
{
    [Field] public Toggle? _spin1Toggle, _spin2Toggle;
    [Field] public UIBaseSpin? _uINormalSpin, _uISuperSpin;
    [Field] public Label? _coinText, _normalSpinText, _superSpinText;
    [Field] public Image? _normalSpinImage, _superSpinImage;
    [Field] public SceneObject? _maskObj;
    [Field] public Button? _backButton;

    public override void Init() => CallLua("Init");
    public override void Close() => CallLua("Close");
}

public class UIBaseSpin : MonoBase
{
    [Field] public UISpinProgressView? _spinStarScrollbar;
    [Field] public Label? _upgradeText, _rotateNeedCountText, _unlockAtText, _needMoneyText;
    [Field] public SceneObject? _rotateSpin;
    [Field] public Button? _upGradeBtn, _spinMoneyBtn;
    [Field] public UISpinPrizeRotate? _uISpinPrizeRotate;
    [Field] public UISpinInsideRotate? _uISpinInsideRotate;
    [Field] public ClipPlayer? _rotateAnim;

    public List<SpinConfig> _spinsCommodities = [];
}

public class UINormalSpin : UIBaseSpin;

public class UISuperSpin : UIBaseSpin;

/// <summary>Shows how many stars are lit.</summary>
public class UISpinProgressView : MonoBase
{
    [Field] public UIRect? _progressRtsfm;
}

/// <summary>A light that runs around a ring of prizes; its script moves it.</summary>
public class UISpinInsideRotate : MonoBase
{
    [Field] public Transform? rewardImgTran, _prizeParent, _defprizeParent;
    [Field] public SceneObject? eff_TurnFrame, eff_SelectFrame, _insideMask, _showPrizeobj, _prizeobj;
    [Field] public List<SpinRotaryCell> rewardCellArr = [];

    protected override void OnUpdate() => CallLua("Update");
}

public class UISpinPrizeRotate : MonoBase
{
    protected override void OnUpdate() => CallLua("FixedUpdate");
}
