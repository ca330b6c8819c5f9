using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>A bullseye flies onto the board and is shot, then a few more cells away from the border. Both devices draw the same
/// ones.</summary>
public class FireworksView() : ActingSkillView("Music_Cowgirl.mp3", "Skill_Cowgirl_2.wav")
{
    private const float HoleSeconds = 1.2f;
    private const double RestSeconds = 0.1;

    [Field] private ClipPlayer? _bullsEyeSAnim;
    [Field] private Animator? _bulletAnim;
    [Field] private float _bullsEyeDelay = 0.5f;
    [Field] private float _bullsEyeStartScale = 2f;
    [Field] private float _bullsEyeFlyDuration = 2f;
    [Field] private Ease _bullsEyeFlyEase = Ease.OutQuad;
    [Field] private Ease _bullsEyeScaleEase = Ease.OutQuad;
    [Field] private float _shakeMultiplier = 0.25f;
    [Field] private float _shakeMoveRate = -0.5f;
    [Field] private float _bulletAndShakeDelay = 0.38f;
    [Field] private float _strikeDelay;
    [Field] private float _backAnimHideDelay = 0.5f;
    [Field] private int _fireTime = 5;
    [Field] private float _fireInterval = 0.2f;

    private readonly List<ClipPlayer> _smallBullsEyes = [];
    private readonly List<Animator> _laterHoles = [];
    private List<CellView> _fireCells = [];
    private int _openShots;

    /// <summary>Empty because each shot plays the sound.</summary>
    protected override string FirstSound => "";

    public override void Init(int cardId, int skinId)
    {
        base.Init(cardId, skinId);
        HideBullsEye();
        _bulletAnim.OrNone()?.Object.SetActive(false);
        Copy(_bullsEyeSAnim, _smallBullsEyes);
        Copy(_bulletAnim, _laterHoles);
        _fireCells = [];
    }

    public override void ExecuteCard()
    {
        _fireCells.Clear();
        HideBullsEye();
        base.ExecuteCard();
    }

    /// <summary>Shots in flight still hit.</summary>
    public override void QuitCard()
    {
        base.QuitCard();
        HideBullsEye();
    }

    /// <summary>Draws a column and a row until a target fits. If there are no targets left, returns null without drawing.</summary>
    public CellView? FindCrossCenter()
    {
        if (!_gridPresenter.ExistingCells.Exists(IsTarget))
            return null;
        while (true)
        {
            var x = RandomTool.Range(1, _gridPresenter.Width - 1);
            var y = RandomTool.Range(1, _gridPresenter.Height - 1);
            if (_gridPresenter[x, y] is { } cell && IsTarget(cell))
                return cell;
        }
    }

    /// <summary>One of the later shots. It continues even if the skill is cut off.</summary>
    public IEnumerator Fire(Action onComplete)
    {
        if (FindCrossCenter() is not { } cell)
        {
            onComplete();
            yield break;
        }
        _fireCells.Add(cell);
        ShowBullseye(cell);
        yield return Wait.Seconds(_bulletAndShakeDelay);
        if (!this.Alive())
            yield break;
        ShakeCamera();
        ShowBulletHole(cell);
        SignalBus.OnPlayAudio?.Invoke("Skill_Cowgirl_2");
        var isExploded = false;
        ExplodeItemUtil.ExplodeCell(cell, () => isExploded = true, true, Object);
        // The blast ends with the view and then never reports back.
        yield return Wait.Until(() => isExploded || IsQuit || !this.Alive());
        yield return Wait.Seconds(RestSeconds);
        yield return null;
        onComplete();
    }

    public void ShowBullseye(CellView cell) => ShowFor(Spare(_bullsEyeSAnim, _smallBullsEyes), cell, _bulletAndShakeDelay);
    public void ShowBulletHole(CellView cell) => ShowFor(Spare(_bulletAnim, _laterHoles), cell, HoleSeconds);

    public void ShakeCamera() => ShakeCamera(_shakeMultiplier, _shakeMoveRate);

    protected override IEnumerator IEExecuteCard()
    {
        yield return IEShowBackSAnim();
        if (FindCrossCenter() is { } centre)
        {
            _fireCells.Add(centre);
            yield return IEFlyBullsEye(centre);
            HideBullsEye();
            ShowBlow();
            ShakeCamera();
            ShowFor(_bulletAnim, centre, HoleSeconds);
            SignalBus.OnPlayAudio?.Invoke("Skill_Cowgirl_2");
            ExplodeItemUtil.ExplodeCell(centre, null, true, Object);
        }
        _openShots = _fireTime - 1;
        for (var i = 1; i < _fireTime; i++)
        {
            Routines.Start(Fire(() => _openShots--));
            yield return Wait.Seconds(_fireInterval);
        }
        yield return Wait.Until(() => _openShots <= 0);
        yield return Wait.Seconds(_strikeDelay);
        _gridPresenter.TotalCells.ForEach(c => c.LockCount = 0);
        yield return Wait.Seconds(_backAnimHideDelay);
        HideBackSAnim();
        FinishCard();
    }

    private IEnumerator IEFlyBullsEye(CellView centre)
    {
        if (_bullsEyeSAnim.Alive())
        {
            var place = _bullsEyeSAnim.Transform;
            place.Position = AboveBackPoint;
            place.LocalScale = new Vector3(_bullsEyeStartScale, _bullsEyeStartScale, 1f);
            _bullsEyeSAnim.Object.SetActive(true);
            _bullsEyeSAnim.Play("Default");
        }
        yield return Wait.Seconds(_bullsEyeDelay);
        _bullsEyeSAnim.OrNone()?.Transform.MoveTo(centre.Position, _bullsEyeFlyDuration).SetEase(_bullsEyeFlyEase);
        _bullsEyeSAnim.OrNone()?.Transform.ScaleTo(1f, _bullsEyeFlyDuration).SetEase(_bullsEyeScaleEase);
        yield return Wait.Seconds(_bullsEyeFlyDuration);
        // Its clip switches to "Idle" by itself.
        _bullsEyeSAnim.OrNone()?.Play("Default");
        _backSAnim.OrNone()?.Play("Idle");
        yield return Wait.Seconds(_bulletAndShakeDelay);
    }

    private bool IsTarget(CellView cell) =>
        cell.X > 0 && cell.X < _gridPresenter.Width - 1 && cell.Y > 0 && cell.Y < _gridPresenter.Height - 1
        && cell.MatchItem is { ItemType: not ItemType.Treasure } && !_fireCells.Contains(cell);

    private void HideBullsEye()
    {
        if (!_bullsEyeSAnim.Alive())
            return;
        Tween.Kill(_bullsEyeSAnim.Transform);
        _bullsEyeSAnim.Object.SetActive(false);
    }

    /// <summary>Created before the battle, so that no shot has to wait for its pictures.</summary>
    private void Copy<T>(T? original, List<T> copies) where T : Component
    {
        while (original.Alive() && copies.Count < _fireTime - 1)
            copies.Add(Templates.Instantiate(original, Transform));
    }

    private T? Spare<T>(T? original, List<T> copies) where T : Component
    {
        var spare = copies.Find(c => !c.Object.ActiveSelf);
        if (spare == null && original.Alive())
            copies.Add(spare = Templates.Instantiate(original, Transform));
        return spare;
    }

    private void ShowFor(Component? picture, CellView cell, float seconds)
    {
        if (!picture.Alive())
            return;
        picture.Transform.Position = cell.Position;
        picture.Object.SetActive(true);
        _tansyTools.DOLateExec(seconds, Object, () => picture.Object.SetActive(false));
    }
}
