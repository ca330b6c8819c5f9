using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Makes the best moves that don't interfere with each other, each with its own hand.</summary>
public class MiniMastermindView() : ActingPerksView("ExecuteMiniMastermind", "VS_perks_createSpecial.wav")
{
    private const int MostMoves = 3;
    private const float HandSeconds = 0.2f;

    private static readonly ItemType[] LeftAlone =
        [ItemType.WhitePiece, ItemType.ChineseBrush, ItemType.Soccer, ItemType.Bat, ItemType.Bomberman, ItemType.Butterfly];

    [Field] private FingerView? _fingerPrefab;
    [Field] private float _fingerMoveDelay = 0.5f;

    private readonly List<Combo> _resultCombos = [];

    protected override string OpeningSound => "VS_perks_createSpecial";

    protected override IEnumerator IEContinuePerks()
    {
        ShowConfirmed();
        var seconds = _battleConfig?.SwapMoveDuration ?? 0f;
        _resultCombos.Clear();
        foreach (var combo in DetectUtil.DetectPossibleSwaps().Order(new ComboComparer()))
            if (_resultCombos.Count < MostMoves && IsPlayable(combo) && !_resultCombos.Exists(chosen => Hinders(combo, chosen)))
                _resultCombos.Add(combo);
        foreach (var combo in _resultCombos)
            Play(combo, seconds);
        _levelPresenter.IsStraightCheckMatch = true;
        yield return Wait.Seconds(seconds + _fingerMoveDelay + HandSeconds + 0.1);
        FinishPerks();
    }

    /// <summary>The battle finds the resulting matches itself.</summary>
    protected override void TellFinished() => SignalBus.OnNext?.Invoke();

    private static bool IsPlayable(Combo combo) => combo.ComboType != ComboType.SingleSpecial
        && combo.MovedCell?.MatchItem is { } moved && combo.NativeCell?.MatchItem is { ItemType: not ItemType.Compass } native
        && !LeftAlone.Contains(moved.ItemType) && !LeftAlone.Contains(native.ItemType);

    private static bool Hinders(Combo combo, Combo chosen) =>
        combo.ComboCells!.Contains(chosen.MovedCell!)
        || combo.MovedCell == chosen.MovedCell || combo.MovedCell == chosen.NativeCell
        || combo.NativeCell == chosen.MovedCell || combo.NativeCell == chosen.NativeCell
        || chosen.ComboCells!.Exists(cell => combo.MovedCell == cell || combo.NativeCell == cell
            || combo.ComboCells.Contains(cell) && combo.ComboCells.Contains(chosen.NativeCell!));

    private void Play(Combo combo, float seconds)
    {
        var (from, to) = (combo.MovedCell!, combo.NativeCell!);
        var shown = Show(_fingerPrefab.OrNone()?.Object, from.Position, _fingerMoveDelay + 2 * seconds + HandSeconds);
        var hand = shown.GetComponent<FingerView>();
        if (!_netService.IsSelfTurn())
            hand?.SetRedHand();
        hand?.Show(from.Position);
        After(_fingerMoveDelay, () =>
        {
            hand?.Move(to.Position, seconds);
            _levelPresenter.OnlySwipe(from, to);
            After(seconds, () => hand?.Hide());
        });
    }
}
