namespace Vellaro.Match3.Views;

/// <summary>The result screen, filled and run by its script.</summary>
public class UIResultView : MonoBase
{
    private const int TopOrder = 1000;

    private LuaObjectBehaviour? Lua => GetComponent<LuaObjectBehaviour>();

    public override void Init()
    {
        Lua?.InitBinder();
        Lua?.CallAction("Init");
    }

    public override void Open()
    {
        BattleCanvas.BringToFront(Object, TopOrder);
        Object.SetActive(true);
    }

    public override void Close() => Object.SetActive(false);

    public void ShowWin()
    {
        VLDebug.Log("ShowWin");
        Lua?.CallAction("ShowWin");
    }

    public void ShowLose()
    {
        VLDebug.Log("ShowLose");
        Lua?.CallAction("ShowLose");
    }

    public void ShowFriendResult()
    {
        VLDebug.Log("创建好友对战结算");
        Lua?.CallAction("ShowFriendResult");
    }
}

/// <summary>The base of the two result screens: every call goes to the script.</summary>
public abstract class UIResultSideView : MonoBase
{
    [Field] public Button? _okBtn;
    [Field] public Button? _skipBtn;
    [Field] public Image? _resultImg;
    [Field] public UIResultStarView? _resultStarView;
    [Field] public Image? _userPortraitImg;
    [Field] public Image? _userFlagImg;
    [Field] public Image? _papaImg;
    [Field] public Label? _userScoreText;
    [Field] public Image? _otherPortraitImg;
    [Field] public Image? _otherFlagImg;
    [Field] public Label? _otherNameText;
    [Field] public Label? _otherScoreText;
    [Field] public Label? _crownText;

    public override void Init() => CallLua("Init");
    public override void Open() => CallLua("Open");
    public void IsPapaScore(int score) => CallLua("IsPapaScore", score);
    public void SetCompleteAction(Action? onComplete) => CallLua("SetCompleteAction", onComplete);
}

public class UIResultWinView : UIResultSideView
{
    [Field] public Label? _okText;
    [Field] public Label? _nextText;
    [Field] public Button? _doubleCoinBtn;
    [Field] public Label? _coinText;
    [Field] public Label? _papaText;
    [Field] public Label? _tipText;
    [Field] public SceneObject? _btnPanel;
    [Field] public SceneObject? _watchAdPnl;
    [Field] public Transform? _spinParent;
    [Field] public Image? _roleImg;
    [Field] public Button? _okbtn2;
    [Field] public Label? _3TimesCoin;
    [Field] public SceneObject? _3TimesCoinobj;
}

public class UIResultLoseView : UIResultSideView
{
    [Field] public Label? _papaScoreText;
    [Field] public SceneObject? _card;
    [Field] public Label? _cardText;
    [Field] public Component? _uIBattleMonthCardView;
}

/// <summary>Three stars, each with an empty slot, a full star, an effect and an animation.</summary>
public class UIResultStarView : MonoBase
{
    [Field] public SceneObject? _star0Empty;
    [Field] public SceneObject? _star0;
    [Field] public SceneObject? _star0Fx;
    [Field] public SceneObject? _star1Empty;
    [Field] public SceneObject? _star1;
    [Field] public SceneObject? _star1Fx;
    [Field] public SceneObject? _star2Empty;
    [Field] public SceneObject? _star2;
    [Field] public SceneObject? _star2Fx;
    [Field] public ClipPlayer? _star0Anim;
    [Field] public ClipPlayer? _star1Anim;
    [Field] public ClipPlayer? _star2Anim;
    [Field] public int _starCount;
}
