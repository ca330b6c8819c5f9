namespace Vellaro.Match3.Views;

/// <summary>The boxing videos, in the order that `BoxingControl` expects. The first one plays between the others.</summary>
public class BoxingVideoAssets : MonoBase
{
    [Field] public List<SceneObject> videoClips = [];
}

/// <summary>Two boxers in place of the characters. Each blow is a video, and the fight continues after it.</summary>
public class BoxingControl : MonoBase
{
    private const string Films = "BoxingBattlePrefabs/BoxingVideoAssets.prefab";
    private const int Idle = 0, NoWinner = -1;

    [Field] public Image? leftHp, rightHp;
    [Field] public RawImage? rawImage;
    [Field] public VideoPlayer? videoPlayer;
    [Field] public List<SceneObject> videoClips = [];

    /// <summary>Whether a skill was used since a script last checked.</summary>
    public bool isUseSkill;
    public bool isEndBattle;
    public int battleWinIndex = NoWinner;
    public Action? playCompleteFun;
    public Texture? tempRenderTexture;

    public override void Init()
    {
        BattleResourceLoader.Instance.LoadPrefabResource(Films, template =>
        {
            if (template == null || !this.Alive())
                return;
            var assets = Templates.Instantiate(template);
            videoClips.AddRange(assets.GetComponent<BoxingVideoAssets>()?.videoClips ?? []);
            EngineObject.Destroy(assets);
            if (videoPlayer is { IsPlaying: false })
                Show(Idle);
        });
        tempRenderTexture = new(1024, 512, "ring");
        rawImage.OrNone()?.Texture = tempRenderTexture;
        videoPlayer.OrNone()?.Texture = tempRenderTexture;
        SignalBus.OnCardUsed += ExecCard;
        base.Init();
    }

    public void ExecCard(bool isUser) => isUseSkill = true;

    /// <summary>`fun` runs when the video ends. The last video is followed by the winner's, if there is one.</summary>
    public void OnExecutePlayClip(int index, Action? fun, bool isEnd, int winIndex)
    {
        var cutOff = playCompleteFun;
        (playCompleteFun, isEndBattle, battleWinIndex) = (fun, isEnd, winIndex);
        Show(index);
        videoPlayer.OrNone()?.EndReached -= OnLoopPointReached;
        videoPlayer.OrNone()?.EndReached += OnLoopPointReached;
        cutOff?.Invoke();
    }

    public void OnLoopPointReached(VideoPlayer player)
    {
        if (isEndBattle && battleWinIndex < 0)
            player.Stop();
        else
            Show(isEndBattle ? battleWinIndex : Idle);
        player.EndReached -= OnLoopPointReached;
        var done = playCompleteFun;
        playCompleteFun = null;
        done?.Invoke();
    }

    protected override void OnDestroyed()
    {
        tempRenderTexture?.Dispose();
        tempRenderTexture = null;
        isUseSkill = false;
        SignalBus.OnCardUsed -= ExecCard;
        base.OnDestroyed();
    }

    private void Show(int index)
    {
        if (index < 0 || index >= videoClips.Count || !videoPlayer.Alive())
            return;
        videoPlayer.Stop();
        videoPlayer.Clip = videoClips[index];
        videoPlayer.Play();
    }
}
