namespace Vellaro.Match3.Views;

/// <summary>Marks new rules until the player has looked at them.</summary>
public class UIDailyModeBtnRed : MonoBase
{
    [Field] private ClipPlayer? _redAnim;

    public override void Init() => _redAnim = GetComponent<ClipPlayer>();

    public void SetRedState(bool state)
    {
        if (!state)
        {
            Close();
            return;
        }
        Open();
        if (!_redAnim.Alive())
            Init();
        _redAnim?.Play("Default");
    }
}

/// <summary>The day's rules in words; filled by its script.</summary>
public class UIMainDailModeInfoView : MonoBase
{
    [Field] public Button? _closeBtn, _outCloseBtn;
    [Field] public UIDailyModeInfoItem? _infoItemPrefab;
    [Field] public Transform? _infoItemsParent;
    [Field] public List<UIDailyModeInfoItem> _uIDailyModeInfoItems = [];

    public override void Init() => CallLua("Init");
}
