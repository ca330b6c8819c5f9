/*
 * Grows mushrooms on randomly chosen pieces. IEExecuteCard scatters one spore to each target and
 * waits until all have landed, then starts SporeGrowUp for each at staggered times. That routine
 * claims the neighbours, draws in the plain ones, collects the special ones in _specials and lets
 * IEPutMushroom swap the target's piece. Two counters, landed and left, hold the main routine back
 * until the callbacks have come in; only then are the specials struck and the card finished.
 */
using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Spores land on pieces in every second cell; each draws in its neighbours and grows into a mushroom that can be
/// matched.</summary>
public class CupidView() : ActingSkillView("Music_Mushroom.wav",
    "Skill_Mushroom_1.wav", "Skill_Mushroom_2.wav", "Skill_Mushroom_3.wav", "Skill_Mushroom_4.wav")
{
    private const int TargetOrder = 120;
    private const int MushroomOrder = 125;
    private const float HandScale = 2.9f;

    [Field] private Transform? _handLight;
    [Field] private SceneObject? _sporesPrefab;
    [Field] private SceneObject? _circleLight1;
    [Field] private SceneObject? _circleLight2;
    [Field] private SceneObject? _circleLight3;
    [Field] private SceneObject? _circleLight4;
    [Field] private SceneObject? _circleLight5;
    [Field] private SceneObject? _circleLight6;
    [Field] private int _sporesCount = 6;
    [Field] private float _waitFlySporeDuration = 1.4f;
    [Field] private float _flyBoomDuration = 0.5f;
    [Field] private Ease _flyBoomEase = Ease.OutQuad;
    [Field] private float _flyBoomBackDuration = 0.3f;
    [Field] private Ease _flyBoomBackEase = Ease.OutQuad;
    [Field] private float _flyBackWaitToCellDuration = 0.1f;
    [Field] private float _flyBackToCellDuration = 0.6f;
    [Field] private Ease _flyBackToCellEase = Ease.OutQuad;
    [Field] private float _flyOnItemWaitToScaleDuration = 0.3f;
    [Field] private float _targetCellScaleDuration = 0.15f;
    [Field] private float _waitCircleCreateDuration = 0.1f;
    [Field] private float _circleToDelayComposite = 0.25f;
    [Field] private float _itemMoveToMushroomDuraiton = 0.7f;
    [Field] private Ease _itemMoveToMushroomEase = Ease.OutQuad;
    [Field] private float _itemDelayToScaleDuration = 0.35f;
    [Field] private float _itemScaleMushroomDuraiton = 0.35f;
    [Field] private Ease _itemScaleMushroomEase = Ease.OutQuad;
    [Field] private float _itemInMushroomScaleDuration = 0.7f;
    [Field] private float _itemInCircleDelayToScaleIn = 0.15f;
    [Field] private float _mushroomClearAroundsItemsInterval = 0.5f;
    [Field] private float _circleAnimSpeed = 1f;

    /// <summary>Special pieces next to a mushroom, which explode by themselves when all mushrooms have grown.</summary>
    private readonly List<CellView> _specials = [];

    /// <summary>The lights where the spores come from.</summary>
    private IEnumerable<Transform> Hands => _handLight.OrNone()?.Parent is { } hands ? Enumerable.Range(0, hands.ChildCount).Select(hands.GetChild) : [];

    protected override IEnumerator IEExecuteCard()
    {
        _specials.Clear();
        ScaleHands(HandScale);
        // A cut can come before the lights have shrunk, so they are put out here as well.
        Run.WhenCut(() => ScaleHands(0f));
        yield return IEOpen(Paced(_waitFlySporeDuration, 1f));
        foreach (var light in Hands)
            Kept(light.ScaleTo(0f, 0.25).SetDelay(0.75));
        var cells = GetAllValidCells();
        // The sort by column, then by Y, sets the order in which the mushrooms grow, since the
        // index below becomes the delay.
        List<CellView> targets = [.. _tansyTools.GetSyncRandomItems(_tansyTools.GetSyncRandomItems(cells, cells.Count), _sporesCount).OrderBy(c => c.X).ThenBy(c => c.Y)];
        // Without targets there is nothing to wait for or strike, so the card ends here.
        if (targets.Count == 0)
        {
            yield return Wait.Seconds(0.25);
            FinishAnim();
            yield break;
        }
        Sound("Skill_Mushroom_2");
        var landed = 0;
        // Spores and targets share their index, which both loops below rely on. Without a hand
        // light the spores start above the portrait's back point.
        var spores = targets.ConvertAll(_ => Show(_sporesPrefab, _handLight.OrNone()?.Position ?? AboveBackPoint));
        var times = new ScatterTimes(_flyBoomDuration, _flyBoomBackDuration, Paced(_flyBackToCellDuration, 0.2f), _flyBackWaitToCellDuration,
            _flyBoomEase, _flyBoomBackEase, _flyBackToCellEase);
        for (var i = 0; i < targets.Count; i++)
        {
            targets[i].MatchItem!.SetOrder(TargetOrder);
            Scatter(spores[i], targets[i], i, targets.Count, times, () => landed++);
        }
        // Each spore has to report its landing exactly once, or this wait doesn't end.
        yield return Wait.Until(() => landed == targets.Count);
        yield return Wait.Seconds(_flyOnItemWaitToScaleDuration);

        var left = targets.Count;
        for (var i = 0; i < targets.Count; i++)
        {
            // The delayed action captures these per-round locals, not the loop variable, which
            // will have moved on by the time it runs.
            var (target, spore) = (targets[i], spores[i]);
            After(Paced(_mushroomClearAroundsItemsInterval, 0.1f) * i, () => Routines.Start(SporeGrowUp(target, spore, () => left--), Object));
        }
        yield return Wait.Until(() => left == 0);
        yield return Wait.Seconds(0.25);
        ShowBlow();
        // FinishAnim goes along as the callback, because the card may finish only after the
        // special pieces have been dealt with.
        Strike(_specials, FinishAnim);
    }

    /// <summary>
    /// Grows one mushroom. onComplete is called even when the target has lost its piece, as the
    /// main routine counts on every target to report.
    /// </summary>
    private IEnumerator SporeGrowUp(CellView target, SceneObject spore, Action onComplete)
    {
        SignalBus.OnPlayAudioVolumeTime?.Invoke("Skill_Mushroom_3", 1f, Paced(1f, 0.5f));
        if (target.MatchItem is { transform: { Exists: true } place } piece)
        {
            Kept(place.ScaleTo(1.25f, _targetCellScaleDuration).SetEase(Ease.OutQuad));
            yield return Wait.Seconds(_waitCircleCreateDuration);
            // The neighbours are claimed before the next wait, so a mushroom that starts in the
            // meantime can't take them too.
            var near = GetAroundsCells(target);
            var circle = near.Count > 0 ? ShowCircle(target, near) : null;
            if (circle != null)
                yield return Wait.Seconds(Paced(_circleToDelayComposite, 0.05f));
            foreach (var cell in near)
                if (!IsSpecialItem(cell))
                    DrawIn(cell, place.Position);
                else if (!_specials.Contains(cell))
                    _specials.Add(cell);
            // Where Paced gives its first value, the piece begins to shrink after 0.35 + 0.2 +
            // 0.15 = 0.7 s and is gone at 1.05 s.
            After(Paced(_itemDelayToScaleDuration, 0.15f) + 0.2f + _itemInCircleDelayToScaleIn, () =>
            {
                Hide(spore, 0f);
                Kept(place.ScaleTo(new Vector3(0f, 0f, 1f), _itemScaleMushroomDuraiton).SetEase(Ease.OutQuad));
            });
            // Counted from the same moment as the timer above. With the same values it is 0.7 *
            // max(0.7, 0.7 + 0.35 + 0.15) = 0.84 s, so the mushroom appears while the piece is
            // still shrinking.
            yield return Wait.Seconds(0.7f * MathF.Max(Paced(_itemMoveToMushroomDuraiton, 0.2f),
                _itemInMushroomScaleDuration + Paced(_itemDelayToScaleDuration, 0.15f) + _itemInCircleDelayToScaleIn));
            Hide(circle, 0f);
            yield return IEPutMushroom(target, piece);
        }
        yield return null;
        onComplete();
    }

    /// <summary>
    /// Puts the mushroom in first and removes the old piece after it, so the piece can still pass
    /// on its colour and be given to SetOneTurn.
    /// </summary>
    private IEnumerator IEPutMushroom(CellView target, ItemView piece)
    {
        if (_itemPresenter.CreateItem(target, ItemType.Mushroom, piece.ColorType, CoverType.None, Direction.None, false) is MushroomItemView mushroom)
        {
            mushroom.IsCreatedBySkill = true;
            mushroom.SetOrder(MushroomOrder);
            mushroom.SetOneTurn(piece);
            mushroom.PlayAnim("Showup");
            yield return Wait.Seconds(0.25);
            mushroom.SetOrderDefault();
        }
        (piece.IsExplodeFX, piece.Cell) = (true, null);
        // The piece has let go of its cell by now, since that cell is the mushroom's.
        piece.PreExplode(false);
        _levelPresenter.FXPresenter.OrNone()?.LuaPresenter?.CallAction("ShowScoreWithItem", piece);
        piece.RemoveItem();
        // Frees the target however many locks it had gathered.
        target.LockCount = 0;
        yield return Wait.Seconds(0.1);
    }

    /// <summary>Each piece belongs to the first mushroom that takes it.</summary>
    private List<CellView> GetAroundsCells(CellView target)
    {
        // Missing neighbours are null and drop out. The list is complete before the first claim,
        // so claiming can't affect this same selection.
        List<CellView> near = [.. new[] { target.Up, target.Down, target.Left, target.Right }.OfType<CellView>()
            .Where(c => c.MatchItem is { IsSkillSelected: false, ItemType: not ItemType.Butterfly })];
        near.ForEach(Claim);
        return near;
    }

    /// <summary>
    /// Anything that isn't a plain colour piece counts as special, and so does a plain one whose
    /// own cover or whose cell's cover is on the list. The cell must hold a piece.
    /// </summary>
    private static bool IsSpecialItem(CellView cell) => cell.MatchItem!.ItemType != ItemType.NormalColor
        || cell.MatchItem.Cover?.CoverType is CoverType.VineRocketH or CoverType.VineRocketV or CoverType.VineBomb or CoverType.VineLightning
            or CoverType.BubbleB or CoverType.BubbleR
        || cell.Cover?.CoverType is CoverType.Rainbow or CoverType.Bullseye;

    private SceneObject ShowCircle(CellView target, List<CellView> near)
    {
        var circle = Show(GetCircleSimpleAnimation(target.MatchItem!.ColorType), target.Position);
        // An arm shows only towards a claimed neighbour: if just Up and Left were claimed, D and R
        // are switched off.
        foreach (var (arm, cell) in new[] { ("U", target.Up), ("D", target.Down), ("L", target.Left), ("R", target.Right) })
            circle.Find(arm).OrNone()?.SetActive(cell != null && near.Contains(cell));
        if (circle.GetComponent<ClipPlayer>() is { } player)
            player.Speed = _isSpeedUp ? 1.8f : _circleAnimSpeed;
        return circle;
    }

    /// <summary>The two sides' colours are swapped on the other device.</summary>
    private SceneObject? GetCircleSimpleAnimation(ColorType colour) => colour switch
    {
        ColorType.Color3 => _circleLight3,
        ColorType.Color4 => _circleLight4,
        ColorType.Color5 => _circleLight5,
        ColorType.Color6 => _circleLight6,
        _ => colour == ColorType.Color2 == _netService.IsLeader ? _circleLight2 : _circleLight1,
    };

    /// <summary>
    /// Two animations run side by side on the piece, one moving it to the mushroom and one scaling
    /// it; a timer of matching length then explodes it.
    /// </summary>
    private void DrawIn(CellView cell, Vector3 to)
    {
        var piece = cell.MatchItem!;
        if (piece.transform is not { Exists: true } place)
            return;
        After(_itemInCircleDelayToScaleIn, () =>
            Kept(place.MoveTo(to, Paced(_itemMoveToMushroomDuraiton, 0.2f)).SetEase(_itemMoveToMushroomEase)));
        Kept(Sequence.Create().Append(place.ScaleTo(1.25f, 0.15).SetEase(Ease.OutQuad)).AppendInterval(_itemInCircleDelayToScaleIn)
            .Append(place.ScaleTo(new Vector3(0.5f, 0.5f, 1f), _itemScaleMushroomDuraiton).SetEase(_itemScaleMushroomEase)).BindTo(place.Object));
        // The sum of the scale steps above, 0.15 + 0.15 + 0.35 = 0.65 s, so the piece explodes
        // when it has reached half size. Keep both in step.
        After(0.15f + _itemInCircleDelayToScaleIn + _itemScaleMushroomDuraiton, () =>
        {
            piece.IsExplodeFX = true;
            piece.PreExplode(false);
            // The cell stays locked until the explosion reports back.
            piece.Explode(() => cell.LockCount = 0, true);
        });
    }

    private void ScaleHands(float scale)
    {
        // Hands is empty when there is no hand light, and then nothing happens.
        foreach (var light in Hands)
            light.LocalScale = new Vector3(scale, scale, 1f);
    }

    private void FinishAnim()
    {
        HidePortrait();
        FinishCard();
    }
}
