namespace Vellaro.Tools;

/// <summary>Texts by key from the tables of the selected language.</summary>
public class LocalizationStringOperation
{
    private const string DefaultTable = "googleStringTable";

    /// <summary>Missing keys that have been logged.</summary>
    private readonly HashSet<string> _missing = [];

    public void LoadLocaleStringTableAfterSelected(string tableName, string? lastLocale, Action<bool>? onComplete)
    {
        var name = NameOf(tableName);
        var isLoaded = Locales.Load(name);
        if (!isLoaded)
            VLDebug.LogError($"Load {name} failed! ");
        onComplete?.Invoke(isLoaded);
    }

    /// <summary>Empty when no table has the key.</summary>
    public string GetLocalizedString(string key, string tableName = "")
    {
        if (string.IsNullOrEmpty(key))
            VLDebug.LogWarning("language key is null");
        else if (Locales.Text(NameOf(tableName), key) is { } text)
            return text;
        else if (_missing.Add(key))
            VLDebug.LogWarning($"There is no text '{key}'");
        return "";
    }

    public string GetLocalizedStringInHandle(string key, string tableName = "") => GetLocalizedString(key, tableName);

    private static string NameOf(string table) => string.IsNullOrEmpty(table) ? DefaultTable : table;
}
