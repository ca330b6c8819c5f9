using Vellaro.Match3.Datas;

namespace Vellaro.Match3.Views;

/// Everything that is owed to the player, with one button for all. Its script shows and collects.
public class CommonRewardView : PopupWindow
{
    [Field] public Label? _titleTxt;
    [Field] public Button? _btnCollect;
    [Field] public Transform? _panel;
    [Field] public SceneObject? _rewardItem;

    public List<CommonRewardItemData> rewardItemDatas = [];

    public override void Init(bool isPositive = false) => CallLua("initView", isPositive);

    // For scripts to fill; the window's own ways are `Appear` and `Disappear`.
    public void SetItem() { }
    public void CollectReward() { }
    public override void Open(bool isPositive = false) { }
    public override void Close() { }
    public void FinishFly() { }
}
