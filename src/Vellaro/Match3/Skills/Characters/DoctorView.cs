/*
 * Runs a chain of colour changes along a list drawn at the start, where each entry turns into the
 * next. IEExecuteCard makes the first change and IEContinueSkill the others, starting itself again
 * through SettleThen so that the board comes to rest between them. _colorChangeCount carries the
 * progress across these restarts. _lightDict keeps one light per cell through the whole chain, and
 * _lastBall is the ball now on show.
 */
using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Turns all pieces of one colour into another, then those into a third, and so on. The board settles in between.</summary>
public class DoctorView() : ActingSkillView("Music_Mystic.mp3", "Skill_Mystic_1.wav", "Skill_Mystic_2.wav", "Skill_Mystic_3.wav")
{
    /// <summary>
    /// Three changes need four colours, as each result is the source of the next.
    /// </summary>
    private const int Picks = 4;
    private const int LightOrder = 50;

    [Field] private SceneObject? _boomFX;
    [Field] private SceneObject? _color3FX;
    [Field] private SceneObject? _color4FX;
    [Field] private SceneObject? _color5FX;
    [Field] private SceneObject? _color6FX;
    [Field] private SceneObject? _ball3Obj;
    [Field] private SceneObject? _ball4Obj;
    [Field] private SceneObject? _ball5Obj;
    [Field] private SceneObject? _ball6Obj;
    [Field] private float _endDelay;
    [Field] private float _chooseColorToChangeDelay = 1f;
    [Field] private float _particleChangeColorRowWait = 0.15f;
    [Field] private float _nextChangeColorDelay = 1.5f;
    [Field] private float _changeColorParticleStartDelay = 0.2f;
    [Field] private int _colorChangeMax = 3;

    private readonly Dictionary<CellView, ClipPlayer> _lightDict = [];
    private List<ColorType> _randColors = [];
    private int _colorChangeCount;
    private SceneObject? _lastBall;

    /// <summary>
    /// Drops a wait entirely when the game is sped up.
    /// </summary>
    private float AtUsualSpeed(float seconds) => _isSpeedUp ? 0f : seconds;

    public override void Init(int cardId, int skinId)
    {
        base.Init(cardId, skinId);
        _boomFX.OrNone()?.SetActive(false);
    }

    protected override IEnumerator IEExecuteCard()
    {
        _lightDict.Clear();
        _colorChangeCount = 1;
        _levelPresenter.ShowSkillMask();
        yield return IEShowPortraitAnim();
        _randColors = DrawColours();
        if (_randColors.Count == 0)
        {
            GiveUp();
            yield break;
        }
        yield return Wait.Seconds(0.833);
        ShowBall(_randColors[0], "Default");
        Routines.Start(IEHighLightFXBgColor(_randColors[0]), Object);
        yield return IEChange(_randColors[0], _randColors[1]);
        _colorChangeCount = 2;
        SettleThen(IEContinueSkill);
    }

    private IEnumerator IEContinueSkill()
    {
        // At the default maximum of 3, count 2 changes entry 1 into 2 and count 3 changes entry 2
        // into 3. Entry 0 was used up by the first change.
        var first = _colorChangeCount < _colorChangeMax ? 1 : 2;
        yield return IEChange(_randColors[first], _randColors[first + 1]);
        if (_colorChangeCount++ < _colorChangeMax)
        {
            SettleThen(IEContinueSkill);
            yield break;
        }
        // The loop pauses between lights, so no light may be added to the dictionary meanwhile;
        // the enumerator would throw.
        foreach (var light in _lightDict.Values)
        {
            Unlight(light);
            yield return Wait.Seconds(0.02);
        }
        yield return Wait.Seconds(_endDelay);
        HidePortrait();
        FinishCard();
    }

    /// <summary>Each change removes the colour that the previous one brought in. The last one may bring back the first colour.</summary>
    private List<ColorType> DrawColours()
    {
        // Drawing starts at Color3, so a colorNum of 6 leaves four colours and 2 or less leaves
        // none, which makes the card give up.
        var left = Enumerable.Range((int)ColorType.Color3, Math.Max(0, BattleInfo.InitInfo.colorNum - 2)).Select(c => (ColorType)c).ToList();
        var drawn = new List<ColorType>();
        if (left.Count == 0)
            return drawn;
        while (drawn.Count < Picks)
        {
            if (left.Count == 0)
            {
                // With three colours A, B and C the list becomes A, B, C, A.
                drawn.Add(drawn[0]);
                continue;
            }
            // Outside a network game, on the other side's turn, the colour with the most pieces is
            // taken instead of a random one. A tie goes to the lower colour, since MaxBy keeps the
            // first.
            var isDrawn = _netService.IsSelfTurn() || _netService.IsNetwork;
            drawn.Add(isDrawn ? left[RandomTool.Range(0, left.Count)] : left.MaxBy(c => _itemPresenter.Items.Count(p => p.ColorType == c)));
            left.Remove(drawn[^1]);
        }
        return drawn;
    }

    private IEnumerator IEChange(ColorType from, ColorType to)
    {
        yield return Wait.Seconds(AtUsualSpeed(_chooseColorToChangeDelay));
        yield return SpawnTriggerBall(from, to);
        yield return Wait.Seconds(_changeColorParticleStartDelay);
        _boomFX.OrNone()?.SetActive(true);
        yield return IEChangeColorTopToBottom(from, to);
        yield return Wait.Seconds(AtUsualSpeed(_nextChangeColorDelay));
        _boomFX.OrNone()?.SetActive(false);
    }

    private IEnumerator SpawnTriggerBall(ColorType from, ColorType to)
    {
        SignalBus.OnPlayAudio?.Invoke("Skill_Mystic_2");
        // The old ball gets 0.1 s to play its exit before the new one takes its place in
        // _lastBall.
        if (_lastBall.Alive())
        {
            _lastBall.GetComponent<ClipPlayer>()?.Play("Out");
            yield return Wait.Seconds(0.1);
            Hide(_lastBall, 0f);
        }
        ShowBall(to, "Default");
        Routines.Start(IEHighLightFXBgColor(from), Object);
        yield return Wait.Seconds(0.2);
        _lastBall.OrNone()?.GetComponent<ClipPlayer>()?.Play("Skill");
    }

    private IEnumerator IEHighLightFXBgColor(ColorType colour)
    {
        // The search runs a frame later than the start of the routine.
        yield return null;
        foreach (var cell in FindAll(colour))
            LightUp(cell, colour);
    }

    private IEnumerator IEChangeColorTopToBottom(ColorType from, ColorType to)
    {
        SignalBus.OnPlayAudio?.Invoke("Skill_Mystic_3");
        // Cells are fixed before the waits. Without any, the change ends early and IEChange still
        // switches the burst off.
        var cells = FindAll(from);
        if (cells.Count == 0)
            yield break;
        ShowBlow();
        if (!_isSpeedUp)
            Show(Of(to, _color3FX, _color4FX, _color5FX, _color6FX), _boomFX.OrNone()?.Transform.Position ?? AboveBackPoint, 5f);
        yield return Wait.Seconds(_isSpeedUp ? 0.2 : 1);
        // Y grows downwards, so ascending rows run from top to bottom.
        foreach (var row in cells.GroupBy(c => c.Y).OrderBy(row => row.Key))
        {
            yield return Wait.Seconds(AtUsualSpeed(_particleChangeColorRowWait));
            foreach (var cell in row)
            {
                var light = LightUp(cell, to);
                // The new light was placed for the old piece; when a new piece is made, the light
                // has to go with it.
                if (Recolour(cell, to) is { } made)
                    Carry(made, light);
            }
        }
    }

    private List<CellView> FindAll(ColorType colour) => _gridPresenter.ExistingCells.FindAll(c =>
        c.MatchItem is { Cover: null } piece && piece.ColorType == colour && Match3Util.IsItemNormalSpecial(piece));

    private ClipPlayer? LightUp(CellView cell, ColorType colour)
    {
        // The old light goes first, so a cell never has two. If no new one can be made, the result
        // is null.
        if (_lightDict.Remove(cell, out var old))
            Unlight(old);
        if (Light(cell, colour, LightOrder) is { } light)
            _lightDict[cell] = light;
        return _lightDict.GetValueOrDefault(cell);
    }

    private void ShowBall(ColorType colour, string clip)
    {
        _lastBall = Show(Of(colour, _ball3Obj, _ball4Obj, _ball5Obj, _ball6Obj), AboveBackPoint);
        _lastBall.GetComponent<ClipPlayer>()?.Play(clip);
    }

    /// <summary>
    /// Color3 and any colour not named here use the third object.
    /// </summary>
    private static SceneObject? Of(ColorType colour, SceneObject? third, SceneObject? fourth, SceneObject? fifth, SceneObject? sixth) => colour switch
    {
        ColorType.Color4 => fourth,
        ColorType.Color5 => fifth,
        ColorType.Color6 => sixth,
        _ => third,
    };
}
