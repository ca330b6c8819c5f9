using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Three strikes, with the board settling in between: a few pieces become special ones and explode; walkers cross some rows
/// and clear them; then each walker throws a special piece, which waits for the player until the turn ends.</summary>
public class ArmyDuckView() : ActingSkillView("Music_Zombie.wav", "Skill_Zombie_1.wav", "Skill_Zombie_2.wav", "Skill_Zombie_3.wav")
{
    private const int RuneOrder = 108;
    private const float RuneScale = 1.25f;

    private static readonly ItemType[] _canCreateItemTypeArray = [ItemType.HRocket, ItemType.VRocket, ItemType.Bomb, ItemType.Lightning];

    [Field] private SceneObject? _lightFXPrefab;
    [Field] private SceneObject? _blinkPrefab;
    [Field] private float _elementBlinkInterval = 0.1f;
    [Field] private SceneObject? _fuwen;
    [Field] private SceneObject? _smallCorpse;
    [Field] private int _exchangeCount = 3;
    [Field] private int _corpseWalkCount = 3;
    [Field] private int _corpseThrowCount = 2;
    [Field] private float _waitRuneThrowDuration = 1f;
    [Field] private float _runeSequenceInterval = 0.25f;
    [Field] private float _corpseSequenceInterval = 0.5f;
    [Field] private float _corpseMoveDuration = 3.5f;
    [Field] private Ease _corpseMoveEase = Ease.Linear;
    [Field] private float _endDelay;
    [Field] private float _flyDuration = 0.6f;
    [Field] private float _flyItemStartScaleRate = 0.1f;
    [Field] private float _flyItemMiddleScaleRate = 1.5f;

    private readonly List<SceneObject> _corpseTransforms = [];
    private readonly List<SceneObject> _lights = [];
    private List<CellView> _exchangeCells = [];

    /// <summary>Each use continues from the order that the previous one left, identically on both devices.</summary>
    private List<ItemType> _runeInfects = [ItemType.Bomb, ItemType.VRocket, ItemType.HRocket, ItemType.Lightning];

    protected override IEnumerator IEExecuteCard()
    {
        _corpseTransforms.Clear();
        _lights.Clear();
        yield return IEOpen(_waitRuneThrowDuration);
        yield return StartStickRune();
        yield return Wait.Seconds(1);
        ShowBlow();
        Strike(_exchangeCells, () => Routines.Start(IEDropThen(IEContinueSkill), Object));
    }

    private IEnumerator StartStickRune()
    {
        _exchangeCells = _tansyTools.GetSyncRandomItems(PlainCells(), _exchangeCount);
        _runeInfects = _tansyTools.GetSyncRandomItems(_runeInfects, _runeInfects.Count);
        var runes = new List<SceneObject>();
        foreach (var cell in _exchangeCells)
        {
            After(_runeSequenceInterval * runes.Count + 0.3f, () => SignalBus.OnPlayAudio?.Invoke("Skill_Zombie_2"));
            var rune = Show(_fuwen, cell.Position);
            rune.Transform.LocalScale = new Vector3(RuneScale, RuneScale, 1f);
            rune.SetActive(false);
            After(_runeSequenceInterval * runes.Count, () => rune.SetActive(true));
            runes.Add(rune);
        }
        yield return Wait.Seconds(_runeSequenceInterval * Math.Max(0, runes.Count - 1) + 1.1f);
        for (var i = 0; i < runes.Count; i++)
        {
            Hide(runes[i], 0f);
            var cell = _exchangeCells[i];
            if (cell.MatchItem is not { } old)
                continue;
            if (Replace(cell, _runeInfects[i % _runeInfects.Count], old.ColorType, true, "LionHide", 1f) is not { } made)
                continue;
            made.SetOrder(RuneOrder);
            Attach(_lightFXPrefab, made);
        }
    }

    private IEnumerator IEContinueSkill()
    {
        yield return Wait.Seconds(0.25);
        After(0.4f, () => SignalBus.OnPlayAudio?.Invoke("Skill_Zombie_3"));
        _halfPortraitAnim.OrNone()?.SetTrigger("Skill");
        var walks = DrawWalks();
        var (struck, left) = (new List<CellView>(), walks.Count);
        foreach (var walk in walks)
            After(walk.Delay, () => Routines.Start(IEWalk(walk, struck, () => left--), Object));
        yield return Wait.Seconds(walks.Count == 0 ? 0.25 : walks.Max(w => w.Delay + w.Seconds) + 0.35);
        yield return Wait.Until(() => left == 0);
        _lights.ForEach(light => Hide(light));
        Strike(struck, () => Routines.Start(IEDropThen(IEFinalSkill), Object));
    }

    /// <summary>Who walks where. One of the walkers takes the row of a piece that has just exploded.</summary>
    private List<(int Row, int Way, float Delay, float Seconds)> DrawWalks()
    {
        var count = Math.Min(_corpseWalkCount, _gridPresenter.Height);
        var factors = new List<float>();
        for (var x = 0; x < _gridPresenter.Width; x++)
            factors.Add((x * RandomTool.Range(10, 20) + 30) * 0.01f);
        factors = _tansyTools.GetSyncRandomItems(factors, factors.Count);
        var ways = Enumerable.Range(0, count).Select(i => i < count / 2 ? -1 : 1).ToList();
        ways = _tansyTools.GetSyncRandomItems(ways, ways.Count);
        var rows = Enumerable.Range(0, _gridPresenter.Height).ToList();
        int[] last = [.. _tansyTools.GetSyncRandomItems(_exchangeCells, 1).Select(c => c.Y)];
        rows.RemoveAll(last.Contains);
        rows = [.. _tansyTools.GetSyncRandomItems(rows, count - last.Length), .. last];
        return [.. rows.Select((row, i) => (row, ways[i], _corpseSequenceInterval * factors[i % factors.Count] + 0.25f,
            _corpseMoveDuration * RandomTool.Range(90, 100) * 0.01f))];
    }

    private IEnumerator IEWalk((int Row, int Way, float Delay, float Seconds) walk, List<CellView> struck, Action onComplete)
    {
        var last = _gridPresenter.Width - 1;
        var row = Enumerable.Range(0, last + 1).Select(x => _gridPresenter[x, walk.Row]).OfType<CellView>().ToList();
        var start = walk.Way < 0 ? row[0] : row[^1];
        var walker = Show(_smallCorpse, start.Position);
        walker.Transform.LocalScale = walker.Transform.LocalScale with { X = walker.Transform.LocalScale.X * walk.Way };
        _corpseTransforms.Add(walker);
        yield return Wait.Seconds(0.5);

        Kept(walker.Transform.MoveXTo(-start.Position.X - 3f * walk.Way, walk.Seconds).SetEase(_corpseMoveEase));
        foreach (var cell in row.Where(c => c.Exists))
            After(_elementBlinkInterval * (walk.Way < 0 ? cell.X : last - cell.X), () => Blink(cell));
        yield return Wait.Seconds(MathF.Max(_elementBlinkInterval * last, walk.Seconds));
        // The last cell of the row may light up in this very step.
        yield return null;
        struck.AddRange(Enumerable.Reverse(row).Where(c => c.MatchItem != null));
        onComplete();
    }

    private void Blink(CellView cell)
    {
        _lights.Add(Show(_blinkPrefab, cell.Position));
        _levelPresenter.FXPresenter.OrNone()?.InstantiateFXCommonLightExternal(cell);
    }

    private IEnumerator IEFinalSkill()
    {
        var targets = _tansyTools.GetSyncRandomItems(PlainCells(), Math.Min(_corpseThrowCount, _corpseTransforms.Count));
        for (var i = 0; i < targets.Count; i++)
            Throw(targets[i], _canCreateItemTypeArray[RandomTool.Range(0, _canCreateItemTypeArray.Length)],
                _corpseTransforms[i].OrNone()?.Transform.Position ?? targets[i].Position, _flyDuration, _flyItemStartScaleRate, _flyItemMiddleScaleRate, _lightFXPrefab);
        yield return Wait.Seconds(1.1);
        yield return Wait.Seconds(_endDelay);
        HidePortrait();
        FinishCard();
    }
}
