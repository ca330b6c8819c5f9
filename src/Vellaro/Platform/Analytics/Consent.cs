using System.Text.Json.Nodes;
using Vellaro.Extensions;

namespace Vellaro.Tools;

/// <summary>Whether the player allows the game to report events. Without consent, nothing is recorded or sent.</summary>
public static class Consent
{
    public static bool IsGiven
    {
        get => Preferences.GetInt(Defines.PlayerPrefsKey.PrivacyPolicy) == 1;
        set
        {
            Preferences.SetInt(Defines.PlayerPrefsKey.PrivacyPolicy, value ? 1 : 0);
            EnSDK.Collect(value);
            if (value)
                Heed();
            else
                ThinkingDataManager.Instance.SendLogEvent(false);
        }
    }

    /// <summary>Whether the player must be asked before the game starts, because this build sends reports.</summary>
    public static bool IsDue => !IsGiven && (VLBuildSettings.appInfo?["report_addresses"] as JsonObject)?.Any(region => $"{region.Value}" != "") == true;

    /// <summary>Starts everything that was waiting for consent.</summary>
    internal static void Heed()
    {
        if (!IsGiven)
            return;
        SignalBus.OnPrivacyPolicyAgree?.Invoke(true);
        ThinkingDataManager.Instance.StartAnalytics();
        if (VLBuildSettings.IsMaplet())
            CNAppLogSDK.InitSDK(VLBuildSettings.RuntimeBuildChannel);
    }
}
