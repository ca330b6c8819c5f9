namespace Vellaro.Tools;

// The kit for mobile devices, and the player's consent to advertising.
public partial class EnSDK
{
    private const float SecondsToNextForm = 60f;

    /// <summary>Markets with real kits set these before start-up.</summary>
    [HiddenFromScripts]
    public static IMobileAnalytics Mobile { get; set; } = new NotedMobileAnalytics();
    [HiddenFromScripts]
    public static IConsentKit ConsentKit { get; set; } = new NoConsentNeeded();

    /// <summary>Set once the kit is ready.</summary>
    public object? FBApp;
    public IConsentForm? currentConsentForm;

    public void InitFirebase()
    {
        LogStep("SDKFirebaseInit", "Request");
        Mobile.CheckDependencies(StartMobile);
    }

    public void InitCMPSDK() => ConsentKit.Update(false, OnConsentInfoUpdated);

    public void OnConsentInfoUpdated(string consentError)
    {
        if (consentError != "")
        {
            VLDebug.LogError(consentError);
            return;
        }
        LogConsent("cmp_pop_status", "action", ConsentKit.Status switch
        {
            ConsentStatus.NotRequired => "not_required",
            var other => other.ToString().ToLowerInvariant(),
        });
        if (ConsentKit.IsFormAvailable)
            LoadConsentForm(false, true, null);
        else
            GrantedConsent();
    }

    public void LoadConsentForm(bool isLoadSuccessShow, bool isReadStatus, Action? callback) => ConsentKit.LoadForm(form =>
    {
        if (form == null)
        {
            ShowConsentFormLogEvent("update_fail");
            ReLoadConsentForm();
            return;
        }
        currentConsentForm = form;
        if (isLoadSuccessShow)
            ShowConsentForm(isReadStatus, null);
        callback?.Invoke();
    });

    public void ShowConsentForm(bool isReadStatus, Action? callback)
    {
        var isObtained = ConsentKit.Status == ConsentStatus.Obtained;
        if (isObtained || ConsentKit.Status == ConsentStatus.NotRequired)
            ShowConsentFormLogEvent("not_request");
        if (isObtained)
            GrantedConsent();
        if (isObtained && isReadStatus)
            return;
        if (currentConsentForm == null)
        {
            LoadConsentForm(false, true, null);
            return;
        }
        currentConsentForm.Show(error =>
        {
            GrantedConsent();
            ShowConsentFormLogEvent(error == "" ? "show_success" : "show_fail");
            if (error == "")
                callback?.Invoke();
            else
                ReLoadConsentForm();
        });
    }

    public void ShowConsentFormLogEvent(string str) => LogConsent("cmp_pop_show", "result", str);

    public void ReLoadConsentForm() =>
        TansyTools.Instance.LateExec(SecondsToNextForm, () => LoadConsentForm(false, true, null));

    /// <summary>Each new token replaces the old one.</summary>
    public void OnTokenReceived(object? sender, string token) => HttpService.Instance.FirebaseToken = token;

    public void OnMessageReceived(object? sender, string from) => VLDebug.Log($"Message from {from}");

    /// <summary>Events and crash reports, as long as the player allows them.</summary>
    internal static void Collect(bool isAllowed) => (Mobile.IsCollecting, Mobile.ReportsCrashes) = (isAllowed, isAllowed);

    /// <summary>Advertising may identify the player only if they have agreed, or if the law doesn't require asking.</summary>
    private static void GrantedConsent() =>
        Mobile.SetAdConsent(ConsentKit.Status is ConsentStatus.Obtained or ConsentStatus.NotRequired);

    private void StartMobile(string trouble)
    {
        if (trouble != "")
        {
            VLDebug.LogWarning($"No mobile analytics: {trouble}");
            ThinkingDataManager.Instance.LogEvent("convert_event", new()
            {
                ["event_id"] = "SDKFirebaseInit", ["network"] = "Failed", ["country_code"] = Defines.HttpVal.CountryCode,
            });
            return;
        }
        FBApp = Mobile.DefaultApp;
        InitCMPSDK();
        Collect(Consent.IsGiven);
        Mobile.TokenReceived += OnTokenReceived;
        Mobile.MessageReceived += OnMessageReceived;
        Mobile.SetUserId(HttpService.Instance.Uid is { Length: > 0 } uid ? uid : TansyTools.DeviceId);
        LogStep("SDKFirebaseInit", "Success");
    }

    private static void LogConsent(string name, string key, string value) => ThinkingDataManager.Instance.LogEvent(name, new()
    {
        [key] = value,
        ["source"] = ConfigResourceLoader.Instance.CurSceneName == "MainLoading" ? "first_flow" : "next_flow",
    });
}
