using System.Text.RegularExpressions;

namespace Vellaro.Tools;

/// <summary>The kits for the markets outside China, started in order.</summary>
public partial class EnSDK : ISDK
{
    private const string DeferredLinkKey = "fb_deep_link";

    public string? DeeplinkURL;

    public bool IsFacebookAutoEventEnable { get; private set; }

    private static ISocialKit Social => VLSDKManager.Social;

    public void Init()
    {
        SignalBus.OnApplicationPause -= OnApplicationPause;
        SignalBus.OnApplicationPause += OnApplicationPause;
        App.AddressOpened += OnDeepLinkActivated;
        if (App.Address != "")
            OnDeepLinkActivated(App.Address);
        SignalBus.OnHttpFailed = HandleHttpFailed;
        VLStatisticsManager.Instance.Init();
        InitFirebase();
        InitFacebook();
        VLADManager.Instance.Init();
    }

    // For scripts to fill.
    public void Login(LoginChannel channel, string pos) { }
    public void Share(object? info, string channel, int scene) { }

    public void OnDeepLinkActivated(string url) => DeeplinkURL = url;

    /// <summary>Retries the failed request once the player has closed the tip.</summary>
    public void HandleHttpFailed(IPostTask postTask) => TansyTools.Instance.OpenNetTip(
        "connection.error.problem.tittle", "connection.error.problem.doc", "connection.error.problem.btn", postTask.Execute);

    public void InitFacebook()
    {
        if (Social.IsInitialized)
        {
            StartSocial();
            return;
        }
        Social.Init(OnFacebookInitComplete, OnHideOrrin);
        LogStep("SDKFacebookInit", "Request");
    }

    public void OnFacebookInitComplete()
    {
        LogStep("SDKFacebookInit", "Success");
        VLDebug.LogFormat("OnInitCompleteCalled IsLoggedIn='{0}' IsInitialized='{1}'", Social.IsLoggedIn, Social.IsInitialized);
        if (Social.IsInitialized)
            StartSocial();
        if (Social.Token is { } token)
            VLDebug.Log(token);
    }

    public void OnHideOrrin(bool isGameShown) => VLDebug.Log($"Social kit: the game is shown: {isGameShown}");

    /// <summary>The choice is kept until the kit is ready.</summary>
    public void SetFacebookAutoEventsEnable(bool enable)
    {
        IsFacebookAutoEventEnable = enable;
        if (!Social.IsInitialized)
            return;
        Social.LogsEvents = enable;
        VLDebug.Log($"The social kit logs events by itself: {enable}");
    }

    /// <summary>Handles the link that led to the game's installation, only once ever and only with the player's consent.</summary>
    public void DefferedDeepLinkCallback(AppLink result)
    {
        if (!Consent.IsGiven || Preferences.GetInt(DeferredLinkKey) != 0)
            return;
        VLDebug.Log($"Deferred link: {result}");
        Preferences.SetInt(DeferredLinkKey, 1);
        AdjustDeepLingParseUrl(result.TargetUrl);
    }

    /// <summary>A link without a question mark is read as plain parameters.</summary>
    public void AdjustDeepLingParseUrl(string? url)
    {
        if (string.IsNullOrEmpty(url))
            return;
        var report = new AttributionEvent(BuildTokens.Of("deep_link")) { Name = "deep_link" };
        foreach (Match pair in Pairs().Matches(url[(url.IndexOf('?') + 1)..]))
            report.Parameters[pair.Groups[2].Value.ToLowerInvariant()] = pair.Groups[3].Value;
        if (report.Parameters.Count > 0)
            Guard.Run(() => VLSDKManager.Attribution.Send(report));
    }

    public string? GetAdjustDeeplinkData(string key, char spl) => Find(VLSDKManager.Attribution.DeepLink, key, spl);

    public string? GetDeeplinkDataParemer(string key, char spl) =>
        GetAdjustDeeplinkData(key, spl) is { Length: > 0 } value ? value : Find(DeeplinkURL, key, spl);

    /// <summary>Reports a kit's progress.</summary>
    internal static void LogStep(string step, string network) => ThinkingDataManager.Instance.LogEvent("convert_event", new()
    {
        ["event_id"] = step,
        ["network"] = network,
        ["country_code"] = Defines.HttpVal.CountryCode,
        ["system_code"] = App.Region,
        ["ram"] = App.MemoryMegabytes,
    });

    private void StartSocial()
    {
        Social.LogsEvents = IsFacebookAutoEventEnable;
        Social.Activate();
        Social.FetchAppLink(DefferedDeepLinkCallback);
    }

    /// <summary>The first part that contains the key counts, even if the key is only a piece of its name.</summary>
    private static string? Find(string? link, string key, char separator) =>
        link?.Split(separator).FirstOrDefault(part => part.Contains(key, StringComparison.Ordinal))?.Split('=') is [_, var value, ..] ? value : null;

    [GeneratedRegex(@"(^|&)?(\w+)=([^&]+)(&|$)?")]
    private static partial Regex Pairs();
}
