namespace Vellaro.Tools;

/// <summary>A notification's content, and its delay from the moment it is requested.</summary>
public record NotificationInfo(
    string title, string text, int day, int hour, int minute, int second, string smallIcon, string largeIcon);

public sealed record NotificationChannel(string Id, string Name, string Description)
{
    public int Importance { get; init; } = 4;
    public bool ShowsBadge { get; init; } = true;
    public bool Lights { get; init; } = true;
    public bool Vibrates { get; init; }
    public bool BypassesSilence { get; init; }
    public int LockScreenVisibility { get; init; } = 1;
}

public sealed record LocalNotification(NotificationInfo Info, DateTimeOffset At, int Badge, string Channel);

/// <summary>The device's notifications.</summary>
public interface INotificationService
{
    void CancelAll();
    void Register(NotificationChannel channel);
    void Schedule(LocalNotification notification);
}

/// <summary>Remembers what a phone would show.</summary>
public sealed class NotificationList : INotificationService
{
    public List<LocalNotification> Scheduled { get; } = [];
    public NotificationChannel? Channel { get; private set; }

    public void CancelAll() => Scheduled.Clear();
    public void Register(NotificationChannel channel) => Channel = channel;
    public void Schedule(LocalNotification notification) => Scheduled.Add(notification);
}

/// <summary>Reminders for absent players. All are rescheduled whenever the game returns to the foreground.</summary>
public class AndroidNotificationSender : Component
{
    private static readonly NotificationChannel Channel = new("channel_id", "Default Channel", "Generic notifications");

    private static bool _isInitialized;
    private static List<NotificationInfo> _notificationInfos = [];
    private static int _notificationId = 1;

    public static INotificationService Service { get; set; } = new NotificationList();

    public static void Init()
    {
        if (_isInitialized)
            return;
        _notificationInfos = [];
        ResetNotificationChannel();
        var behaviour = new SceneObject("NotificationBehaviour");
        behaviour.AddComponent<NotificationSender>();
        behaviour.KeepAcrossScenes();
        _isInitialized = true;
    }

    public static void SendNotification(
        string title, string text, int day, int hour, int minute, int second, string smallIconId, string largeIconId)
    {
        Init();
        var info = new NotificationInfo(title, text, day, hour, minute, second, smallIconId, largeIconId);
        _notificationInfos.Add(info);
        Schedule(info);
    }

    public static void ReSendNotification()
    {
        if (!_isInitialized || _notificationInfos.Count == 0)
            return;
        ResetNotificationChannel();
        _notificationInfos.ForEach(Schedule);
    }

    public static void clearNotification()
    {
        Service.CancelAll();
        _notificationInfos.Clear();
    }

    public static void ResetNotificationChannel()
    {
        _notificationId = 1;
        Service.CancelAll();
        Service.Register(Channel);
    }

    private static void Schedule(NotificationInfo info) =>
        Service.Schedule(new LocalNotification(info, NotificationSender.GetNotificationTime(info), _notificationId++, Channel.Id));
}

public class NotificationSender : AndroidNotificationSender
{
    public static DateTimeOffset GetNotificationTime(NotificationInfo info)
    {
        var now = Time.UtcNow.ToLocalTime();
        return now.AddTicks(-(now.Ticks % TimeSpan.TicksPerSecond)) + new TimeSpan(info.day, info.hour, info.minute, info.second);
    }

    protected override void OnEnabled() => App.FocusChanged += OnFocus;
    protected override void OnDisabled() => App.FocusChanged -= OnFocus;

    private static void OnFocus(bool isFocused)
    {
        if (isFocused)
            ReSendNotification();
    }
}
