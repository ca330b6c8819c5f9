using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Two beams across a chosen cell; its whole row and column explode together.</summary>
public class LazerBeamView() : PickingSkillView("Music_Ninja.wav", "Skill_Ninja.mp3")
{
    private const float BeamSeconds = 1f;

    [Field] private SceneObject? _horizontalGo;
    [Field] private SceneObject? _verticalGo;
    [Field] private float _backAnimDelay = 0.75f;
    [Field] private float _chopInterval = 0.4f;
    [Field] private float _strikeDelay = 0.35f;
    [Field] private float _shakeMultiplier = 0.5f;
    [Field] private float _shakeMoveRate = -1f;

    public override void Init(int cardId, int skinId)
    {
        base.Init(cardId, skinId);
        _horizontalGo.OrNone()?.SetActive(false);
        _verticalGo.OrNone()?.SetActive(false);
    }

    protected override IEnumerator IEActOn(CellView cell)
    {
        var row = Match3Util.GetRow(cell, _cellPresenter.CellRows)!.Cells;
        var column = Match3Util.GetColumn(cell, _cellPresenter.CellColumns)!.Cells;
        Place(_horizontalGo, row);
        Place(_verticalGo, column);
        yield return IEShowClickBackSAnim();
        yield return Wait.Seconds(_backAnimDelay);
        Chop(_horizontalGo);
        yield return Wait.Seconds(_chopInterval);
        Chop(_verticalGo);
        yield return Wait.Seconds(_strikeDelay);
        ShowBlow();
        StrikeBigCrossCell(cell);
        HideBackSAnim();
        FinishCard();
    }

    public void StrikeBigCrossCell(CellView cell)
    {
        if (cell.MatchItem == null)
        {
            SignalBus.OnFinish?.Invoke();
            return;
        }
        var column = Match3Util.GetColumn(cell, _cellPresenter.CellColumns)!.Cells;
        var row = Match3Util.GetRow(cell, _cellPresenter.CellRows)!.Cells;
        List<CellView> cells = [.. column, .. row.Where(c => !column.Contains(c))];
        _cellPresenter.ExplodeCells(cells, () => SignalBus.OnFinish?.Invoke(), true, null);
    }

    private void Place(SceneObject? beam, IReadOnlyList<CellView> line)
    {
        if (beam.Alive())
            beam.Transform.Position = _tansyTools.GetMidPoint(line[0].Position, line[^1].Position);
    }

    private void Chop(SceneObject? beam)
    {
        beam.OrNone()?.SetActive(true);
        After(BeamSeconds, () => beam.OrNone()?.SetActive(false));
        ShakeCamera(_shakeMultiplier, _shakeMoveRate);
    }
}
