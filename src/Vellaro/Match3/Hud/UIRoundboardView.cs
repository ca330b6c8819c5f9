namespace Vellaro.Match3.Views;

/// <summary>The row of round markers at the top, driven by its script.</summary>
public class UIRoundboardView : MonoBase
{
    private LuaObjectBehaviour? _luaView;

    private LuaObjectBehaviour? Lua
    {
        get
        {
            if (!_luaView.Alive())
                _luaView = GetComponent<LuaObjectBehaviour>();
            return _luaView.OrNone();
        }
    }

    public override void Init() => Lua?.CallAction("Init");
    public void SetRoundCount(int count) => Lua?.CallAction("SetRoundCount", count);
    public void SetRound(int roundNum) => Lua?.CallAction("SetRound", roundNum);
}

/// <summary>One marker in that row: whose half it is, and whether it has been played, is being played or is still to come.</summary>
public class UIRoundEachView : MonoBase
{
    [Field] private SceneObject? _blueNormalImgGo;
    [Field] private SceneObject? _redNormalImgGo;
    [Field] private SceneObject? _grayNormalImgGo;
    [Field] private SceneObject? _blueHighlightImgGo;
    [Field] private SceneObject? _redHighlightImgGo;
    [Field] private Label? _roundText;

    public void SetSelfCurrent() => Show(blueHighlight: true);
    public void SetOtherCurrent() => Show(redHighlight: true);
    public void SetSelfPassed() => Show(blue: true);
    public void SetOtherPassed() => Show(red: true);
    public void SetSelfUnreached() => Show(blue: true, gray: true);
    public void SetOtherUnreached() => Show(red: true, gray: true);

    public void SetRoundText(int round)
    {
        if (_roundText.Alive())
            _roundText.Text = round.ToString();
    }

    public void SetDisabled() => Close();

    private void Show(bool blue = false, bool red = false, bool gray = false, bool blueHighlight = false, bool redHighlight = false)
    {
        _blueNormalImgGo.OrNone()?.SetActive(blue);
        _redNormalImgGo.OrNone()?.SetActive(red);
        _grayNormalImgGo.OrNone()?.SetActive(gray);
        _blueHighlightImgGo.OrNone()?.SetActive(blueHighlight);
        _redHighlightImgGo.OrNone()?.SetActive(redHighlight);
    }
}

/// <summary>A simpler marker with a small, a big and a dark form.</summary>
public class UIRoundView : Component
{
    [Field] private SceneObject? _smallRound;
    [Field] private SceneObject? _bigRound;
    [Field] private SceneObject? _blackRound;

    public void Init() => HideRound();
    public void HideRound() => Show(small: true, big: false, black: true);
    public void ShowRound() => Show(small: false, big: true, black: false);
    public void UsedRound() => Show(small: true, big: false, black: false);
    public void Open() => Object.SetActive(true);
    public void Close() => Object.SetActive(false);

    private void Show(bool small, bool big, bool black)
    {
        _smallRound.OrNone()?.SetActive(small);
        _bigRound.OrNone()?.SetActive(big);
        _blackRound.OrNone()?.SetActive(black);
    }
}
