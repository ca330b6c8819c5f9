using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Bones circle, burst apart and fly onto pieces, which turn into skulls; the skulls explode one after another.</summary>
public class JojoView() : ActingSkillView("Music_Skeleton.wav",
    "Skill_Skeleton_1.wav", "Skill_Skeleton_2.wav", "Skill_Skeleton_3.wav", "Skill_Skeleton_4.wav", "Skill_Skeleton_5.wav")
{
    [Field] private CircleManager _circleManager = null!;
    [Field] private Transform? _boneCenterFXTsfm;
    [Field] private float _scaleShowupDuration = 2f;
    [Field] private float _circleDuration = 3f;
    [Field] private float _pathCount = 3f;
    [Field] private float _waitToAttachDelay = 1f;
    [Field] private float _flyTime = 0.5f;
    [Field] private float _explodeDelay = 1f;
    [Field] private float _explodeSkullParticleDestroyDelay = 0.5f;
    [Field] private Ease _flyToItemEase = Ease.Linear;
    [Field] private int _boneCount = 4;
    [Field] private float _endDelay = 1f;

    public override void Init(int cardId, int skinId)
    {
        base.Init(cardId, skinId);
        ShowRing(false);
    }

    public override void CancelCard()
    {
        HidePortrait();
        ShowRing(false);
        base.CancelCard();
    }

    protected override IEnumerator IEExecuteCard()
    {
        ShowRing(false);
        yield return IEOpen(1.1f);
        yield return IEShowBones();
        yield return Wait.Seconds(Paced(_waitToAttachDelay, 0.15f));

        var targets = Match3Util.FindProperPreSkulls(_boneCount) ?? [];
        targets.Sort(new CellXYComparer());
        for (var i = 0; i < targets.Count; i++)
        {
            Send(i, targets[i]);
            yield return Wait.Seconds(Paced(_flyTime, 0.25f) * 0.5f);
        }
        yield return IELateCloseCircle();
        // If there are no pieces left to turn, use the skulls already on the board.
        var skulls = targets.Count > 0 ? targets
            : _tansyTools.GetSyncRandomItems(_gridPresenter.ExistingCells.FindAll(c => c.MatchItem?.ItemType == ItemType.Skull), _boneCount);
        if (skulls.Count == 0)
            GiveUp();
        else
            yield return IEExplodeSkulls(skulls);
    }

    private IEnumerator IEShowBones()
    {
        var (ring, round) = (_circleManager.Transform, Paced(_circleDuration, 1f));
        ring.LocalScale = new Vector3(0f, 0f, 1f);
        ShowRing(true);
        Sound("Skill_Skeleton_2");
        _circleManager.SetPos(_boneCenterFXTsfm.OrNone()?.Position ?? Vector3.Zero);
        _circleManager.StartRotating(round);
        Kept(ring.ScaleTo(Vector3.One, Paced(_scaleShowupDuration, 0.5f)));
        yield return Wait.Seconds(round / _circleManager.PointCount * (Paced(_pathCount, 1f) + 0.5f));
        yield return Wait.Seconds(_circleManager.StopRotating());
    }

    private void Send(int index, CellView cell)
    {
        var (bone, seconds) = (_circleManager.Circles[Math.Min(index, _circleManager.Circles.Count - 1)].Transform, Paced(_flyTime, 0.25f));
        Tween.Kill(bone);
        Kept(bone.MoveTo(cell.Position, seconds).SetEase(_flyToItemEase));
        Kept(bone.ScaleTo(Vector3.One, seconds).SetEase(Ease.Linear));
        After(seconds, () =>
        {
            bone.Object.SetActive(false);
            Sound("Skill_Skeleton_3");
            if (Replace(cell, ItemType.Skull, cell.MatchItem!.ColorType, true, "") is SkullItemView skull)
                skull.IsCreatedBySkill = true;
        });
    }

    private IEnumerator IELateCloseCircle()
    {
        yield return Wait.Seconds(1);
        ShowRing(false);
        HidePortrait();
    }

    private IEnumerator IEExplodeSkulls(List<CellView> skulls)
    {
        var reached = new List<CellView>();
        foreach (var cell in skulls)
        {
            if (cell.MatchItem is not { ItemState: ItemState.None or ItemState.Normal })
                continue;
            if (!reached.Contains(cell))
                _cellPresenter.PreExplodeCells(all => reached.AddRange((all ?? []).Where(c => !reached.Contains(c))), cell);
            yield return Wait.Seconds(Paced(_explodeDelay, 0.1f));
        }
        yield return Wait.Seconds(0.5);
        yield return Wait.Until(() => _cellPresenter.IsCheckingSpecial);
        yield return Wait.Seconds(Paced(_explodeSkullParticleDestroyDelay, 0.25f));
        ShowBlow();
        var run = Run;
        _cellPresenter.OnlyExplodeCells(reached, () =>
        {
            if (!run.IsCut)
                FinishCard();
        }, true, null);
    }

    /// <summary>Another way to end, for scripts.</summary>
    public IEnumerator IEFinishAnim()
    {
        yield return Wait.Seconds(_endDelay);
        HidePortrait();
        FinishCard();
    }

    private void ShowRing(bool isShown) => _circleManager.Object.SetActive(isShown);
}
