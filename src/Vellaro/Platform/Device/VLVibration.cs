namespace Vellaro.Tools;

/// <summary>The device's haptic feedback. Desktops have none.</summary>
public interface IHaptics
{
    void Init() { }
    void Play(string feedback);
}

/// <summary>Vibrations, single or repeated, unless the player has switched them off.</summary>
public static class VLVibration
{
    public const string VibrationKey = "VL_Vibration";

    private static int _vibrationFlag = -1;
    private static Tween? _loopTweener;

    public static IHaptics Haptics { get; set; } = new NoHaptics();

    /// <summary>Whether the player can feel anything at all.</summary>
    public static bool IsAvailable => Haptics is not NoHaptics;

    public static bool IsActive
    {
        get
        {
            if (_vibrationFlag < 0)
            {
                Init();
                _vibrationFlag = Preferences.GetInt(VibrationKey, 1);
            }
            return _vibrationFlag > 0;
        }
        set
        {
            if (value == IsActive)
                return;
            _vibrationFlag = value ? 1 : 0;
            Preferences.SetInt(VibrationKey, _vibrationFlag);
        }
    }

    public static void Init() => Haptics.Init();
    public static void Vibrate() => Play("Vibrate");
    public static void VibratePop() => Play("Pop");
    public static void VibratePeek() => Play("Peek");
    public static void VibrateNope() => Play("Nope");
    public static void Vibrate(int times, float interval) => Repeat(times, interval, Vibrate);
    public static void VibratePop(int times, float interval) => Repeat(times, interval, VibratePop);
    public static void VibratePeek(int times, float interval) => Repeat(times, interval, VibratePeek);

    /// <summary>The first call comes at once, the others after one interval each. Null when there is only one.</summary>
    public static Tween? DOMutateLoopLate(float interval, int loops, Action onStart, Action onStepComplete)
    {
        if (loops >= 2)
            return Tween.Run(interval, _ => { }).SetLoops(loops - 1).OnStart(onStart).OnLoop(onStepComplete);
        onStart();
        return null;
    }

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
        _loopTweener = DOMutateLoopLate(interval, times, play, play);
    }

    private sealed class NoHaptics : IHaptics
    {
        public void Play(string feedback) { }
    }
}
