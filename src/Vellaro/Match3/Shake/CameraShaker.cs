namespace Vellaro.Tools;

/// <summary>Shakes the battle's camera for heavy blows.</summary>
public class CameraShaker : Component
{
    private ShakeData? _shakeData;
    private ShakenObject? _pluginShaker;

    /// <summary>The most recent shake, so that it can be made stronger or weaker right after it starts.</summary>
    public ShakeInstance? ShakerInstance;

    public void InitShake(ShakeData? shakeData)
    {
        _shakeData = shakeData;
        _pluginShaker = Object.GetOrAddComponent<ShakenObject>();
    }

    public void ShakeCamera() => ShakeCamera(_shakeData);
    public void ShakeCameraGently() => ShakeCamera();

    public void ShakeCamera(ShakeData? shakeData) =>
        ShakerInstance = _pluginShaker.OrNone()?.Shake(shakeData) ?? new ShakeInstance(null);
}
