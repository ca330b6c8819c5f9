namespace Vellaro.Tools;

/// <summary>Plays a video by its address, or one that is already loaded. The game's own videos are templates with a `FilmReel`: they
/// need no decoder and use the player's language.</summary>
public class VideoPlayer : Component
{
    /// <summary>Far away from the visible world, and from the places that other cameras use.</summary>
    private static readonly Vector3 Studio = new(800f, 0f, 0f);

    public string Url = "";

    /// <summary>Used instead of an address, and needs no preparation.</summary>
    public SceneObject? Clip;

    /// <summary>The video is drawn into this texture, frame by frame; without one it appears at this object's position.</summary>
    public Texture? Texture { get; set; }

    private FilmReel? _reel;
    private SceneObject? _shown, _studio;
    private bool _isPreparing;
    private double _seconds;

    public event Action<VideoPlayer>? PrepareCompleted, EndReached;
    public event Action<VideoPlayer, string>? ErrorReceived;

    public bool IsPlaying { get; private set; }
    public uint Width => (uint)(_reel.OrNone()?.Rect?.Size.X ?? 0);
    public uint Height => (uint)(_reel.OrNone()?.Rect?.Size.Y ?? 0);
    public double Length => _reel.OrNone()?.Length ?? 0;

    /// <summary>Reports in a later step whether the video exists.</summary>
    public void Prepare() => _isPreparing = true;

    /// <summary>Plays from the beginning.</summary>
    public void Play()
    {
        if (Clip != null && Clip != _shown)
            Load(Clip);
        if (!_reel.Alive())
            return;
        (IsPlaying, _seconds) = (true, 0);
        _reel.Play();
    }

    /// <summary>The last frame stays visible.</summary>
    public void Stop()
    {
        IsPlaying = false;
        _reel.OrNone()?.Stop();
    }

    protected override void OnUpdate()
    {
        if (_isPreparing)
            LoadUrl();
        if (!IsPlaying || (_seconds += Time.Delta) < Length)
            return;
        IsPlaying = false;
        EndReached?.Invoke(this);
    }

    protected override void OnDestroyed() => EngineObject.Destroy(_studio.OrNone());

    private void LoadUrl()
    {
        _isPreparing = false;
        Load(Assets.Exists(Url) ? Assets.Load<SceneObject>(Url) : null);
        if (_reel == null)
            ErrorReceived?.Invoke(this, $"There is no film {Url}");
        else
            PrepareCompleted?.Invoke(this);
    }

    private void Load(SceneObject? film)
    {
        EngineObject.Destroy(_reel.OrNone()?.Object);
        (IsPlaying, _shown) = (false, film);
        _reel = film == null ? null : Templates.Instantiate(film, Texture == null ? Transform : Screen()).GetComponent<FilmReel>();
        if (Texture != null && _reel?.Rect is { } rect)
            rect.LocalScale = new(Canvas.ViewSize(Texture.Width / (float)Texture.Height).Y / rect.Size.Y);
    }

    /// <summary>The canvas that a separate camera draws into the texture.</summary>
    private Transform Screen()
    {
        if (!_studio.Alive())
        {
            _studio = new("film");
            _studio.Transform.Position = Studio;
            var camera = new SceneObject("camera", _studio.Transform).AddComponent<Camera>();
            camera.Target = Texture;
            new SceneObject("screen", _studio.Transform, ui: true).AddComponent<Canvas>().Camera = camera;
        }
        return _studio.Find("screen")!.Transform;
    }
}

/// <summary>A video that plays its own clip, or whatever its script does after `Play`.</summary>
public class FilmReel : MonoBase
{
    [Field] public double Seconds;

    private ClipPlayer? Clips => GetComponent<ClipPlayer>();

    public double Length => Clips is { } clips ? clips.Length(clips.PlayOnEnable) : Seconds;

    public void Play()
    {
        if (Clips is { } clips)
            clips.Play(clips.PlayOnEnable);
        else
            CallLua("Play");
    }

    public void Stop() => Clips?.Stop();
}
