using TansyGames.ZoGameSDK.Rate;

// Types that scenes and scripts for Apple devices refer to. On other devices they do nothing.

[NoHotfix]
public class ATTAuth : Component;

[NoHotfix]
public class iOSDelegate : Component;

[NoHotfix]
public class iOSQuitGame : Component;

[NoHotfix]
public class SentryManager : OrrinSingleton<SentryManager>;

/// <summary>Where to rate the game in Apple's store.</summary>
[NoHotfix]
public class ZoPraiseViewSettings : DataAsset
{
    private static ZoPraiseViewSettings? m_Instance;

    [Field] private string m_IOSAppId = "{Your IOS App Id}";

    public static ZoPraiseViewSettings? Instance =>
        m_Instance ??= Assets.Load<ZoPraiseViewSettings>($"BuiltIn/{PraiseViewDefines.Path.RES_PRAISE_VIEW}ZoPraiseViewSettings.asset");

    public string IOSAppId => m_IOSAppId;
}
