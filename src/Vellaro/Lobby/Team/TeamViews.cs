namespace Vellaro.Match3.Views;

// The team's pages. Their logic is in their scripts; these classes hold what the scripts work with and what others call.

/// <summary>Switches between the page's tabs.</summary>
public class UITeamTopToggleView : MonoBase
{
    [Field] public UITeamChatPageView? _teamChatPageView;
    [Field] public UITeamTeamPageView? _teamTeamPageView;
    [Field] public UITeamSearchPageView? _teamSearchPageView;
    [Field] public Toggle? _teamChatToggleGroup, _teamTeamsToggleGroup, _teamSearchToggleGroup;
    [Field] public SceneObject? _ToggletitleLeft, _ToggletitleCenter;
    [Field] public Label? _textChatToggle, _textTeamToggle, _textSearchToggle;
}

/// <summary>The player's own team: its chat and its members.</summary>
public class UITeamChatPageView : MonoBase
{
    [Field] public UITeamChatListView? _chatListView;
    [Field] public UITeamChatMemberListView? _chatMemberListView;
}

public class UITeamChatListView : MonoBase
{
    [Field] public Label? _teamName, _teanStar, _onLinePeople;
    [Field] public Image? _teamImage;
    [Field] public Transform? _ChatGropParent;
    [Field] public UITeamChatHelpItemView? _ChatHelpItemPrefab;
    [Field] public UITeamChatSelfMsgItemView? _ChatSelfMsgItemPrefab;
    [Field] public UITeamChatOtherMsgItemView? _ChatOtherMsgItemPrefab;
    [Field] public Button? _helpButton, _sendMsgButton;
    [Field] public InputField? _msgButtonInput;
    [Field] public Orrin.ScrollView? _chatScrollView;

    public override void Init() => CallLua("Init");
    public void ShowTeamInfo(MySelfTeamInfo info) => CallLua("ShowTeamInfo", info);
    public void EnterChatRoom() => CallLua("EnterChatRoom");
    public void LeaveTeam() => CallLua("LeaveTeam");
}

public class UITeamChatMemberListView : MonoBase
{
    [Field] public Button? _teamInfoBtn;
    [Field] public Image? _teamIcon;
    [Field] public Label? _teamStar, _teamName, _teamNumber;
    [Field] public Orrin.ScrollView? _pageScroller;
    [Field] public UIRect? _scrollerRectTrans;
    [Field] public UITeammateListDisplayView? _uITeammateListDisplayView;

    public override void Init()
    {
        Object.SetActive(true);
        CallLua("Init");
    }

    public void RequestMembers(long tid, Action<SGetTeamItemsResult> onComplete) => CallLua("RequestMembers", tid, onComplete);
    public void LeaveTeam() => CallLua("LeaveTeam");
}

/// <summary>A chat message, or a request for a card.</summary>
public abstract class TeamChatItemView<TData> : MonoBase
{
    public void Init(TData data) => CallLua("Init", data);
}

public class UITeamChatHelpItemView : TeamChatItemView<ChatHelpData>
{
    [Field] public Label? _nickNameText;
    [Field] public Button? _HelpButton;
    [Field] public UITeamHelpCountView? uITeamHelpCountView;
    [Field] public Image? _card;
    [Field] public Button? _btnCollect;
    [Field] public SceneObject? helpItem;

    public ChatHelpData? data;
    public Action<ChatHelpData>? OnPickHelpButton;
}

public abstract class UITeamChatMsgItemView : TeamChatItemView<ChatData>
{
    [Field] public Label? _nickNameText, _msgText, _timeText, _postText;
}

public class UITeamChatSelfMsgItemView : UITeamChatMsgItemView;
public class UITeamChatOtherMsgItemView : UITeamChatMsgItemView;

/// <summary>A team in a list.</summary>
public class UITeamListDisplayView : ListCellView
{
    [Field] public Button? _selectBtn, _joinBtn;
    [Field] public Image? _teamIconImage;
    [Field] public Label? _starCount, _teamName, _teamPeopleNumber;

    public TeamInfoResult? SelfteamInfoResult;

    public void Init(TeamInfoResult team) => CallLua("Init", team);
}

/// <summary>A member in the list of the player's own team.</summary>
public class UITeammateListDisplayView : ListCellView
{
    [Field] public Image? _backGround;
    [Field] public Label? _helpCount, _iteamIndex, _weekCount;
    [Field] public Image? _iconImage;
    [Field] public UiRankNumber? _rankNumberView;
    [Field] public Label? _nickName, _selfnickName;
    [Field] public Button? _challengeBtn, _infoBtn;
    [Field] public SceneObject? _unChallengeBtn;

    public void Init(TeamListMember member, int index) => CallLua("Init", member, index);
}

/// <summary>Teams that the player can browse and join, and the way to found a new one.</summary>
public class UITeamTeamPageView : MonoBase
{
    [Field] public UITeamTeamListView? _teamListView;
    [Field] public UITeamTeamCreateView? _teamCreateView;
}

public class UITeamTeamListView : MonoBase
{
    [Field] public UITeamListDisplayView? _teamListPrefab;
    [Field] public UIRect? _scrollerRectTrans;
    [Field] public Orrin.ScrollView? _pageScroller;

    public List<TeamInfoResult>? _teamInfoList;

    public override void Init()
    {
        Open();
        CallLua("Init");
    }

    public void RequestTeamList() => CallLua("RequestTeamList");
}

public class UITeamSearchPageView : MonoBase
{
    [Field] public Button? _SearchBtn;
    [Field] public InputField? _teamSearchInput;
    [Field] public UITeamListDisplayView? _teamListPrefab;
    [Field] public UIRect? _scrollerRectTrans;
    [Field] public Orrin.ScrollView? _pageScroller;

    public List<TeamInfoResult>? _teamInfoList;
}

/// <summary>A team's settings: chosen by its founder, and later by its leader.</summary>
public abstract class TeamFormView : MonoBase
{
    [Field] public Button? _subCupBtn, _addCupBtn, _subTypeBtn, _addTypeBtn;
    [Field] public Label? _teamTypeText;
    [Field] public InputField? _teamDesInput;

    public int _selfCupNumber, _selectCupNumber, _teamType = 1;
}

public class UITeamTeamCreateView : TeamFormView
{
    [Field] public Button? _creatBtn, _pickBtn, _ClickIconBtn;
    [Field] public InputField? _teamNameInput;
    [Field] public Image? _teamIconImage;
    [Field] public Label? _teamcupText, _creatCoinText;

    public long teamId;
    public string _teamIconName = "flag1", _teamCloseString = "", _openString = "";

    public override void Init()
    {
        Open();
        CallLua("Init");
    }

    public void ResetUI() => CallLua("ResetUI");
}

public class UITeamInfoEditView : TeamFormView
{
    [Field] public SceneObject? _changeInfoPnl;
    [Field] public Button? _infoCloseBtn, _SaveInfoBtn;
    [Field] public Label? _teamcupText, _teamNameText, _defTeamDesText;
    [Field] public Image? _tameIcon;

    public TeamInfoResult? _teamInfo;
    public string _closeString = "", _openString = "";

    public override void Init() => CallLua("Init");

    public void ChangInfo(TeamInfoResult team)
    {
        Object.SetActive(true);
        CallLua("ChangInfo", team);
    }

    public override bool MobileBackDismiss() => CallLua<bool>("MobileBackDismiss");
}

public class UITeamIconChoosePanelView : MonoBase
{
    [Field] public SceneObject? _chooseIconPnl;
    [Field] public Button? _iConCloseBtn, _PickUpBtn;

    public override void Init()
    {
        Object.SetActive(true);
        CallLua("Init");
    }

    public override bool MobileBackDismiss() => CallLua<bool>("MobileBackDismiss");
}

/// <summary>One of the crests.</summary>
public class UITeamIconIteamView : MonoBase
{
    [Field] public Image? _imageIcon;
    [Field] public Button? _buttonSelect;

    public void Init(string flagName)
    {
        if (_imageIcon.Alive())
            _imageIcon.Sprite = ConfigResourceLoader.Instance.GetTeamIconImage(flagName);
        _buttonSelect.OrNone()?.RemoveAllListeners();
        UIExpView.OnClick(_buttonSelect, () => SignalBus.OnChooseIcon?.Invoke(flagName));
    }
}

/// <summary>Shown before the player's first visit to the teams.</summary>
public class UITeamLockView : MonoBase
{
    [Field] public Button? _unlockBtn;

    public override void Init()
    {
        Open();
        CallLua("Init");
    }

    public override void Close() => CallLua("Close");
}

/// <summary>Shows how many members have helped with a card.</summary>
public class UITeamHelpCountView : MonoBase
{
    private const int Most = 5;

    [Field] public List<Image> _HelpcountImage = [];

    public int DefHelpNumber;

    public void ShowHelpImage(int count)
    {
        DefHelpNumber = count;
        foreach (var mark in _HelpcountImage.Take(count))
            mark.Object.SetActive(true);
    }

    /// <summary>Adds one helper; false if this fills the last place.</summary>
    public bool BeHelp()
    {
        if (DefHelpNumber >= Most)
            return true;
        ShowHelpImage(DefHelpNumber + 1);
        return DefHelpNumber < Most;
    }
}
