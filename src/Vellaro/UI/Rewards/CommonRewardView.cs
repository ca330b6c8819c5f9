namespace Vellaro.Match3.Views;

/// <summary>Everything the player has yet to collect, with one button for all of it. Its script does the showing and collecting.</summary>
public class CommonRewardView : PopupWindow
{
    [Field] public Label? _titleTxt;
    [Field] public Button? _btnCollect;
    [Field] public Transform? _panel;
    [Field] public SceneObject? _rewardItem;

    public List<CommonRewardItemData> rewardItemDatas = [];

    public override void Init(bool isPositive = false) => CallLua("initView", isPositive);

    // Left for scripts to fill in; the window's own methods are `Appear` and `Disappear`.
    public void SetItem() { }
    public void CollectReward() { }
    public override void Open(bool isPositive = false) { }
    public override void Close() { }
    public void FinishFly() { }
}
