using Vellaro.Tools;

namespace Vellaro.Tests;

/// <summary>What a phone does for the game: vibrations and reminders.</summary>
public sealed class PhoneTests : IDisposable
{
    private readonly List<(string Feedback, double At)> _felt = [];
    private readonly (IHaptics Haptics, INotificationService Notes) _before = (VLVibration.Haptics, AndroidNotificationSender.Service);
    private readonly NotificationList _notes = new();
    private readonly StandingClock _clock = new("2030-05-01 10:00:00.7");
    private readonly double _start = Time.Now;

    public PhoneTests()
    {
        VLVibration.Haptics = new Pulses(this);
        AndroidNotificationSender.Service = _notes;
        VLVibration.IsActive = true;
    }

    public void Dispose()
    {
        (VLVibration.Haptics, AndroidNotificationSender.Service) = _before;
        VLVibration.IsActive = true;
        _clock.Dispose();
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(3, 3)]
    public void The_device_vibrates_the_requested_number_of_times(int times, int felt)
    {
        VLVibration.VibratePeek(times, 0.2f);
        GameLoop.Steps(120);
        Assert.Equal(felt, _felt.Count);
        Assert.Equal((times - 1) * 0.2, _felt[^1].At - _start, 0.05);
    }

    [Fact]
    public void A_new_vibration_replaces_the_last_and_switching_off_stops_it()
    {
        VLVibration.VibratePeek(5, 0.2f);
        GameLoop.Steps(15);
        VLVibration.VibratePop(5, 0.2f);
        GameLoop.Steps(15);
        VLVibration.IsActive = false;
        GameLoop.Steps(120);
        Assert.Equal(["Peek", "Peek", "Pop", "Pop"], _felt.Select(f => f.Feedback));
        Assert.Equal(0, Preferences.GetInt(VLVibration.VibrationKey, 1));
    }

    [Fact]
    public void Reminder_times_count_from_the_last_visit()
    {
        AndroidNotificationSender.clearNotification();
        AndroidNotificationSender.ResetNotificationChannel();
        AndroidNotificationSender.SendNotification("a", "", 0, 23, 0, 0, "", "");
        AndroidNotificationSender.SendNotification("b", "", 6, 23, 90, 0, "", "");
        _clock.Move(3600);
        AndroidNotificationSender.ReSendNotification();
        Assert.Equal(["a 1 02 10:00:00", "b 2 08 11:30:00"],
            _notes.Scheduled.Select(n => $"{n.Info.title} {n.Badge} {n.At.UtcDateTime:dd HH:mm:ss}"));
        AndroidNotificationSender.clearNotification();
        AndroidNotificationSender.ReSendNotification();
        Assert.Empty(_notes.Scheduled);
    }

    private sealed class Pulses(PhoneTests test) : IHaptics
    {
        public void Play(string feedback) => test._felt.Add((feedback, Time.Now));
    }
}
