using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Marks land on the pieces of every other cell, which then go off one by one.</summary>
public abstract class SporesView(string music, params string[] sounds) : ActingSkillView(music, sounds)
{
    protected const int TargetOrder = 120;

    [Field] protected SceneObject? _sporesPrefab;
    [Field] protected SceneObject? _bullePrefab;
    [Field] protected int _sporesCount = 6;
    [Field] protected float _flyBackToCellDuration = 0.6f;
    [Field] protected Ease _flyBackToCellEase = Ease.OutQuad;
    [Field] protected Ease _flyBoomBackEase = Ease.OutQuad;
    [Field] protected float _flyOnItemWaitToScaleDuration = 0.3f;
    [Field] protected float _waitCircleCreateDuration = 0.1f;
    [Field] protected float _itemDelayToScaleDuration = 0.35f;
    [Field] protected float _itemInCircleDelayToScaleIn = 0.15f;
    [Field] protected float _mushroomClearAroundsItemsInterval = 0.5f;

    /// <summary>Time from the start of a piece's blast until its mark is gone.</summary>
    protected float MarkSeconds => _itemDelayToScaleDuration + 0.2f + _itemInCircleDelayToScaleIn;

    protected abstract void ShowBurst(SceneObject spore);

    /// <summary>Cells that go off together with a piece.</summary>
    public virtual List<CellView> GetAroundsCells(CellView target) => [];

    protected static List<CellView> InOrder(IEnumerable<CellView> cells) => [.. cells.OrderBy(c => c.X).ThenBy(c => c.Y)];

    /// <summary>Runs once all marks have landed.</summary>
    protected IEnumerator IEBurstAll(List<CellView> targets, List<SceneObject> spores)
    {
        yield return Wait.Seconds(_flyOnItemWaitToScaleDuration);
        var left = targets.Count;
        for (var i = 0; i < targets.Count; i++)
        {
            var (target, spore) = (targets[i], spores[i]);
            After(_mushroomClearAroundsItemsInterval * i, () => Routines.Start(SporeGrowUp(target, spore, () => left--), Object));
        }
        yield return Wait.Until(() => left == 0);
        foreach (var cell in _gridPresenter.TotalCells)
            cell.LockCount = 0;
        yield return Wait.Seconds(0.25);
    }

    private IEnumerator SporeGrowUp(CellView target, SceneObject spore, Action onComplete)
    {
        ShowBurst(spore);
        yield return Wait.Seconds(_waitCircleCreateDuration);
        var cells = GetAroundsCells(target);
        if (!cells.Contains(target))
            cells.Add(target);
        var isDone = false;
        ExplodeItemUtil.ExplodeCells(cells, () => isDone = true, true, Object);
        yield return Wait.Until(() => isDone);
        yield return Wait.Seconds(0.1);
        yield return null;
        onComplete();
    }
}
