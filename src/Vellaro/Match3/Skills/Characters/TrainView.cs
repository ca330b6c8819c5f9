using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>A spark leaves every piece of one colour and burns the row from there to the edge of the board.</summary>
public class TrainView() : ActingSkillView("Music_Wonderdroid.mp3", "Skill_Wonderdroid_1.wav", "Skill_Wonderdroid_2.wav", "Skill_Wonderdroid_3.wav")
{
    private const float BeyondEdge = 3f;
    private const float WakeSeconds = 0.25f;
    private const float GoneSeconds = 2f;

    [Field] private SceneObject? _flyerSAnimPrefab;
    [Field] private SceneObject? _lazerSAnimPrefab;
    [Field] private ColorType _colorType = ColorType.Color3;
    [Field] private SceneObject? _boomFX;
    [Field] private float _lazerSpeed = 5f;
    [Field] private float _burnDuration = 3f;
    [Field] private float _endDelay = 1f;

    private readonly List<TrainMoveData> _trainMoveDatas = [];
    private int _xindex;

    public override void Init(int cardId, int skinId)
    {
        base.Init(cardId, skinId);
        _xindex = _gridPresenter.Width - 1;
        _boomFX.OrNone()?.SetActive(false);
    }

    protected override IEnumerator IEExecuteCard()
    {
        _trainMoveDatas.Clear();
        yield return IEOpen(1.4f);
        var targets = _gridPresenter.ExistingCells.FindAll(c => c.MatchItem?.ColorType == _colorType);
        if (targets.Count == 0)
        {
            GiveUp();
            yield break;
        }
        foreach (var target in targets)
        {
            yield return Wait.Seconds(0.2);
            _trainMoveDatas.Add(Light(target, RandomTool.Range(0, 2) == 1));
        }
        yield return Wait.Seconds(0.6);

        SignalBus.OnPlayAudio?.Invoke("Skill_Wonderdroid_3");
        var struck = new List<CellView>();
        foreach (var data in _trainMoveDatas)
        {
            Burn(data);
            foreach (var cell in data.Cells)
                if (!struck.Exists(c => c.MatchItem == cell.MatchItem))
                    struck.Add(cell);
        }
        yield return Wait.Seconds(_burnDuration);

        foreach (var data in _trainMoveDatas)
            GoOut(data);
        _boomFX.OrNone()?.SetActive(true);
        Run.AtEnd(() => _boomFX.OrNone()?.SetActive(false));
        ShowBlow();
        Strike(struck, () => SignalBus.OnFinish?.Invoke());
        yield return Wait.Seconds(_endDelay);
        HidePortrait();
        FinishCard();
    }

    /// <summary>Lights a spark that runs from the target to the edge on one side.</summary>
    private TrainMoveData Light(CellView target, bool isLeftwards)
    {
        SignalBus.OnPlayAudio?.Invoke("Skill_Wonderdroid_2");
        var cells = new List<CellView>();
        for (var x = target.X; x >= 0 && x <= _xindex; x += isLeftwards ? -1 : 1)
            if (_gridPresenter[x, target.Y] is { } cell)
                cells.Add(cell);
        var spark = Show(_flyerSAnimPrefab, target.Position);
        After(WakeSeconds, () => spark.OrNone()?.GetComponent<ClipPlayer>()?.Play("Idle"));
        if (!isLeftwards)
            spark.Transform.LocalScale = spark.Transform.LocalScale with { X = -spark.Transform.LocalScale.X };
        var beam = Show(_lazerSAnimPrefab, target.Position);
        beam.SetActive(false);
        return new TrainMoveData
        {
            EndX = cells[^1].Position.X + (isLeftwards ? -BeyondEdge : BeyondEdge),
            FlyerSAnim = spark,
            LazerSAnim = beam,
            Cells = cells,
        };
    }

    private void Burn(TrainMoveData data)
    {
        data.FlyerSAnim.GetComponent<ClipPlayer>()?.Play("Fire");
        var (beam, length) = (data.LazerSAnim, data.EndX - data.FlyerSAnim.Transform.Position.X);
        beam.Transform.LocalScale = new Vector3(0f, 0f, 1f);
        beam.SetActive(true);
        Kept(beam.Transform.ScaleTo(new Vector3(length, 1f, 1f), MathF.Sqrt(length * length + 1f) / _lazerSpeed).SetEase(Ease.Linear));
    }

    private void GoOut(TrainMoveData data)
    {
        data.FlyerSAnim.GetComponent<ClipPlayer>()?.Play("Explode");
        data.FlyerSAnim.Find("Flyer_Animator").OrNone()?.GetComponent<Animator>()?.SetTrigger("Hide");
        Hide(data.LazerSAnim, GoneSeconds);
        After(0.5f, () => Hide(data.FlyerSAnim, GoneSeconds));
    }

    /// <summary>A spark and its path.</summary>
    public class TrainMoveData
    {
        public float EndX;
        public required SceneObject FlyerSAnim;
        public required SceneObject LazerSAnim;
        public List<CellView> Cells = [];
    }
}
