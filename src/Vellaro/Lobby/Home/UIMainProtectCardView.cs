namespace Vellaro.Match3.Views;

/// <summary>The time left on a month card's shields.</summary>
public class UIMainProtectCardView : MonoBase
{
    [Field] private Label? _timeDown;

    private Tween? _protectCardTimewDown;

    private static long Now => TansyTools.Instance.GetTimeStamp();

    public override void Init()
    {
        base.Init();
        SignalBus.OnCheckProtectCardType += CheckPCtype;
    }

    public void Release() => SignalBus.OnCheckProtectCardType -= CheckPCtype;

    public void CheckPCtype()
    {
        _protectCardTimewDown?.Kill();
        if (_httpService.InitInfo is not { protectionCard: { } shield, monthlyCard: { expireTime: not 0 } month } || month.expireTime <= Now)
        {
            Close();
            return;
        }
        if (shield.expireTime - Now < 1)
        {
            End();
            return;
        }
        _protectCardTimewDown = TansyTools.Instance.DOLoopExec(1f, () => Tick(shield.expireTime));
        Object.SetActive(shield.count > 0);
    }

    public override void Close() => Object.SetActive(false);

    protected override void OnDestroyed()
    {
        Release();
        _protectCardTimewDown?.Kill();
        base.OnDestroyed();
    }

    private void Tick(long end)
    {
        if (!_timeDown.Alive())
        {
            _protectCardTimewDown?.Kill();
            return;
        }
        var left = TimeSpan.FromMilliseconds(Math.Max(0, end - Now));
        _timeDown.Text = $"{left.Days * 24 + left.Hours}:{left.Minutes:00}:{left.Seconds:00}";
        if (left <= TimeSpan.Zero)
            End();
    }

    private void End()
    {
        _protectCardTimewDown?.Kill();
        SignalBus.OnProtectCardTimeOver?.Invoke();
        Close();
    }
}
