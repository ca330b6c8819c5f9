namespace Vellaro.Tools;

/// <summary>Keeps the picture of an image or renderer in the player's language.</summary>
public class LocalizedSprite : Component
{
    [Field] public string Table = "BattleSpriteTable";
    [Field] public string Key = "";
    [Field] public bool UseNativeSize;

    public void Show()
    {
        if (Key == "" || Locales.Sprite(Table, Key) is not { } sprite)
            return;
        if (GetComponent<Image>() is { } image)
        {
            image.Sprite = sprite;
            if (UseNativeSize)
                image.SetNativeSize();
        }
        if (GetComponent<SpriteRenderer>() is { } renderer)
            renderer.Sprite = sprite;
    }

    protected override void OnEnabled()
    {
        Locales.Changed += OnChanged;
        Show();
    }

    protected override void OnDisabled() => Locales.Changed -= OnChanged;

    private void OnChanged(string code) => Show();
}

/// <summary>All variants do the same here: they bind the sprite now, and again whenever the language changes.</summary>
public static class LocalizationSpriteExtension
{
    public static void SetLocalizedSpriteAsset(Image img, string key, string table, bool useNativeSize = false) =>
        Bind(img.Object, key, table, useNativeSize);

    public static void SetLocalizedSpriteAsset(SpriteRenderer spriteRenderer, string key, string table) =>
        Bind(spriteRenderer.Object, key, table, false);

    public static void SetLocalizedSpriteEventAsync(Image img, string key, string table, bool useNativeSize = false) =>
        Bind(img.Object, key, table, useNativeSize);

    public static void SetLocalizedSpriteEventAsync(SpriteRenderer spriteRenderer, string key, string table) =>
        Bind(spriteRenderer.Object, key, table, false);

    public static void SetLocalizedSpriteEvent(Image img, string key, string table, bool useNativeSize = false) =>
        Bind(img.Object, key, table, useNativeSize);

    public static void SetLocalizedSpriteEvent(SpriteRenderer spriteRenderer, string key, string table) =>
        Bind(spriteRenderer.Object, key, table, false);

    public static void SetSpriteAndNativeSize(Image img, Sprite sprite)
    {
        img.Sprite = sprite;
        img.SetNativeSize();
    }

    private static void Bind(SceneObject o, string key, string table, bool useNativeSize)
    {
        var binding = o.GetOrAddComponent<LocalizedSprite>();
        (binding.Key, binding.Table, binding.UseNativeSize) = (key, table, useNativeSize);
        binding.Show();
    }
}

/// <summary>Takes its text from the default table when it first appears; without a key, it keeps its own text.</summary>
public class SetLocalizedStringKey : Component
{
    [Field] public string localStringKey = "";

    protected override void OnStarted()
    {
        if (localStringKey == "")
            return;
        var text = TansyTools.Instance.GetLocalizedString(localStringKey);
        if (GetComponent<Label>() is { } label)
            label.Text = text;
        if (GetComponent<WorldText>() is { } words)
            words.Text = text;
    }
}

public class SetLocalizedSpriteRenderer : Component
{
    [Field] public string SpriteKey = "";

    protected override void OnEnabled()
    {
        if (GetComponent<SpriteRenderer>() is { Sprite: null } renderer)
            LocalizationSpriteExtension.SetLocalizedSpriteEvent(renderer, SpriteKey, "BattleSpriteTable");
    }
}
