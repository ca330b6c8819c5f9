namespace Vellaro.Tools;

/// Plays a film by its address. The game's own films are templates with a `FilmReel`: they need no decoder and speak the player's
/// language.
public class VideoPlayer : Component
{
    public string Url = "";

    private FilmReel? _reel;
    private bool _isPreparing;
    private double _seconds;

    public event Action<VideoPlayer>? PrepareCompleted, EndReached;
    public event Action<VideoPlayer, string>? ErrorReceived;

    public bool IsPlaying { get; private set; }
    public uint Width => (uint)(_reel.OrNone()?.Rect?.Size.X ?? 0);
    public uint Height => (uint)(_reel.OrNone()?.Rect?.Size.Y ?? 0);

    /// The present frame of a film that has frames. The game's own draw themselves where the player stands.
    public Texture? Texture { get; set; }
    public double Length => _reel.OrNone()?.Seconds ?? 0;

    /// Tells in a later step whether there is such a film.
    public void Prepare() => _isPreparing = true;

    /// From its beginning.
    public void Play()
    {
        if (!_reel.Alive())
            return;
        (IsPlaying, _seconds) = (true, 0);
        _reel.Play();
    }

    protected override void OnUpdate()
    {
        if (_isPreparing)
            Load();
        if (!IsPlaying || (_seconds += Time.Delta) < Length)
            return;
        IsPlaying = false;
        EndReached?.Invoke(this);
    }

    private void Load()
    {
        EngineObject.Destroy(_reel.OrNone()?.Object);
        (_isPreparing, IsPlaying) = (false, false);
        _reel = Assets.Exists(Url) && Assets.Load<SceneObject>(Url) is { } film ? Templates.Instantiate(film, Transform).GetComponent<FilmReel>() : null;
        if (_reel == null)
            ErrorReceived?.Invoke(this, $"There is no film {Url}");
        else
            PrepareCompleted?.Invoke(this);
    }
}

/// A film that its script shows, from `Play` on.
public class FilmReel : MonoBase
{
    [Field] public double Seconds;

    public void Play() => CallLua("Play");
}
