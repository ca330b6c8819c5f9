namespace Vellaro.Tools;

/// What the device does to be felt. A desktop has nothing to shake.
public interface IHaptics
{
    void Play(string feedback);
}

/// Vibrations, once or in a row, unless the player has switched them off.
public static class VLVibration
{
    public const string VibrationKey = "VL_Vibration";

    private static int _vibrationFlag = -1;
    private static Tween? _loopTweener;

    public static IHaptics Haptics { get; set; } = new NoHaptics();

    public static bool IsActive
    {
        get
        {
            if (_vibrationFlag < 0)
                _vibrationFlag = Preferences.GetInt(VibrationKey, 1);
            return _vibrationFlag > 0;
        }
        set
        {
            if (value == _vibrationFlag > 0)
                return;
            _vibrationFlag = value ? 1 : 0;
            Preferences.SetInt(VibrationKey, _vibrationFlag);
        }
    }

    public static void Vibrate() => Play("Vibrate");
    public static void VibratePop() => Play("Pop");
    public static void VibratePeek() => Play("Peek");
    public static void VibrateNope() => Play("Nope");
    public static void Vibrate(int times, float interval) => Repeat(times, interval, Vibrate);
    public static void VibratePop(int times, float interval) => Repeat(times, interval, VibratePop);
    public static void VibratePeek(int times, float interval) => Repeat(times, interval, VibratePeek);

    private static void Play(string feedback)
    {
        if (IsActive)
            Haptics.Play(feedback);
    }

    private static void Repeat(int times, float interval, Action play)
    {
        if (!IsActive)
            return;
        _loopTweener?.Kill();
        play();
        if (times > 1)
            _loopTweener = Tween.After(interval, play).SetLoops(times - 1).OnLoop(play);
    }

    private sealed class NoHaptics : IHaptics
    {
        public void Play(string feedback) { }
    }
}
