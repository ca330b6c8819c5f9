namespace Vellaro.Tools;

/// <summary>How one kind of camera shake feels. Times are in seconds, influences in world units and degrees at full strength.</summary>
public class ShakeData : DataAsset
{
    public float Magnitude = 1f;

    /// <summary>Changes of direction per second.</summary>
    public float Roughness = 12f;
    public float FadeInTime = 0.03f;
    public float HoldTime = 0.05f;
    public float FadeOutTime = 0.35f;
    public Vector3 PositionInfluence = new(0.22f, 0.22f, 0f);
    public Vector3 RotationInfluence = new(0f, 0f, 0.8f);
}
