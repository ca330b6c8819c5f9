namespace Vellaro.Tools.UI.VLWebImage;

/// <summary>The shared base of components that load a picture by its address and show it on the same object.</summary>
public abstract class VLWebGraphics : Component
{
    public enum LoadingIndicatorType
    {
        None,
        RoundedRect,
        Circle,
        Circles,
    }

    private const string SpriteName = "VLWeb_Image_Sprite", TextureName = "VLWeb_Image_Texture";

    [Field] public string imageURL = "";
    [Field] public bool preserveAspect;

    /// <summary>Loads `imageURL` when the component starts.</summary>
    [Field] public bool autoDownload = true;
    [Field] public bool memoryCache;
    [Field] public bool diskCache = true;
    [Field] public bool showLoadingIndicator = true;

    /// <summary>Shown while the picture is loading.</summary>
    [Field] public SceneObject? loadingIndicator;

    // The look of the indicator, for templates that create one.
    [Field] public LoadingIndicatorType loadingIndicatorType;
    [Field] public float loadingIndicatorScale = 1f;
    [Field] public Color loadingIndicatorColor = Color.Black;

    private bool _wasAsked;
    protected Action<byte[]>? OnImageDataReady;
    public Action<Vector2>? OnImageSizeReady;
    public Action<VLWebImageDownloaderError>? OnLoadingError;

    public bool IsDestroyed { get; set; }

    public virtual void Init() => loadingIndicator.OrNone()?.SetActive(false);
    public virtual void SetImage() { }
    public virtual void SetImageWithURL(string url, Action<byte[]>? onImageDataReady = null) { }

    public virtual VLWebImageOptions GetVLWebImageOptions() =>
        (memoryCache ? VLWebImageOptions.MemoryCache : 0) | (diskCache ? VLWebImageOptions.DiskCache : 0)
        | (showLoadingIndicator ? VLWebImageOptions.ShowLoadingIndicator : 0);

    public static Texture? TextureFromData(byte[]? bytes) =>
        bytes?.Length > PictureFile.LeastBytes ? Texture.FromFile(bytes, TextureName, PictureFile.LargestSide) : null;

    public static Sprite? SpriteFromData(byte[]? bytes) => TextureFromData(bytes) is { } texture ? ToSprite(texture) : null;

    public virtual void InternalSetImageWithURLSpritePlaceholder(string url, Sprite? placeholder, VLWebImageOptions options,
        Action<float>? progressCallback, Action<Sprite>? completionCallback, Action<byte[]>? onImageDataReady) =>
        Request(url, placeholder, options, progressCallback, completionCallback, onImageDataReady, ToSprite);

    public virtual void InternalSetImageWithURLTexturePlaceholder(string url, Texture? placeholder, VLWebImageOptions options,
        Action<float>? progressCallback, Action<Texture>? completionCallback, Action<byte[]>? onImageDataReady) =>
        Request(url, placeholder, options, progressCallback, completionCallback, onImageDataReady, texture => texture);

    protected override void OnStarted()
    {
        // A picture may have been requested before the first frame.
        if (!_wasAsked)
            Init();
        if (autoDownload)
            SetImage();
    }

    protected override void OnDestroyed()
    {
        if (!IsDestroyed)
            VLWebImageManager.Instance.OrNone()?.RemoveOldInstanceOperationsFromQueue(Id);
        IsDestroyed = true;
    }

    private static Sprite ToSprite(Texture texture) =>
        new(texture, new RectF(0f, 0f, texture.Width, texture.Height), new Vector2(0.5f), name: SpriteName);

    private void Request<T>(string url, T? placeholder, VLWebImageOptions options, Action<float>? progressCallback, Action<T>? completionCallback,
        Action<byte[]>? onImageDataReady, Func<Texture, T> convert) where T : class
    {
        if (placeholder != null)
            completionCallback?.Invoke(placeholder);
        OnImageDataReady = onImageDataReady;
        LoadFile(url, options, progressCallback, bytes =>
        {
            var ready = OnImageDataReady;
            OnImageDataReady = null;
            ready?.Invoke(bytes);
            if (TextureFromData(bytes) is not { } texture)
                return;
            OnImageSizeReady?.Invoke(new Vector2(texture.Width, texture.Height));
            completionCallback?.Invoke(convert(texture));
        });
    }

    protected void LoadFile(string url, VLWebImageOptions options, Action<float>? progressCallback, Action<byte[]> onLoaded)
    {
        if (string.IsNullOrEmpty(url))
        {
            VLDebug.LogWarning("Image url is't set");
            return;
        }
        _wasAsked = true;
        var indicator = options.HasFlag(VLWebImageOptions.ShowLoadingIndicator) ? loadingIndicator : null;
        indicator.OrNone()?.Transform.LocalPosition = Vector3.Zero;
        indicator.OrNone()?.SetActive(true);
        VLWebImageManager.Instance.OrNone()?.LoadImageWithURL(url, Id, options, progressCallback, (error, bytes) =>
        {
            indicator.OrNone()?.SetActive(false);
            if (error != null)
            {
                VLDebug.LogWarning(error.description);
                OnLoadingError?.Invoke(error);
                return;
            }
            onLoaded(bytes!);
        });
    }
}

/// <summary>All the overloads for requesting a picture; T is the type that the target shows. Without a completion callback
/// from the caller, the picture goes to the target.</summary>
public abstract class VLWebGraphics<T> : VLWebGraphics where T : class
{
    [Field] public T? placeholderImage;

    public override void SetImage()
    {
        if (!string.IsNullOrEmpty(imageURL))
            SetImageWithURL(imageURL, placeholderImage);
    }

    public override void SetImageWithURL(string url, Action<byte[]>? onImageDataReady = null) =>
        Ask(url, null, GetVLWebImageOptions(), null, Apply, onImageDataReady);

    public void SetImageWithURL(string url, T? placeholder, Action<byte[]>? onImageDataReady = null) =>
        Ask(url, placeholder, GetVLWebImageOptions(), null, Apply, onImageDataReady);

    public void SetImageWithURL(string url, T? placeholder, VLWebImageOptions options, Action<byte[]>? onImageDataReady = null) =>
        Ask(url, placeholder, options, null, Apply, onImageDataReady);

    public void SetImageWithURL(string url, Action<T>? completionCallback, Action<byte[]>? onImageDataReady = null) =>
        Ask(url, null, GetVLWebImageOptions(), null, completionCallback, onImageDataReady);

    public void SetImageWithURL(string url, T? placeholder, Action<float>? progressCallback, Action<byte[]>? onImageDataReady = null) =>
        Ask(url, placeholder, GetVLWebImageOptions(), progressCallback, Apply, onImageDataReady);

    public void SetImageWithURL(string url, T? placeholder, Action<T>? completionCallback, Action<byte[]>? onImageDataReady = null) =>
        Ask(url, placeholder, GetVLWebImageOptions(), null, completionCallback, onImageDataReady);

    public void SetImageWithURL(string url, T? placeholder, VLWebImageOptions options, Action<float>? progressCallback,
        Action<byte[]>? onImageDataReady = null) => Ask(url, placeholder, options, progressCallback, Apply, onImageDataReady);

    public void SetImageWithURL(string url, T? placeholder, VLWebImageOptions options, Action<T>? completionCallback,
        Action<byte[]>? onImageDataReady = null) => Ask(url, placeholder, options, null, completionCallback, onImageDataReady);

    public void SetImageWithURL(string url, T? placeholder, Action<float>? progressCallback, Action<T>? completionCallback,
        Action<byte[]>? onImageDataReady = null) =>
        Ask(url, placeholder, GetVLWebImageOptions(), progressCallback, completionCallback, onImageDataReady);

    public void SetImageWithURL(string url, T? placeholder, VLWebImageOptions options, Action<float>? progressCallback,
        Action<T>? completionCallback, Action<byte[]>? onImageDataReady = null) =>
        Ask(url, placeholder, options, progressCallback, completionCallback, onImageDataReady);

    protected abstract void Apply(T picture);

    protected abstract void Ask(string url, T? placeholder, VLWebImageOptions options, Action<float>? progressCallback,
        Action<T>? completionCallback, Action<byte[]>? onImageDataReady);
}
