public enum DevicePerformanceLevel
{
    Low,
    Mid,
    High,
}

/// <summary>How powerful the device is. Weak devices draw fewer frames, and fewer pixels if the window is large.</summary>
public static class DevicePerformanceUtil
{
    private const int FewCores = 4;
    private const int HighMegabytes = 5800;
    private const int MidMegabytes = 3500;
    private const int LeastRate = 30;
    private const int StandardWidth = 540, StandardHeight = 960;

    public static readonly int OldScreenWidth = Screen.Width;
    public static readonly int OldScreenHeight = Screen.Height;
    public static readonly DevicePerformanceLevel Level = GetDevicePerformanceLevel();

    public static int TargetFrameRate { get => App.TargetFrameRate; set => App.TargetFrameRate = value; }

    public static DevicePerformanceLevel GetDevicePerformanceLevel()
    {
        VLDebug.Log($"Old Screen {OldScreenWidth} {OldScreenHeight}");
        return Classify(App.CoreCount, App.MemoryMegabytes);
    }

    public static DevicePerformanceLevel Classify(int cores, int megabytes) => megabytes switch
    {
        _ when cores < FewCores => DevicePerformanceLevel.Low,
        >= HighMegabytes => DevicePerformanceLevel.High,
        >= MidMegabytes => DevicePerformanceLevel.Mid,
        _ => DevicePerformanceLevel.Low,
    };

    public static void AdaptDeviceLevel()
    {
        TargetFrameRate = Level == DevicePerformanceLevel.Low ? LeastRate : Time.StepsPerSecond;
        AdaptScreenResolution();
        Screen.Resized -= AdaptScreenResolution;
        Screen.Resized += AdaptScreenResolution;
    }

    private static void AdaptScreenResolution() => Screen.Sharpness = GetSharpness(Level, Screen.Width, Screen.Height);

    /// <summary>In a wide window, the upright page in its middle counts.</summary>
    internal static float GetSharpness(DevicePerformanceLevel level, int width, int height)
    {
        var page = Math.Min(width, height * StandardWidth / StandardHeight);
        var percent = level switch { DevicePerformanceLevel.Low => 0.5f, DevicePerformanceLevel.Mid => 0.75f, _ => 1f };
        return GetProperResolution(percent, StandardWidth, page, height).Width / (float)page;
    }

    public static void ResetFrameRate() => TargetFrameRate = Math.Max(TargetFrameRate, LeastRate);

    /// <summary>A smaller resolution with the same aspect ratio, but no narrower than the standard.</summary>
    public static (int Width, int Height) GetProperResolution(float percent, int standardWidth, int curWidth, int curHeight)
    {
        if (curWidth < standardWidth)
            return (curWidth, curHeight);
        var width = (int)(curWidth * percent);
        return width < standardWidth
            ? (standardWidth, (int)(standardWidth / ((float)curWidth / curHeight)))
            : (width, (int)(curHeight * percent));
    }
}
