using System.Text;

namespace Vellaro.Tools;

/// <summary>What an agent of the Plovers channel gets: a folder, a system, and a device id that is created once and kept.</summary>
public class PloverSDKEnvironment(string workDir, string os)
{
    private string? deviceId;

    public string WorkDir => workDir;
    public string OS => os;
    public string? DeviceId => GetDeviceId();

    public string? GetDeviceId() => deviceId ??= ReadDeviceId();

    private string? ReadDeviceId()
    {
        var file = Path.Combine(workDir, "ploversdk-cs", "deviceid.txt");
        if (File.Exists(file))
            return File.ReadAllText(file, Encoding.UTF8);
        try
        {
            var id = Guid.NewGuid().ToString();
            SafeFile.Write(file, id);
            return id;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            VLDebug.LogError($"PloverSDKEnvironment.ReadDeviceId()->{e}");
            return null;
        }
    }
}
