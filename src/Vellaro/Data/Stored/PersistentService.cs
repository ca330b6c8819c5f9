using System.Globalization;

namespace Vellaro.Match3.Services;

/// <summary>Settings stored on this device.</summary>
public class PersistentService : Singleton<PersistentService>
{
    private const int NotLoaded = -9999;
    private const string _defaultExpressions = "[911,912,913,914]";

    private readonly Dictionary<string, int> _numbers = [];
    private SLoginParam? _sLoginParam;
    private TutorialParams? _tutorialData;
    private DateTime _adDate = DateTime.MinValue;
    private string _selectedExpressionsStr = "";

    private static string TutorialLevelKey => HttpService.Instance.Uid + "TutorialLevel";

    public SLoginParam? LoadSLoginParam()
    {
        if (_sLoginParam == null && !TryRead("SLoginParam", out _sLoginParam))
            SaveSLoginParam(new SLoginParam { uid = "0" });
        return _sLoginParam;
    }

    public void SaveSLoginParam(SLoginParam? sLoginParam)
    {
        if (sLoginParam == null)
            return;
        _sLoginParam = sLoginParam;
        Write("SLoginParam", Json.Write(sLoginParam));
    }

    /// <summary>Stored separately for each player.</summary>
    public int LoadTutorialLevel() => Load(TutorialLevelKey, 1);
    public void SaveTutorialLevel(int intVal) => Save(TutorialLevelKey, intVal);

    public TutorialParams? LoadTutorialData()
    {
        if (_tutorialData == null && !TryRead("TutorialStateKey", out _tutorialData))
            SaveTutorialData(new TutorialParams());
        return _tutorialData;
    }

    public void SaveTutorialData(TutorialParams data)
    {
        _tutorialData = data;
        Write("TutorialStateKey", Json.Write(data));
    }

    public int LoadAdLeft() => Load("AdLeft", 3);
    public void SaveAdLeft(int adLeft) => Save("AdLeft", adLeft);
    public int LoadPlayerBattleCount() => Load("PlayerBattleCount", 0);
    public void SavePlayerBattleCount(int intVal) => Save("PlayerBattleCount", intVal);
    public int LoadPlayerMaxCup() => Load("PlayerMaxCup", 0);
    public void SavePlayerMaxCup(int intVal) => Save("PlayerMaxCup", intVal);
    public int LoadPraiseState() => Load("PraiseState", 0);
    public void SavePraiseState(int intVal) => Save("PraiseState", intVal);
    public int LoadPlayerLogMaxCup() => Load("PlayerLogMaxCup", 60);
    public void SavePlayerLogMaxCup(int intVal) => Save("PlayerLogMaxCup", intVal);

    /// <summary>A date that can't be parsed, for example after a change of the device's language, counts as none.</summary>
    public DateTime LoadAdDate()
    {
        if (_adDate == DateTime.MinValue && !DateTime.TryParse(Preferences.GetString("AdDate"), CultureInfo.CurrentCulture, out _adDate))
            Write("AdDate", DateTime.MinValue.ToString(CultureInfo.CurrentCulture));
        return _adDate;
    }

    /// <summary>Only stores later days.</summary>
    public void SaveAdDate(DateTime dateTime)
    {
        if ((dateTime.Date - _adDate).TotalDays < 1)
            return;
        _adDate = dateTime.Date;
        Write("AdDate", _adDate.ToString(CultureInfo.CurrentCulture));
    }

    public string LoadSelectedExpressionsStr()
    {
        if (_selectedExpressionsStr == "")
            _selectedExpressionsStr = Preferences.GetString("SelectedExpressions");
        if (_selectedExpressionsStr == "")
            _selectedExpressionsStr = _defaultExpressions;
        return _selectedExpressionsStr;
    }

    public void SaveSelectedExpressionsStr(string strVal)
    {
        if (strVal == _selectedExpressionsStr)
            return;
        _selectedExpressionsStr = strVal;
        Write("SelectedExpressions", strVal);
    }

    private int Load(string key, int otherwise)
    {
        if (!_numbers.TryGetValue(key, out var value))
            _numbers[key] = value = Preferences.GetInt(key, NotLoaded) is not NotLoaded and var stored ? stored : otherwise;
        return value;
    }

    private void Save(string key, int value)
    {
        if (_numbers.TryGetValue(key, out var known) && known == value)
            return;
        _numbers[key] = value;
        Preferences.SetInt(key, value);
        Preferences.Save();
    }

    /// <summary>False if nothing readable is stored: the player then starts over instead of not at all.</summary>
    private static bool TryRead<T>(string key, out T? record) where T : class
    {
        record = null;
        try
        {
            if (Preferences.GetString(key) is not { Length: > 0 } text)
                return false;
            record = Json.Read<T>(text);
            return true;
        }
        catch (System.Text.Json.JsonException e)
        {
            VLDebug.LogWarning($"What is kept as {key} does not read: {e.Message}");
            return false;
        }
    }

    private static void Write(string key, string text)
    {
        Preferences.SetString(key, text);
        Preferences.Save();
    }
}
