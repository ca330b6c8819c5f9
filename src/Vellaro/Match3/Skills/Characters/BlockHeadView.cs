using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Marks burst out of their target pieces and fly back onto them; then each piece explodes with its neighbours.</summary>
public class BlockHeadView() : SporesView("Music_Puppet.wav", "Skill_Puppet_1.wav", "Skill_Puppet_2.wav", "Skill_Puppet_3.wav")
{
    [Field] private int _compositeCircleCount = 1;
    [Field] private float _waitFlySporeDuration = 1.4f;
    [Field] private float _flyBoomDuration = 0.5f;
    [Field] private Ease _flyBoomEase = Ease.OutQuad;
    [Field] private float _flyBoomBackDuration = 0.3f;
    [Field] private float _flyBackWaitToCellDuration = 0.1f;

    protected override IEnumerator IEExecuteCard()
    {
        yield return IEOpen(_waitFlySporeDuration);
        var targets = InOrder(_tansyTools.GetSyncRandomItems(GetAllValidCells(), _sporesCount));
        if (targets.Count == 0)
        {
            yield return Wait.Seconds(0.25);
            FinishAnim();
            yield break;
        }
        var landed = 0;
        var times = new ScatterTimes(_flyBoomDuration, _flyBoomBackDuration, _flyBackToCellDuration, _flyBackWaitToCellDuration,
            _flyBoomEase, _flyBoomBackEase, _flyBackToCellEase);
        var spores = new List<SceneObject>();
        foreach (var target in targets)
        {
            target.MatchItem!.SetOrder(TargetOrder);
            SignalBus.OnPlayAudio?.Invoke("Skill_Puppet_2");
            spores.Add(Show(_sporesPrefab, target.Position));
            Scatter(spores[^1], target, spores.Count - 1, targets.Count, times, () => landed++);
        }
        yield return Wait.Until(() => landed == targets.Count);
        ShowBlow();
        yield return IEBurstAll(targets, spores);
        HideBackSAnim();
        FinishAnim();
    }

    protected override void ShowBurst(SceneObject spore)
    {
        SignalBus.OnPlayAudio?.Invoke("Skill_Puppet_3");
        After(MarkSeconds, () =>
        {
            Show(_bullePrefab, spore.Transform.Position, 0.5f);
            Hide(spore, 0f);
        });
    }

    public override List<CellView> GetAroundsCells(CellView target)
    {
        var cells = new List<CellView>();
        foreach (var near in new[] { target.Up, target.Down, target.Left, target.Right })
        {
            Take(near, cells);
            var cell = near?.Up;
            for (var i = 1; i < _compositeCircleCount && Take(cell, cells); i++)
                cell = cell!.Up;
        }
        return cells;
    }

    /// <summary>A piece explodes with the first target that claims it.</summary>
    private bool Take(CellView? cell, List<CellView> cells)
    {
        if (cell?.MatchItem is not { IsExploding: false, IsSkillSelected: false } piece || !piece.CanPreExplode())
            return false;
        Claim(cell);
        cells.Add(cell);
        return true;
    }

    private void FinishAnim()
    {
        HidePortrait();
        FinishCard();
    }
}
