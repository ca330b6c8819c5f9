using System.Globalization;

namespace Vellaro.Match3.Managers;

// Decides which offers open by themselves, and starts the lobby's own three.
public partial class GiftManager
{
    private const int LastPriority = 999999;
    private const int DoubleCups = 110, IceCups = 400, FewestSelectCups = 60, MostSelectCups = 199;

    /// <summary>Left for scripts, which keep a pause between offers that open by themselves.</summary>
    public bool GetOpenGiftIsCdTime() => false;
    public void StartOpenGiftCdTime() { }

    public virtual void OpenWindow(GiftData data, bool flag) => luaGiftManager?.CallAction("OpenWindow", data);

    public bool GameBackHomePageOpenWin()
    {
        VLDebug.LogWarning($"giftmanager--->GamePlayedTimes-->{GamePlayedTimes}");
        return AskScript("GameBackHomePageOpenWin");
    }

    public bool OpenHomePageOpenWin() => AskScript("OpenHomePageOpenWin");

    public bool OpenBackHomePriorityWin()
    {
        if (MaxCups <= OpenGiftCup || GetOpenGiftIsCdTime())
            return false;
        var state = Hall.ActiveState!;
        if (!state.FristShowDoubleGift && IsRunning(Local.GetDoubleGiftState(), Local.GetDBEndTime()))
            return state.FristShowDoubleGift = Push(PopupWindowType.DoubleView, false);
        if (!state.FristShowLocalIceGift && IsRunning(Local.GetLocalIceGiftState(), Local.GetLCIEndTime()))
            return state.FristShowLocalIceGift = Push(PopupWindowType.LocalIce, false);
        return Show(giftInfoList.Where(offer => offer.trigger == GiftDefines.Trigger.BackHome && offer.endTime > Now && offer.priority < LastPriority)
            .MinBy(offer => offer.priority));
    }

    /// <summary>Shows one login offer per visit, in order of priority, until the next day.</summary>
    public bool OpenLoadingHomePriorityWin()
    {
        if (MaxCups <= OpenGiftCup)
            return false;
        var (last, offers) = (Local.GetLocalTrigger(), giftInfoList.FindAll(offer => offer.trigger == GiftDefines.Trigger.Login));
        var next = last == -1
            ? offers.MinBy(offer => offer.priority)
            : offers.Where(offer => offer.priority > last && offer.priority <= last + giftInfoList.Count).MinBy(offer => offer.priority);
        if (next == null)
            return false;
        Local.SetLocalTrigger(next.priority);
        return Show(next);
    }

    public bool OpenSelectPageGiftWin()
    {
        if (MaxCups <= OpenGiftCup || GetOpenGiftIsCdTime())
            return false;
        if (!CheckLocalSelectGift(false))
            return Show(GetSelectGiftData());
        SignalBus.OnLocalSelectGIftState?.Invoke(true);
        return Push(PopupWindowType.LocalSelect, false);
    }

    // Each offer starts once; returns whether it is running.
    public bool CheckDoubleGift() => Check(PopupWindowType.DoubleView, MaxCups >= DoubleCups, Local.GetDoubleGiftState(), Local.GetDBEndTime(),
        Local.SetDoubleGiftState, Local.SetDBEndTime, () => Hall.ActiveState!.FristShowDoubleGift = true);

    public bool CheckLocalIceGift() => Check(PopupWindowType.LocalIce, MaxCups >= IceCups, Local.GetLocalIceGiftState(), Local.GetLCIEndTime(),
        Local.SetLocalIceGiftState, Local.SetLCIEndTime, () => Hall.ActiveState!.FristShowLocalIceGift = true);

    public bool CheckLocalSelectGift(bool cr) => Check(PopupWindowType.LocalSelect, cr && MaxCups is >= FewestSelectCups and <= MostSelectCups,
        Local.GetLcSelectGiftState(), Local.GetLcSelectEndTime(), Local.SetLcSelectGiftState, Local.SetLcSelectEndTime, () => SignalBus.OnLocalSelectGIftState?.Invoke(true));

    /// <summary>Whether one of the periods "start,end;start,end", in milliseconds, is running.</summary>
    public bool IsOpenGiftWin(string? times) => !string.IsNullOrEmpty(times) && times.Split(';').Any(time =>
        time.Split(',') is [var start, var end, ..] && Moment(start) < Now && Now < Moment(end));

    public List<int>? GetGameTimesList(string? level) =>
        string.IsNullOrEmpty(level) ? null : [.. level.Split(';').Select(piece => int.Parse(piece, CultureInfo.InvariantCulture))];

    private static long Moment(string text) => (long)decimal.Parse(text, CultureInfo.InvariantCulture);

    private bool AskScript(string function) => MaxCups > OpenGiftCup && luaGiftManager?.CallFunc<bool>(function) == true;

    private bool Check(PopupWindowType window, bool isDue, int state, long end, Action<int> setState, Action<long> setEnd, Action begin)
    {
        switch (state)
        {
            case GiftDefines.GiftState.None when isDue && Preferences.GetInt("local_buy") == 0:
                begin();
                setEnd(Now);
                setState(GiftDefines.GiftState.Open);
                return Push(window, !TutorialManager.Instance.IsTutorialWillForceStarting());
            case GiftDefines.GiftState.Open when IsRunning(state, end):
                return true;
            case GiftDefines.GiftState.Open:
                setEnd(0);
                setState(GiftDefines.GiftState.Close);
                return false;
            default:
                return false;
        }
    }

    private static bool IsRunning(int state, long end) => state == GiftDefines.GiftState.Open && Now < end;

    private bool Push(PopupWindowType window, bool isPositive)
    {
        SignalBus.OnPushWindow?.Invoke(window, isPositive, null);
        StartOpenGiftCdTime();
        return true;
    }

    private bool Show(GiftData? offer)
    {
        if (offer == null)
            return false;
        OpenWindow(offer, false);
        StartOpenGiftCdTime();
        return true;
    }
}
