namespace Vellaro.Match3.Views;

/// <summary>One of the friends, ranked by trophies.</summary>
public class UIInviteFriendsListItemView : ListCellView
{
    [Field] public Label? _indexText, _nickNameTxt, _teamNameText, _cupText;
    [Field] public Image? _iconImage;
    [Field] public Button? _selectBtn;
    [Field] public SceneObject? _otherBg, _selfBg;
    [Field] public UiRankNumber? _rankNumberView;

    public string? Uid, imgUrl;
    public InviteFriendsRankMember? _rankData;

    public void Init(InviteFriendsRankMember data, int index) => CallLua("Init", data, index);

    public override void RefreshCellView()
    {
        base.RefreshCellView();
        CallLua("UpdateNickNameAndAvatar");
    }
}

/// <summary>The reward for a certain number of invited friends.</summary>
public class UIInviteFriendsInviteCodeRewardItemView : MonoBase
{
    [Field] public SceneObject? _giftContent, _plusTxtPrefab, _giftCommonPrefab, _giftCardPrefab, _claimStateObj, _claimDoneObj;
    [Field] public Component? _clickView;

    public Dictionary<int, Component> GiftDict = [];

    public void Init(string reward) => CallLua("Init", reward);
    public Transform? GetCurrentRewardItem(int id) => CallLua<int, Transform>("GetCurrentRewardItem", id);
    public void SetClaimEnable(bool isEnabled) => CallLua("SetClaimEnable", isEnabled);
    public void SetClaimDone(bool isDone) => CallLua("SetClaimDone", isDone);
}
