namespace Vellaro.Tools;

/// Plays a film by its address, or one that was loaded before. The game's own films are templates with a `FilmReel`: they need no
/// decoder and speak the player's language.
public class VideoPlayer : Component
{
    /// Far beside the world that the player sees, and beside other cameras' places there.
    private static readonly Vector3 Studio = new(800f, 0f, 0f);

    public string Url = "";

    /// In place of an address, and without preparation.
    public SceneObject? Clip;

    /// The film is drawn there, frame by frame; without one where the player stands.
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

    /// Tells in a later step whether there is such a film.
    public void Prepare() => _isPreparing = true;

    /// From its beginning.
    public void Play()
    {
        if (Clip != null && Clip != _shown)
            Load(Clip);
        if (!_reel.Alive())
            return;
        (IsPlaying, _seconds) = (true, 0);
        _reel.Play();
    }

    /// The last picture stays.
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

    /// What a camera of its own films into the target.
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

/// A film that shows its own clip, or what its script does, from `Play` on.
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
