namespace Vellaro.Tools;

/// <summary>Texts and pictures in the player's language.</summary>
public partial class TansyTools
{
    private const string DefaultSprites = "BattleSpriteTable";

    private readonly LocalizationStringOperation _localizationStringOperation = new();

    public string GetLocalizedString(string key, string tableName = "") => _localizationStringOperation.GetLocalizedString(key, tableName);

    /// <summary>The text with these values for `{0}`, `{1}` and so on.</summary>
    internal string Say(string key, params object[] values) => string.Format(GetLocalizedString(key), values);

    public void LoadLocaleStringTableAfterSelected(string tableName, string? lastLocale, Action<bool>? onComplete) =>
        _localizationStringOperation.LoadLocaleStringTableAfterSelected(tableName, lastLocale, onComplete);

    /// <summary>All variants do the same here: they bind the sprite now and follow later changes of language.</summary>
    public void SetLocalizedSprite(Image? img, string key, string table = "", int type = 0, bool useNativeSize = false) =>
        SetLocalizedSpriteEvent(img, key, table, useNativeSize);

    public void SetLocalizedSpriteEvent(Image? img, string key, string table = "", bool useNativeSize = false)
    {
        if (key != "" && img.Alive())
            LocalizationSpriteExtension.SetLocalizedSpriteEvent(img, key, table == "" ? DefaultSprites : table, useNativeSize);
    }

    public void SetLocalizedSpriteEventAsync(Image? img, string key, string table = "", bool useNativeSize = false) =>
        SetLocalizedSpriteEvent(img, key, table, useNativeSize);
}
