using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>A runner crosses the board from edge to edge through all pieces of one colour; everything in its path goes off.</summary>
public class WormView() : ActingSkillView("")
{
    private const double StepSeconds = 0.1;
    private const double RunSeconds = 0.2;
    private const int LightOrder = 50;

    [Field] private Transform? _horse;
    [Field] private CreateRoad _pathGenerator = null!;
    [Field] private float _moveDelay = 1f;
    [Field] private float _endDelay = 1f;

    private Tween? _horseTweener;

    protected override IEnumerator IEExecuteCard()
    {
        ShowHorse(false);
        _levelPresenter.ShowSkillMask();
        yield return IEShowBackAnim();
        yield return Wait.Seconds(_moveDelay);
        if (FindRoad() is not { } road)
        {
            GiveUp();
            yield break;
        }
        foreach (var cell in road.Goals)
            Light(cell, FXType.FX_CommonLight_Blue);
        yield return Wait.Seconds(1);

        ShowHorse(true);
        Run.AtEnd(() => ShowHorse(false));
        var struck = new List<CellView>();
        for (var i = 0; i < road.Way.Count; i++)
        {
            if (road.Way[i] is not { MatchItem: { } piece } cell)
                continue;
            if (_horse.Alive())
                _horse.Position = cell.Position;
            MoveHorse(cell, i + 1 < road.Way.Count ? road.Way[i + 1] : null);
            if (piece.ItemType is not (ItemType.None or ItemType.Treasure) && !struck.Contains(cell))
                struck.Add(cell);
            Light(cell, FXType.FX_CommonLight_Yellow);
            yield return Wait.Seconds(StepSeconds);
        }
        yield return Wait.Seconds(1);
        Run.End();
        ShowBlow();
        Strike(struck, () => Routines.Start(IEFinishAnim(), Object));
    }

    public override IEnumerator IEShowBackAnim()
    {
        yield return IEShowPortraitAnim();
        _backSAnim.OrNone()?.Play("Showup");
    }

    /// <summary>A colour that belongs to neither side and whose pieces can all be visited on a single path, and that path.</summary>
    private (List<CellView> Goals, List<CellView?> Way)? FindRoad()
    {
        var colours = Enumerable.Range((int)ColorType.Color3, Math.Max(0, BattleInfo.InitInfo.colorNum - 2)).Select(c => (ColorType)c).ToList();
        var isInverse = RandomTool.Range(0, 2) == 0;
        int Row(int y) => isInverse ? y : _gridPresenter.Height - 1 - y;
        while (colours.Count > 0)
        {
            var colour = colours[RandomTool.Range(0, colours.Count)];
            colours.Remove(colour);
            var goals = _gridPresenter.ExistingCells.FindAll(c => c.MatchItem?.ColorType == colour);
            _pathGenerator.SelectWayPoints(goals.ConvertAll(c => new IntV2(c.X, Row(c.Y))));
            _pathGenerator.CreatePath();
            if (_pathGenerator.CurState != PathState.Success)
                continue;
            var way = _pathGenerator.GetResultPoints().ConvertAll(p => _gridPresenter[p.X, Row(p.Y)]);
            _pathGenerator.CurState = PathState.End;
            return (goals, way);
        }
        return null;
    }

    private void Light(CellView cell, FXType type)
    {
        if (_levelPresenter.FXPresenter.OrNone()?.ShowLight(type, cell.Position, 0f, LightOrder) is { } light)
            Run.AtEnd(() => Unlight(light));
    }

    /// <summary>Faces the way it runs; from the last cell it runs on to the right.</summary>
    private void MoveHorse(CellView cell, CellView? next)
    {
        if (!_horse.Alive())
            return;
        _horseTweener?.Kill();
        if (next == null)
        {
            _horse.Euler = Vector3.Zero;
            _horseTweener = Kept(_horse.MoveXTo(_horse.Position.X + 2f, RunSeconds).SetEase(Ease.Linear));
            return;
        }
        var way = next.Position - cell.Position;
        if (way != Vector3.Zero)
            _horse.Euler = new Vector3(0f, 0f, MathF.Atan2(way.Y, way.X) * 180f / MathF.PI);
        _horseTweener = Kept(_horse.MoveTo(next.Position, RunSeconds).SetEase(Ease.Linear));
    }

    private void ShowHorse(bool isShown) => _horse.OrNone()?.Object.SetActive(isShown);

    private IEnumerator IEFinishAnim()
    {
        yield return Wait.Seconds(_endDelay);
        HidePortrait();
        yield return Wait.Seconds(1);
        FinishCard();
    }
}
