using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Shades over the margins of screens wider than the layout.</summary>
public class UIEdgeMaskView : Component
{
    private const float LayoutWidth = 1080f;

    [Field] private UIRect? _leftShade;
    [Field] private UIRect? _rightShade;

    public void SetShades(UIRect? canvasRtsfm)
    {
        if (!canvasRtsfm.Alive() || canvasRtsfm.Width <= LayoutWidth)
            return;
        SetWidth((canvasRtsfm.Width - LayoutWidth) / 2f);
    }

    protected override void OnCreated() => Screen.Resized += Follow;
    protected override void OnStarted() => StartRoutine(Fit());
    protected override void OnDestroyed() => Screen.Resized -= Follow;

    private void Follow() => StartRoutine(FitAgain());

    private IEnumerator FitAgain()
    {
        SetWidth(0f);
        // The canvas only follows the window at the end of this step.
        yield return null;
        yield return Fit();
    }

    private void SetWidth(float width)
    {
        foreach (var shade in (ReadOnlySpan<UIRect?>)[_leftShade, _rightShade])
            if (shade.Alive())
                shade.Width = width;
    }

    private IEnumerator Fit()
    {
        yield return null;
        if (MainPageController.Instance is { } page)
            SetShades(page.CanvasRtsfm);
        else if (Transform.Parent is { Name: "OverlayCanvas" } parent)
            SetShades(parent as UIRect);
    }
}

/// <summary>The parts of the energy panel, for its script.</summary>
public class UIEnergyView : Component
{
    [Field] public Image? _energyProcessImg;
    [Field] public Label? _energyText;
    [Field] public Button? _cancelBtn;
    [Field] public UIRect? _energyCollectPnl;
    [Field] public Transform? _energyImgTsfm;
    [Field] public Image? _energyFullImg;
    [Field] public Image? _cardSelecctGiftBtCardbgImage;
    [Field] public Image? _cardSelecctGiftBtCardIconImage;
    [Field] public UICardStarView? _cardStarView;
    [Field] public Image? _flyCardBG;
    [Field] public ClipPlayer? _flyCardAnimation;
    [Field] public ClipPlayer? _flashLightAnimation;
}

/// <summary>Shows one text in the player's own turn and another in the opponent's or team mate's, each time it appears.</summary>
public class UITurnText : Component
{
    [Field] private string _ownKey = "";
    [Field] private string _rivalKey = "";

    private static UITurnText? _latest;

    /// <summary>Whether such a text is on the screen right now.</summary>
    public static bool IsAnyShown => _latest.Alive() && _latest.Object.ActiveInHierarchy;

    protected override void OnEnabled()
    {
        _latest = this;
        if (GetComponent<Label>() is { } label)
            label.Text = TansyTools.Instance.GetLocalizedString(NetService.Instance.IsSelfTurn() ? _ownKey : OthersKey);
    }

    private string OthersKey => ConfigStateManager.Instance.BattleType == BattleType.TeamSoloMode ? _rivalKey.Replace("battle.rival.", "battle.mate.") : _rivalKey;
}

/// <summary>How much an effect's fly-in is worth.</summary>
public class FXScorePoint : Component
{
    [Field] public int Score = 1;
}

/// <summary>The multiplier shown over cells that score more.</summary>
public class UIFXMultipleText : MonoBase
{
    [Field] private WorldText? _multipleTxt;

    public void SetMultipleText(string text)
    {
        if (_multipleTxt.Alive())
            _multipleTxt.Text = text;
    }
}

/// <summary>The glass over the board catches impatient taps in the rival's turn. Other presses go through it to the board, which
/// uses them now or when its pieces have settled.</summary>
public sealed class BoardGlass : Component, IPointerFilter
{
    public bool Catches(PointerEvent e) => InputManager.Instance is not { IsInputAvailable: true } && !NetService.Instance.IsSelfTurn();
}
