/*
 * Copies the pieces of three columns one column to the left or right, replacing what lies there.
 * GetRow picks the columns and the side, Copy makes the copies on top of their sources, and Slide
 * moves each one and puts it into its target cell. Until then a copy is held only in _copies,
 * which lets a cut run clear away those still in flight.
 */
using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Copies three columns onto the ones beside them.</summary>
public class CobraView() : ActingSkillView("Music_Unicorn.wav", "Skill_Unicorn_1.wav", "Skill_Unicorn_2.wav")
{
    /// <summary>
    /// The smallest width for which each choice in GetRow keeps sources and targets on the board.
    /// </summary>
    private const int LeastColumns = 7;
    private const int TargetOrder = 40;
    private const int LightOrder = 50;
    private const int CopyOrder = 150;
    private const float BackOffset = 0.7f;

    [Field] private float _endDelay = 1f;
    [Field] private float _itemsBackDuration = 0.5f;
    [Field] private float _itemsMoveToTargetDuration = 0.3f;
    [Field] private float _itemsGroupLightShowInterval = 0.2f;

    /// <summary>Copies in flight, which don't belong to a cell yet.</summary>
    private readonly HashSet<ItemView> _copies = [];

    protected override IEnumerator IEExecuteCard()
    {
        _copies.Clear();
        Run.WhenCut(() =>
        {
            foreach (var copy in _copies)
                Leave(copy, "");
        });
        if (_gridPresenter.Width < LeastColumns)
        {
            GiveUp();
            yield break;
        }
        var (step, columns) = GetRow(_gridPresenter.Width);
        yield return IEOpen(1.4f);
        // ToArray makes the copies now and once; a lazy query would create them anew in each of
        // the two loops below.
        var moves = columns.Select(x => Copy(_cellPresenter.CellColumns[x], step)).ToArray();
        foreach (var move in moves)
        {
            yield return Wait.Seconds(_itemsGroupLightShowInterval);
            foreach (var (_, from, to) in move)
            {
                to.MatchItem!.SetOrder(TargetOrder);
                Shine(from, from.MatchItem!, "Create");
            }
        }
        foreach (var move in moves)
        {
            // At the defaults this is (0.5 + 0.3) * 0.9 = 0.72 s against a slide of 0.8 s, so a
            // column sets off just before the previous one lands.
            yield return Wait.Seconds((_itemsBackDuration + _itemsMoveToTargetDuration) * 0.9f);
            SignalBus.OnPlayAudio?.Invoke("Skill_Unicorn_2");
            foreach (var (copy, from, to) in move)
                Slide(copy, from, to, step);
        }
        // Longer than the last slide at the default durations, so its copies are in their cells
        // when the run ends.
        yield return Wait.Seconds(1);
        Run.End();
        yield return Wait.Seconds(0.5);
        yield return Wait.Seconds(_endDelay);
        HidePortrait();
        FinishCard();
    }

    /// <summary>Which columns are copied, and to which side. No copy lands on a column that still has to be copied.</summary>
    private static (int Step, int[] Columns) GetRow(int width)
    {
        // One half of the draws copies to the right from the left edge, the other to the left from
        // the right edge.
        if (RandomTool.Range(0, 2) == 1)
        {
            if (RandomTool.Range(0, 2) == 1)
                return (1, [1, 3, 5]);
            var second = RandomTool.Range(2, 4);
            // After column 2 the third may be 4 or 5; after column 3 only 5 is left, because 4 is
            // a target.
            return (1, [0, second, second == 2 ? RandomTool.Range(4, 6) : 5]);
        }
        var first = RandomTool.Range(width - 2, width);
        if (first == width - 2)
            return (-1, [first, width - 4, width - 6]);
        var next = RandomTool.Range(width - 4, width - 2);
        // With width 7 the first is 6 and next is 3 or 4. Next 4 lands on 3, leaving 1 or 2 for
        // the third; next 3 lands on 2, leaving only 1.
        return (-1, [first, next, next == width - 3 ? RandomTool.Range(1, width - 4) : width - 6]);
    }

    private List<(ItemView Copy, CellView From, CellView To)> Copy(CellColumn column, int step)
    {
        var copies = new List<(ItemView, CellView, CellView)>();
        foreach (var from in column.Cells)
        {
            // Both ends need an uncovered ordinary or special piece, so holes and covered pieces
            // leave gaps in the copied column.
            if (_gridPresenter[from.X + step, from.Y] is not { } to || !CanCopy(from) || !CanCopy(to))
                continue;
            var own = from.MatchItem!;
            if (_itemPresenter.CreateItem(from, own.ItemType, own.ColorType, CoverType.None, Direction.None, false) is not { transform: { } place } copy)
                continue;
            // The copy was created on the source cell, which must go on holding its own piece.
            from.MatchItem = own;
            copy.PlayAnim("Create");
            place.Position = from.Position;
            copy.SetOrder(CopyOrder);
            copies.Add((copy, from, to));
            _copies.Add(copy);
        }
        return copies;
    }

    private static bool CanCopy(CellView cell) => cell.MatchItem is { Cover: null } piece && Match3Util.IsItemNormalSpecial(piece);

    private void Slide(ItemView copy, CellView from, CellView to, int step)
    {
        var piece = copy.transform!;
        Shine(from, copy, "Default");
        // The copy first pulls back, away from its target: with step 1 it goes 0.7 to the left,
        // then right to the target. Only X moves, as both cells share a row.
        Kept(Sequence.Create()
            .Append(piece.MoveXTo(from.Position.X - step * BackOffset, _itemsBackDuration).SetEase(Ease.OutQuad))
            .Append(piece.MoveXTo(to.Position.X, _itemsMoveToTargetDuration).SetEase(Ease.OutSine))
            .BindTo(piece.Object));
        After(_itemsBackDuration + _itemsMoveToTargetDuration, () =>
        {
            if (to.MatchItem is { } old)
                Leave(old, "");
            // From here the cell owns the copy, so a later cut must not remove it.
            _copies.Remove(copy);
            copy.Cell = to;
            to.MatchItem = copy;
            copy.SetOrderDefault();
        });
    }

    /// <summary>A light in the colour of the cell's piece that moves with the given piece.</summary>
    private void Shine(CellView cell, ItemView piece, string clip)
    {
        if (_levelPresenter.FXPresenter.OrNone() is not { } effects)
            return;
        var type = effects.GetFXCommonLightType(cell);
        var light = clip == "Create" ? effects.ShowCobraLight(type, cell.Position, 0f, LightOrder, null) : effects.ShowLight(type, cell.Position, 0f, LightOrder);
        if (light == null)
            return;
        // As a child of the piece, the light follows it without a tween of its own.
        light.Transform.SetParent(piece.transform!);
        Run.AtEnd(() => Unlight(light));
    }
}
