namespace Vellaro.Tools.UI.VLWebImage;

/// <summary>Plays an animated GIF from its address on the same object's picture component. A separate thread decodes one frame ahead.
/// With `loop`, decoded frames are kept unless there are too many, and the thread ends after the first round.</summary>
public class SDAnimatedImage : VLWebGraphics
{
    public enum State
    {
        None,
        PreDecoding,
        Decoding,
        DecodingError,
        Playing,
        Paused,
    }

    private const long MostKeptBytes = 64 << 20;

    /// <summary>Shown until the animation has loaded.</summary>
    [Field] public Texture? placeholderImage;
    [Field] public bool autoPlay = true;
    [Field] public bool loop = true;

    /// <summary>Which of the renderer's materials shows the picture. There is only one so far.</summary>
    [Field] public int _targetMaterial;

    private readonly Lock locker = new();
    private readonly AutoResetEvent autoResetEvent = new(false);
    private readonly List<GifDecoder.GifFrame> framesCache = [];
    private Component? _targetComponent;
    private GifDecoder? decoder;
    private Thread? decoderThread;
    private volatile bool threadIsRunning, frameIsReady;
    private bool firstFrameShown, _keepsFrames;
    private int currentFrameIndex;
    private float currentFrameRemainingTime;

    public Action? OnDecodingError;

    public State state { get; private set; }

    /// <summary>Its pixels change, but the texture stays the same throughout an animation.</summary>
    public Texture? animatedImageTexture { get; private set; }

    public override void SetImage() => SetAnimatedImage();

    public void SetAnimatedImage()
    {
        if (!string.IsNullOrEmpty(imageURL))
            SetAnimatedImageWithURL(imageURL, placeholderImage);
    }

    public void SetAnimatedImageWithURL(string url) => SetAnimatedImageWithURL(url, null);

    public void SetAnimatedImageWithURL(string url, Texture? placeholder) =>
        SetAnimatedImageWithURL(url, placeholder, GetVLWebImageOptions(), null);

    public void SetAnimatedImageWithURL(string url, Texture? placeholder, VLWebImageOptions options) =>
        SetAnimatedImageWithURL(url, placeholder, options, null);

    public void SetAnimatedImageWithURL(string url, Texture? placeholder, Action<float>? progressCallback) =>
        SetAnimatedImageWithURL(url, placeholder, GetVLWebImageOptions(), progressCallback);

    public void SetAnimatedImageWithURL(string url, Texture? placeholder, VLWebImageOptions options, Action<float>? progressCallback)
    {
        if (placeholder != null)
            Show(placeholder);
        LoadFile(url, options, progressCallback, SetAnimatedImageData);
    }

    public void Play()
    {
        if (state == State.Paused)
            state = State.Playing;
    }

    public void Pause()
    {
        if (state == State.Playing)
            state = State.Paused;
    }

    protected override void OnUpdate()
    {
        if (!frameIsReady || state is not (State.Playing or State.Paused) || state == State.Paused && firstFrameShown)
            return;
        if (firstFrameShown && (currentFrameRemainingTime -= Time.Delta) > 0f)
            return;
        lock (locker)
            SwitchFrame();
    }

    protected override void OnDestroyed()
    {
        EndThread();
        base.OnDestroyed();
    }

    /// <summary>For a file that is already loaded.</summary>
    public void SetAnimatedImageData(byte[] file)
    {
        lock (locker)
        {
            decoder = new GifDecoder();
            (currentFrameIndex, firstFrameShown, frameIsReady, _keepsFrames) = (0, false, false, loop);
            framesCache.Clear();
            if (decoder.Read(new MemoryStream(file)) != GifDecoder.Status.Ok)
            {
                Fail();
                return;
            }
            animatedImageTexture = new Texture(decoder.GetImageWidth(), decoder.GetImageHeight(), "Web Image Animation");
            state = State.Paused;
            StartThread();
            ReadNextFrame();
        }
        OnImageSizeReady?.Invoke(new Vector2(decoder.GetImageWidth(), decoder.GetImageHeight()));
        if (autoPlay)
            Play();
    }

    private void Fail()
    {
        state = State.DecodingError;
        VLDebug.LogWarning("Error decoding gif");
        OnDecodingError?.Invoke();
    }

    private void SwitchFrame()
    {
        if (decoder!.GetCurrentFrame() is not { } decoded)
        {
            Fail();
            return;
        }
        if (decoder.TotalNumberOfFrames > 0 && decoder.TotalNumberOfFrames == currentFrameIndex)
        {
            currentFrameIndex = 0;
            if (!loop)
            {
                Pause();
                return;
            }
        }
        var frame = currentFrameIndex < framesCache.Count ? framesCache[currentFrameIndex] : decoded;
        if (animatedImageTexture is { Width: > 0, Height: > 0 } texture)
            texture.SetPixels(frame.data, true);
        if (!firstFrameShown)
            Show(animatedImageTexture!);
        (firstFrameShown, currentFrameRemainingTime) = (true, frame.delay);
        currentFrameIndex++;
        if (!decoder.AllFramesDecoded)
            ReadNextFrame();
    }

    private void ReadNextFrame()
    {
        frameIsReady = false;
        autoResetEvent.Set();
    }

    private void StartThread()
    {
        if (threadIsRunning)
            return;
        threadIsRunning = true;
        decoderThread = new Thread(Decode) { IsBackground = true };
        decoderThread.Name = $"Gif_Decoder_{decoderThread.ManagedThreadId}";
        decoderThread.Start();
    }

    private void EndThread()
    {
        threadIsRunning = false;
        autoResetEvent.Set();
    }

    private void Decode()
    {
        while (autoResetEvent.WaitOne() && threadIsRunning)
            lock (locker)
            {
                // It may also have been woken for the previous animation.
                if (frameIsReady)
                    continue;
                DecodeNext(decoder!);
                frameIsReady = true;
                threadIsRunning &= !decoder!.AllFramesDecoded;
                if (!threadIsRunning)
                    return;
            }
    }

    /// <summary>A truncated file ends where it breaks off.</summary>
    private void DecodeNext(GifDecoder gif)
    {
        gif.ReadContents(!_keepsFrames);
        if (gif.GetStatus() != GifDecoder.Status.Ok)
            gif.EndHere();
        else if (_keepsFrames && !gif.AllFramesDecoded)
        {
            var frame = gif.GetCurrentFrame()!;
            framesCache.Add(new GifDecoder.GifFrame([.. frame.data], frame.delay));
            // Animations too large to keep are decoded again in each round.
            _keepsFrames = (framesCache.Count + 1L) * frame.data.Length <= MostKeptBytes;
        }
    }

    private void Show(Texture texture)
    {
        _targetComponent = _targetComponent.OrNone() ?? Object.GetComponent<Renderer>() as Component
            ?? Object.GetComponent<RawImage>() as Component ?? Object.GetComponent<Image>();
        switch (_targetComponent)
        {
            case SpriteRenderer sprites:
                VLWebSpriteRenderer.Put(new Sprite(texture), sprites);
                break;
            case Renderer { Material: { } material }:
                material.MainTexture = texture;
                break;
            case RawImage raw:
                raw.Texture = texture;
                break;
            case Image image:
                (image.KeepsAspect, image.Sprite) = (preserveAspect, new Sprite(texture));
                break;
        }
    }
}
