/*
 * Declares the slots between the game and what surrounds it: downloads, statistics, accounts,
 * network, notifications and ads. Nothing here talks to a service; that is left to the attached
 * handlers, so a log or login slot without one has no effect. Handlers run on the thread that
 * raises the slot, so a reply arriving elsewhere must be brought to the main thread first.
 */
namespace Vellaro.Match3;

public static partial class SignalBus
{
    // Downloads at start-up
    public static Action? OnResOver50MStart;
    public static Action? OnResOver50MEnd;

    // Statistics
    public static Action<StatisticsType, StatisticsEventType, Dictionary<string, object>>? OnLogConstant;
    public static Action<StatisticsEventType>? OnLogD1Player;
    public static Action<StatisticsType, string, Dictionary<string, object>>? OnLogCustom;
    public static Action<DateTime, string>? OnLogGameTime;
    public static Action<string>? OnLogEvent;
    /// <summary>
    /// The values are typed as object: numbers arrive boxed and must be unboxed as their exact
    /// type, so an int read with `(long)` throws.
    /// </summary>
    public static Action<string, Dictionary<string, object>>? OnLogEvents;
    public static Action<string>? OnLogFront;
    public static Action<string, bool, float>? OnLogFrontDuration;
    public static Action<string>? OnLogTutorial;
    public static Action<int>? OnLogChangeCup;
    public static Action<StatisticsEventType>? OnLogD2Player;
    public static Action<StatisticsEventType>? OnLogD7Player;
    public static Action<StatisticsEventType>? OnLogNewD1Player;
    /// <summary>
    /// Six strings in a row: the compiler cannot notice two of them swapped, so sender and handlers
    /// must agree on the order.
    /// </summary>
    public static Action<string, string, string, string, string, string>? OnLogShop;

    // Platform, account and network
    public static Action<IPostTask>? OnHttpFailed;
    public static Action<bool>? OpenNotification;
    public static Action? OnAccountSuccess;
    public static Action<object?>? OnTimerCallback;
    public static Action<string>? OnAppSetConfigComplete;
    public static Action<bool>? OnApplicationPause;
    public static Action<bool>? OnApplicationFocus;
    public static Action<string>? OnLogFilesZipped;
    /// <summary>
    /// A sender may leave out extraContent, which then arrives as null; onClose may be null too, so
    /// a handler must check both.
    /// </summary>
    public static NetTipWindowParams? OnOpenNetTipWindow;
    public static Action? OnServerDown;
    public static Action<string, string, string, string, int>? OnOstrunLoginSuccess;
    public static Action<List<byte[]>>? OnSendData2OGSDK;
    public static Action<bool>? OnLogoutGame;
    public static Action<bool>? OnPrivacyPolicyAgree;
    public static Action<string>? OnReportEvent;
    public static Action<string>? OnRecvLoginLink;
    public static Action<string, int, int, int, string, string, bool, bool>? OnLogOstrun;
    public static Action? OnShowOstrunLoginView;
    public static Action? OnOpenAdView;
    public static Action<int>? OnPlayOstrunAdSuccess;
    public static Action? OniOSQuitGame;
    public static Action<int, string, string>? OniOSPlayRewardAd;
    public static Action<string>? OnSwitchUser;
    public static Action<string>? OnSetLaunchFrom;
    public static Action<string>? OstrunOpenAdWindow;
    public static Action<bool, bool>? OstrunOnAdComplete;
    public static Action? OstrunShowRewardAd;
    public static Action<string>? iOSGetEncryptUserData;
    public static Action? OnAndroidWritePermission;
}
