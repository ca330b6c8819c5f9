using System.Globalization;

namespace Vellaro.Match3.Presenters;

// Limits on the popups that the game pushes by itself: each has a rule in "popup_config", and all those with a global
// limit share the day's budget.
public partial class PopupWindowManager
{
    private const string DayKey = "popwindow_day";

    private readonly string localFilePath;
    private readonly string Local_GlobalLimit = "pop_global_limit";

    public List<PopWindowData> LocalPopWindowDatas = [];

    private static ConstantConfig? Constants => ConfigResourceLoader.Instance.ConstConfig;

    /// <summary>Whether the scripts refuse the popup. Its config row may be missing.</summary>
    public bool CheckUserLimit(PopWindowConfig? config) => UiMgr?.CallFunc<PopWindowConfig?, bool>("CheckUserLimit", config) ?? false;

    /// <summary>Queues the popup, or returns false if it is refused.</summary>
    public bool CheckPushWindow(WindowData wd)
    {
        VLDebug.Log("push window order = " + wd.Order);
        if (_popWindowConfigs != null)
        {
            var rule = RuleOf(wd);
            if (CheckUserLimit(rule))
                return false;
            if (rule != null)
                return CheckRule(wd, rule);
        }
        Add(_windows, wd);
        return true;
    }

    private bool CheckRule(WindowData wd, PopWindowConfig rule)
    {
        var data = LocalPopWindowDatas.Find(d => d.serial == wd.Order) ?? new PopWindowData { serial = wd.Order, pop_name = wd.PopName };
        var next = new PopWindowData
        {
            serial = data.serial, pop_name = data.pop_name,
            time_interval = data.time_interval, games_interval = data.games_interval, daily_limit = data.daily_limit,
        };
        var counts = false;
        if (rule.daily_limit > 0)
        {
            if (data.daily_limit >= rule.daily_limit)
                return Refuse("popup config  daily_limit =" + wd.Order);
            next.daily_limit++;
            counts = true;
        }
        if (rule.games_interval > 0)
        {
            var total = HttpService.Instance.LoginResult?.totalGameCount ?? 0;
            if (total - data.games_interval < rule.games_interval)
                return Refuse("popup config  games_interval =" + wd.Order);
            next.games_interval = total;
            counts = true;
        }
        if (rule.time_interval > 0)
        {
            var now = TansyTools.Instance.GetTimeStamp(false);
            if (data.time_interval > now)
                return Refuse("popup config  time_interval");
            if (data.time_interval < now)
            {
                next.time_interval = now + rule.time_interval;
                counts = true;
            }
        }
        if (rule.global_limit > 0 && !CheckBudget(wd, rule, ref counts))
            return false;
        if (rule.global_limit <= 0)
            Add(_windows, wd);
        if (counts)
            WriteLocalPopWindowData(next);
        return true;
    }

    /// <summary>Checks the day's budget and how many popups may wait at once. Evicted popups get back what they had used up.</summary>
    private bool CheckBudget(WindowData wd, PopWindowConfig rule, ref bool counts)
    {
        var count = Preferences.GetInt(Local_GlobalLimit, 1);
        if (count + 1 > (Constants?.popupTimesLimit ?? 0))
        {
            VLDebug.Log("popup config  global_limit =" + wd.Order);
            if (_windows.FindLastIndex(w => w != _opened && RuleOf(w) is { global_limit: > 0 } r && r.serial > rule.serial) is var at and >= 0)
            {
                VLDebug.Log("popup config  global_limit checkEnd =" + _windows[at].Order);
                _windows[at] = wd;
            }
            return false;
        }
        Add(_windows, wd);
        var excess = Math.Max(0, _windows.Count(w => RuleOf(w) is { global_limit: > 0 }) - (Constants?.popupLimit ?? 0));
        if (excess > 0)
            LogWindowQueue("CheckPushWindow");
        for (var i = 0; i < excess; i++)
        {
            if (_windows.FindLast(w => w != _opened && RuleOf(w) is { global_limit: > 0 }) is not { } last)
                break;
            VLDebug.Log("popup config  global_limit 剔除弹窗 --->" + last.Order);
            if (last.Order == wd.Order)
                counts = false;
            else if (LocalPopWindowDatas.Find(d => d.serial == last.Order) is { } evicted)
                (evicted.time_interval, evicted.games_interval, evicted.daily_limit) = (0, 0, evicted.daily_limit - 1);
            _windows.Remove(last);
        }
        Preferences.SetInt(Local_GlobalLimit, count + 1 - excess);
        return true;
    }

    private PopWindowConfig? RuleOf(WindowData wd) => _popWindowConfigs?.Find(c => c.serial == wd.Order);

    private static bool Refuse(string why)
    {
        VLDebug.Log(why);
        return false;
    }

    public void WriteLocalPopWindowData(PopWindowData data)
    {
        var at = LocalPopWindowDatas.FindIndex(d => d.serial == data.serial);
        if (at >= 0)
            LocalPopWindowDatas[at] = data;
        else
            LocalPopWindowDatas.Add(data);
        WriteFile(localFilePath);
    }

    public void ReadLocalPopWindowData()
    {
        try
        {
            var text = File.Exists(localFilePath) ? File.ReadAllText(localFilePath).Trim() : "";
            if (Json.Read<PopWindowDataList>(text)?.PopWindowDatas is { } stored)
            {
                LocalPopWindowDatas = stored;
                return;
            }
        }
        catch (Exception e)
        {
            VLDebug.LogWarning(e);
        }
        CreateDefaultWindowCacheDataFile(localFilePath);
    }

    public void CreateDefaultWindowCacheDataFile(string fileUrl)
    {
        LocalPopWindowDatas = [];
        WriteFile(fileUrl);
    }

    /// <summary>Resets all usage at the start of a new day, by the device's own calendar.</summary>
    public void ResetLocalData()
    {
        var today = int.Parse(Time.UtcNow.LocalDateTime.ToString("yyyyMMdd", CultureInfo.InvariantCulture), CultureInfo.InvariantCulture);
        if (Preferences.GetInt(DayKey) == today)
            return;
        Preferences.SetInt(DayKey, today);
        Preferences.SetInt(Local_GlobalLimit, 0);
        foreach (var data in LocalPopWindowDatas)
            (data.daily_limit, data.time_interval, data.games_interval) = (0, 0, 0);
        WriteFile(localFilePath);
    }

    private void WriteFile(string path)
    {
        try
        {
            SafeFile.Write(path, Json.Write(new PopWindowDataList { PopWindowDatas = LocalPopWindowDatas }));
        }
        catch (Exception e)
        {
            VLDebug.LogError(e);
        }
    }
}
