namespace Vellaro.Tools;

// Reminds absent players after a day and after a week.
public partial class EnSDK
{
    private const string _sendSmallIcon = "icon_small", _sendBigIcon = "icon_big";
    private const int Hour = 23;

    private static readonly int[] ReminderDays = [0, 6];

    private static void OnApplicationPause(bool isPaused)
    {
        if (!isPaused)
        {
            AndroidNotificationSender.clearNotification();
            if (Social.IsInitialized)
                Social.Activate();
            return;
        }
        foreach (var days in ReminderDays)
            AndroidNotificationSender.SendNotification("💎Ready to score！", "It's bigger and better！", days, Hour, 0, 0, _sendSmallIcon, _sendBigIcon);
    }
}
