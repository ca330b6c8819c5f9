/*
 * Runs a card in which pieces of the target colour pass that colour on to neighbours.
 * IEExecuteCard opens the card and hands over to IEChangeColor, which goes through the sources one
 * by one, filters and picks neighbours, and calls Send for each. Send works by timers, so the
 * waits before FinishCard must outlast the last flight.
 */
using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>One colour spreads: clovers fly from each of its pieces to one or two neighbours, which take that colour.</summary>
public class CloversView() : ActingSkillView("Music_Rapper.mp3", "Skill_Rapper_1.wav", "Skill_Rapper_2.wav")
{
    private const float Wait4Flight = 0.417f;
    private const float FlightSeconds = 0.6f;

    [Field] private SceneObject? _cloverPrefab;
    [Field] private ColorType _targetColorType = ColorType.Color4;
    [Field] private float _endDelay = 1f;

    protected override IEnumerator IEExecuteCard()
    {
        yield return IEOpen(1.4f);
        yield return IEChangeColor();
        // A flight takes 0.417 + 0.6 = 1.017 s, so the last clover has landed before this wait
        // ends.
        yield return Wait.Seconds(1.5);
        yield return Wait.Seconds(_endDelay);
        HidePortrait();
        yield return Wait.Seconds(1);
        FinishCard();
    }

    public IEnumerator IEChangeColor()
    {
        // The list is taken once, before any clover flies, so pieces that turn during the loop
        // don't become sources themselves.
        var sources = _gridPresenter.ExistingCells.FindAll(c => c.MatchItem is { Cover: null } piece && piece.ColorType == _targetColorType);
        foreach (var source in sources)
        {
            var near = GetAvailableCells(source);
            if (near.Count == 0)
                continue;
            foreach (var cell in GetRandomCells(near))
                Send(source, cell);
            yield return Wait.Seconds(0.5);
        }
    }

    public List<CellView> GetAvailableCells(CellView original)
    {
        (int X, int Y)[] around = [(original.X - 1, original.Y), (original.X + 1, original.Y), (original.X, original.Y - 1), (original.X, original.Y + 1)];
        // The grid gives null where there is no cell, and OfType drops those.
        return [.. around.Select(at => _gridPresenter[at.X, at.Y]).OfType<CellView>().Where(CanTurn)];
    }

    private bool CanTurn(CellView cell) => cell.MatchItem is { Cover: null } piece && Match3Util.IsItemNormalSpecial(piece)
        && piece.ColorType is not (ColorType.None or ColorType.Any) && piece.ColorType != _targetColorType;

    /// <summary>Picks one or two of them.</summary>
    public List<CellView> GetRandomCells(List<CellView> cells)
    {
        // The list must not be empty; IEChangeColor skips sources without neighbours.
        if (cells.Count == 1)
            return cells;
        var isTwo = RandomTool.Range(0, 2) == 1;
        var first = cells[RandomTool.Range(0, cells.Count)];
        if (!isTwo)
            return [first];
        // Taking the first out of the caller's list keeps the second pick from being the same
        // cell.
        cells.Remove(first);
        return [first, cells[RandomTool.Range(0, cells.Count)]];
    }

    /// <summary>The piece counts as the new colour at once, so that no other source picks it too.</summary>
    private void Send(CellView source, CellView cell)
    {
        var (piece, colour) = (cell.MatchItem!, cell.MatchItem!.ColorType);
        piece.ColorType = _targetColorType;
        var hasLanded = false;
        // If the card is cut before landing, the piece gets its own colour back, as it was never
        // replaced.
        Run.WhenCut(() =>
        {
            if (!hasLanded)
                piece.ColorType = colour;
        });
        var clover = Show(_cloverPrefab, source.Position);
        After(Wait4Flight, () =>
        {
            SignalBus.OnPlayAudio?.Invoke("Skill_Rapper_2");
            Kept(clover.Transform.MoveTo(cell.Position, FlightSeconds));
            // The two turns last 0.5 + 0.1 s, which equals FlightSeconds; change them together.
            Kept(Sequence.Create().Append(clover.Transform.RotateTo(new Vector3(0f, 0f, -750f), 0.5)).Append(clover.Transform.RotateTo(Vector3.Zero, 0.1))
                .BindTo(clover));
            After(FlightSeconds, () =>
            {
                hasLanded = true;
                Hide(clover);
                // The borrowed colour is undone first, so Replace meets the old piece in its real
                // colour.
                piece.ColorType = colour;
                Replace(cell, piece.ItemType, _targetColorType, leaving: "Explode");
            });
        });
    }
}
