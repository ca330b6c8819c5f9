/*
 * Shifts a material's texture offset a little on each update. The base class swaps the shared
 * material for a copy at start and then moves only that copy; the subclasses just say which
 * component holds the material.
 */
namespace Vellaro.Match3.Tools;

/// <summary>Scrolls a texture across the object that shows it, without affecting others that share the material.</summary>
public abstract class ScrollingTexture : Component
{
    private const float PerFrame = 1f / 100f;

    [Field] public float xSpeed = 1f;
    [Field] public float ySpeed = 1f;

    private Material? _mat;
    private Vector2 _offsetV2;

    protected abstract Material? OwnMaterial { get; set; }

    protected override void OnStarted()
    {
        // Without a material _mat stays null and OnUpdate does nothing. The subclasses' setters
        // rely on this check too, as they assume the component exists.
        if (OwnMaterial is not { } shared)
            return;
        OwnMaterial = _mat = shared.Copy();
        _offsetV2 = _mat.TextureOffset;
    }

    protected override void OnUpdate()
    {
        if (_mat == null)
            return;
        _offsetV2 = new Vector2(Next(_offsetV2.X, xSpeed), Next(_offsetV2.Y, ySpeed));
        _mat.TextureOffset = _offsetV2;
    }

    /// <summary>
    /// The step is per update, not per second. The wrap tests the old offset, so 1.005 at speed 1
    /// becomes 1.005 + 0.01 - 1 = 0.015.
    /// </summary>
    private static float Next(float offset, float speed) => offset + speed * PerFrame + (offset > 1f ? -1f : offset < -1f ? 1f : 0f);
}

public class CubeParticleMovement : ScrollingTexture
{
    protected override Material? OwnMaterial
    {
        get => GetComponent<Particles>()?.Material;
        set => GetComponent<Particles>()!.Material = value;
    }
}

public class TileMovement : ScrollingTexture
{
    protected override Material? OwnMaterial
    {
        get => GetComponent<Image>()?.Material;
        set => GetComponent<Image>()!.Material = value;
    }
}
