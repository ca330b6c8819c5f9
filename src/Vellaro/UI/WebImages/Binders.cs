namespace Vellaro.Tools.UI.VLWebImage;

/// <summary>Shows sprites.</summary>
public abstract class VLWebSprites : VLWebGraphics<Sprite>
{
    protected override void Ask(string url, Sprite? placeholder, VLWebImageOptions options, Action<float>? progressCallback,
        Action<Sprite>? completionCallback, Action<byte[]>? onImageDataReady) =>
        InternalSetImageWithURLSpritePlaceholder(url, placeholder, options, progressCallback, completionCallback, onImageDataReady);
}

/// <summary>Shows whole textures.</summary>
public abstract class VLWebTextures : VLWebGraphics<Texture>
{
    protected override void Ask(string url, Texture? placeholder, VLWebImageOptions options, Action<float>? progressCallback,
        Action<Texture>? completionCallback, Action<byte[]>? onImageDataReady) =>
        InternalSetImageWithURLTexturePlaceholder(url, placeholder, options, progressCallback, completionCallback, onImageDataReady);
}

public class VLWebImage : VLWebSprites
{
    private Image? _targetComponent;

    public Image? TargetComponent => _targetComponent = _targetComponent.OrNone() ?? GetComponent<Image>();

    public void SetSprite(Sprite? sprite)
    {
        if (IsDestroyed || TargetComponent is not { } target || sprite == null)
            return;
        (target.KeepsAspect, target.Sprite) = (preserveAspect, sprite);
    }

    protected override void Apply(Sprite picture) => SetSprite(picture);

    protected override void OnDestroyed()
    {
        _targetComponent.OrNone()?.Sprite = null;
        base.OnDestroyed();
    }
}

public class VLWebRawImage : VLWebTextures
{
    private RawImage? _targetComponent;

    /// <summary>Free for scripts to use.</summary>
    public int _targetMaterial;

    public RawImage? TargetComponent => _targetComponent = _targetComponent.OrNone() ?? GetComponent<RawImage>();

    public void SetTexture(Texture? texture)
    {
        if (!IsDestroyed && TargetComponent is { } target && texture != null)
            target.Texture = texture;
    }

    protected override void Apply(Texture picture) => SetTexture(picture);

    protected override void OnDestroyed()
    {
        _targetComponent.OrNone()?.Texture = null;
        base.OnDestroyed();
    }
}

public class VLWebSpriteRenderer : VLWebSprites
{
    internal const string SpriteName = "Web Image Sprite";

    private SpriteRenderer? _targetComponent;

    public SpriteRenderer? TargetComponent => _targetComponent = _targetComponent.OrNone() ?? GetComponent<SpriteRenderer>();

    public void SetSprite(Sprite? sprite)
    {
        if (!IsDestroyed && TargetComponent is { } target && sprite != null)
            Put(sprite, target);
    }

    /// <summary>The renderer keeps its size.</summary>
    internal static void Put(Sprite sprite, SpriteRenderer target)
    {
        var size = target.Size;
        target.Sprite = new Sprite(sprite.Texture, sprite.Pixels, sprite.Pivot, name: SpriteName);
        target.Size = size;
    }

    protected override void Apply(Sprite picture) => SetSprite(picture);

    protected override void OnDestroyed()
    {
        _targetComponent.OrNone()?.Sprite = null;
        base.OnDestroyed();
    }
}

/// <summary>Puts the picture into a material, which other renderers may share.</summary>
public class VLWebRenderer : VLWebTextures
{
    private Renderer? _targetComponent;

    /// <summary>Which of the renderer's materials shows the picture. There is only one so far.</summary>
    [Field] public int _targetMaterial;

    public Renderer? TargetComponent => _targetComponent = _targetComponent.OrNone() ?? GetComponent<Renderer>();

    public void SetTexture(Texture? texture)
    {
        if (!IsDestroyed && TargetComponent?.Material is { } material && texture != null)
            material.MainTexture = texture;
    }

    protected override void Apply(Texture picture) => SetTexture(picture);
}

/// <summary>For scripts that have an image and an address but no component of their own.</summary>
public static class VLWebImageExtensions
{
    public static void LoadImageURLInCacheDisk(this Image? image, string url, Sprite? placeholder, Action<byte[]>? onImageDataReady = null) =>
        Load(image, url, placeholder, onImageDataReady, binder => binder.showLoadingIndicator = false);

    public static void LoadImageURLInCacheAll(this Image? image, string url, Sprite? placeholder, Action<byte[]>? onImageDataReady = null) =>
        Load(image, url, placeholder, onImageDataReady,
            binder => (binder.memoryCache, binder.diskCache, binder.showLoadingIndicator) = (true, true, false));

    public static void LoadImageURLInCacheMemory(this Image? image, string url, Sprite? placeholder, Action<byte[]>? onImageDataReady = null) =>
        Load(image, url, placeholder, onImageDataReady, binder => (binder.memoryCache, binder.diskCache) = (true, false));

    /// <summary>Also plays animations. Until the picture has loaded, shows the placeholder or nothing, never the previous
    /// picture.</summary>
    public static void ShowImageURL(this Image? image, string url, Sprite? placeholder = null)
    {
        var player = image.OrNone()?.GetComponent<SDAnimatedImage>();
        player?.Enabled = false;
        Load(image, url, placeholder ?? ConfigResourceLoader.Instance.EmptySprite, bytes =>
        {
            if (!bytes.AsSpan().StartsWith("GIF8"u8))
                return;
            player ??= image!.Object.AddComponent<SDAnimatedImage>();
            (player.preserveAspect, player.Enabled) = (image!.KeepsAspect, true);
            player.SetAnimatedImageData(bytes);
        }, binder => binder.memoryCache = true);
    }

    /// <summary>Whatever the image is given next stays: neither a picture that is still loading nor its animation replaces it.</summary>
    public static void StopLoadImageURL(this Image? image)
    {
        image.OrNone()?.GetComponent<SDAnimatedImage>()?.Enabled = false;
        if (image.OrNone()?.GetComponent<VLWebImage>() is not { } binder)
            return;
        VLWebImageManager.Instance.OrNone()?.RemoveOldInstanceOperationsFromQueue(binder.Id);
        binder.loadingIndicator.OrNone()?.SetActive(false);
    }

    private static void Load(Image? image, string url, Sprite? placeholder, Action<byte[]>? onImageDataReady, Action<VLWebImage> setUp)
    {
        if (!image.Alive())
            return;
        if (image.GetComponent<VLWebImage>() is not { } binder)
        {
            binder = image.Object.AddComponent<VLWebImage>();
            binder.preserveAspect = image.KeepsAspect;
            binder.Init();
        }
        binder.autoDownload = false;
        setUp(binder);
        binder.SetImageWithURL(url, placeholder, onImageDataReady);
    }
}

/// <summary>Rotates a loading indicator.</summary>
public class RotationController : Component
{
    [Field] private UIRect? rectComponent;

    /// <summary>Degrees per second.</summary>
    [Field] public float rotateSpeed = -200f;

    protected override void OnStarted() => rectComponent = Rect;
    protected override void OnUpdate() => rectComponent?.LocalEuler += new Vector3(0f, 0f, rotateSpeed * Time.Delta);
}
