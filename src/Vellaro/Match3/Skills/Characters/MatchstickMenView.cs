using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Marks come down from the upper half of the screen, each bursting the piece it lands on.</summary>
public class MatchstickMenView : SporesView
{
    private const float ArrivalSeconds = 0.7f;

    public MatchstickMenView() : base("Music_Puppet.wav", "Skill_Puppet_1.wav") => _mushroomClearAroundsItemsInterval = 0.1f;

    protected override IEnumerator IEExecuteCard()
    {
        _levelPresenter.ShowSkillMask();
        yield return IEShowBackSAnim();
        var cells = GetAllValidCells();
        var targets = InOrder(_tansyTools.GetSyncRandomItems(_tansyTools.GetSyncRandomItems(cells, cells.Count), _sporesCount));
        if (targets.Count == 0)
        {
            yield return Wait.Seconds(0.25);
            End();
            yield break;
        }
        var spores = targets.ConvertAll(Send);
        yield return Wait.Seconds(ArrivalSeconds + _flyBackToCellDuration);
        ShowBlow();
        yield return IEBurstAll(targets, spores);
        // Without gravity, new pieces appear in the gaps once the skill is over.
        if (_netService.ModeDatas?.Exists(m => m.ModeType == ModeType.ZeroG) != true)
            _cellPresenter.OpenDropAndCreate(false);
        End();
    }

    protected override void ShowBurst(SceneObject spore)
    {
        Show(_bullePrefab, spore.Transform.Position, MarkSeconds + 0.3f);
        ShakeCamera(0.5f, -1f);
        Hide(spore, 0.2f);
    }

    private SceneObject Send(CellView target)
    {
        target.MatchItem!.SetOrder(TargetOrder);
        var spore = Show(_sporesPrefab, AboveBackPoint);
        spore.Transform.LocalScale = new Vector3(2f, 2f, 1f);
        After(ArrivalSeconds, () =>
        {
            Kept(spore.Transform.MoveTo(target.Position, _flyBackToCellDuration).SetEase(_flyBackToCellEase));
            Kept(spore.Transform.ScaleTo(Vector3.One, _flyBackToCellDuration).SetEase(_flyBoomBackEase));
        });
        After(ArrivalSeconds + _flyBackToCellDuration, () => spore.GetComponent<ClipPlayer>()?.Play("Idle"));
        return spore;
    }

    private void End()
    {
        HideBackSAnim();
        HidePortrait();
        FinishCard();
    }
}
