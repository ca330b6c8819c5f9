using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Special pieces fly out of a hat, each replacing a plain piece of the same colour. Any not set off this turn change
/// back.</summary>
public class HatView() : ActingSkillView("Music_Lion.wav", "Skill_Lion.mp3")
{
    private static readonly ItemType[] First = [ItemType.HRocket, ItemType.Bomb, ItemType.Lightning, ItemType.VRocket];

    [Field] private Transform? _shootPoint;
    [Field] private SceneObject? _ballFXPrefab;
    [Field] private SceneObject? _lightFXPrefab;
    [Field] private float _backAnimDelay = 1.4f;
    [Field] private float _shootStartDelay = 0.85f;
    [Field] private float _exchangeCount = 4f;
    [Field] private float _flyDuration = 1f;
    [Field] private float _flyInterval = 0.3f;
    [Field] private Ease _flyEase = Ease.InOutSine;
    [Field] private float _flyAngle = 720f;
    [Field] private float _flyItemStartScale = 0.2f;
    [Field] private float _oriItemDisappearDelay = 0.5f;
    [Field] private float _backSAnimHideDelay = 1f;

    protected override IEnumerator IEExecuteCard()
    {
        yield return IEShowBackSAnim();
        yield return Wait.Seconds(_backAnimDelay);
        _backSAnim.OrNone()?.Play("Idle");
        yield return Wait.Seconds(_shootStartDelay);
        yield return StartShootingBall();
        yield return Wait.Seconds(_backSAnimHideDelay);
        HideBackSAnim();
        yield return Wait.Seconds(0.4);
        FinishCard();
    }

    private IEnumerator StartShootingBall()
    {
        _shootPoint.OrNone()?.Object.SetActive(true);
        Run.AtEnd(() => _shootPoint.OrNone()?.Object.SetActive(false));
        var targets = _tansyTools.GetSyncRandomItems(PlainCells(), (int)MathF.Ceiling(_exchangeCount));
        for (var i = 0; i < targets.Count; i++)
        {
            Shoot(targets[i], i < First.Length ? First[i] : (ItemType)RandomTool.Range((int)ItemType.Bomb, (int)ItemType.Lightning + 1));
            yield return Wait.Seconds(_flyInterval);
        }
    }

    private void Shoot(CellView cell, ItemType type)
    {
        if (Replace(cell, type, cell.MatchItem!.ColorType, true, "LionHide", 1f, "Idle", _oriItemDisappearDelay) is not { transform: { } piece } made)
            return;
        made.SetOrderFront();
        piece.Position = _shootPoint.OrNone()?.Position ?? AboveBackPoint;
        piece.LocalScale = new Vector3(_flyItemStartScale, _flyItemStartScale, 1f);
        var trail = Attach(_ballFXPrefab, made);
        piece.MoveTo(cell.Position, _flyDuration).SetEase(_flyEase).BindTo(piece.Object);
        piece.RotateTo(new Vector3(0f, 0f, _flyAngle), _flyDuration).BindTo(piece.Object);
        piece.ScaleTo(Vector3.One, _flyDuration).BindTo(piece.Object).OnComplete(() =>
        {
            piece.Euler = Vector3.Zero;
            Attach(_lightFXPrefab, made);
            _tansyTools.DOLateExec(1f, piece.Object, () =>
            {
                made.SetOrderDefault();
                EngineObject.Destroy(trail);
            });
        });
    }
}
