namespace Vellaro.Tests.App;

public sealed class DeviceTests
{
    [Theory]
    [InlineData(2, 8192, 1080, 1920, 0.5f)]
    [InlineData(8, 4096, 1080, 1920, 0.75f)]
    [InlineData(8, 8192, 2160, 3840, 1f)]
    // Never narrower than the usual window.
    [InlineData(2, 8192, 720, 1600, 0.75f)]
    [InlineData(2, 8192, 411, 960, 1f)]
    // The page stands in the middle of a wide window.
    [InlineData(2, 8192, 1366, 723, 1f)]
    [InlineData(2, 8192, 3840, 1920, 0.5f)]
    public void Weak_devices_draw_large_windows_with_fewer_pixels(int cores, int megabytes, int width, int height, float sharpness) =>
        Assert.Equal(sharpness, DevicePerformanceUtil.GetSharpness(DevicePerformanceUtil.Classify(cores, megabytes), width, height));
}
