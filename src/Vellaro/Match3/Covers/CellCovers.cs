/*
 * Runs the covers that lie on board cells, from their setup in Init to their delayed removal after
 * Explode. The field covers share an invisible start, a fade-in on enabling, a popping text and
 * the delayed departure in Leave, all through FieldCoverView; CatPawCoverView sets itself up
 * separately. Each Explode override passes null to the base and runs the caller's callback itself,
 * so the subclass decides whether the caller waits for the visuals.
 */
namespace Vellaro.Match3;

/// <summary>Fields that fade in when they appear on the board, and show a text when they are used.</summary>
public abstract class FieldCoverView(CoverType kind, int multiple = 1) : CellCoverView
{
    [Field] public WorldText? TextMesh;
    [Field] public SceneObject? RootObj;

    public override void Init(CellView cell)
    {
        base.Init(cell);
        CoverType = kind;
        // Starts invisible, so the fade in OnEnabled has something to bring in.
        SetOpacity(0f);
        (Multiple, Score) = (multiple, 0);
        RootObj.OrNone()?.SetActive(true);
    }

    /// <summary>On polluted cells, the field is drawn above the dust.</summary>
    public override void SetCoverOrder()
    {
        // With a cell order of 10 the field draws at 11, or at 13 over dust. Without a cell or a
        // living sprite, the order stays as it was.
        if (SpriteImage.Alive() && Cell != null)
            SpriteImage.SortingOrder = Cell.GetOrder() + (IsCoverDustPollute() ? 3 : 1);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        FadeIn(0.5f);
    }

    protected void PopText()
    {
        if (!TextMesh.Alive())
            return;
        // The steps below run later, so they hold on to this text instead of reading the field
        // again.
        var text = TextMesh;
        text.Object.SetActive(true);
        text.Color = text.Color.WithAlpha(0f);
        text.Transform.LocalScale = new Vector3(0.5f, 0.5f, 1f);
        // Grows from 0.5 to 1 while fading in, rests, then grows to 1.5 while fading out. The
        // three steps of 0.25 take 0.75 together, which fits into the 1.5 that
        // DoubleScoreCoverView waits before it is removed.
        Sequence.Create()
            .Append(Fade(text, 0f, 1f)).Join(text.Transform.ScaleTo(1f, 0.25))
            .AppendInterval(0.25)
            .Append(Fade(text, 1f, 0f)).Join(text.Transform.ScaleTo(1.5f, 0.25))
            .BindTo(text.Object)
            .OnComplete(() => text.Object.SetActive(false));
    }

    /// <summary>The cell is free at once; the remaining visuals are removed later.</summary>
    protected void Leave(float seconds, Action? onComplete, Action remove) => TansyTools.Instance.DOLateExec(seconds, () =>
    {
        // The view may be gone by the time the delay ends. Then there is nothing to remove, but
        // the callback must still run, or its caller would wait forever.
        if (this.Alive())
            remove();
        onComplete?.Invoke();
    });

    private static Tween Fade(WorldText text, float from, float to) =>
        Tween.Value(from, to, 0.25, a => text.Color = text.Color.WithAlpha(a));
}

/// <summary>Doubles what a match scores here. Blasts don't use it up.</summary>
public class DoubleScoreCoverView() : FieldCoverView(CoverType.DoubleScore, 2)
{
    private const int TemplateOrder = 150;

    /// <summary>
    /// The orders as first read, before SetCoverOrder overwrites them. Reading them again would
    /// shift the parts further with each call. A part at 152 on a cell of order 10 is drawn at 12.
    /// </summary>
    private (SpriteRenderer Sprite, int Order)[]? _orders;

    /// <summary>The parts keep their drawing order from the template relative to each other.</summary>
    public override void SetCoverOrder()
    {
        _orders ??= [.. Object.GetComponentsInChildren<SpriteRenderer>(true).Select(s => (s, s.SortingOrder))];
        foreach (var (sprite, order) in _orders)
            sprite.SortingOrder = (Cell?.GetOrder() ?? 0) + order - TemplateOrder;
    }

    public override void SetDustCoverOrder(int addOrder) { }

    /// <summary>
    /// MatchType.None leaves the cover in place and only runs the callback. In both cases the
    /// callback runs at once, without waiting for the text or the removal.
    /// </summary>
    public override void Explode(MatchType matchType, Action? onComplete, bool showItemExplodeAnim)
    {
        if (matchType != MatchType.None)
        {
            PopText();
            RootObj.OrNone()?.SetActive(false);
            Leave(1.5f, null, () => BattleResourceLoader.Instance.RemoveCellCover(this));
            base.Explode(matchType, null, showItemExplodeAnim);
        }
        onComplete?.Invoke();
    }
}

public class RainbowCoverView() : FieldCoverView(CoverType.Rainbow)
{
    public override void PreShowEffect()
    {
        SignalBus.OnPlayAudio?.Invoke("VS_mixer_rainbow");
        PopText();
    }

    public override void Explode(MatchType matchType, Action? onComplete, bool showItemExplodeAnim)
    {
        base.Explode(matchType, null, showItemExplodeAnim);
        RootObj.OrNone()?.SetActive(false);
        // Unlike in DoubleScoreCoverView, the callback waits for the full delay, so the caller
        // goes on only after the removal.
        Leave(1.5f, onComplete, () => EngineObject.Destroy(Object));
    }
}

/// <summary>Survives both matches and blasts; scripts remove it once it has given its extra move.</summary>
public class ExtraMoveCoverView() : FieldCoverView(CoverType.ExtraMove)
{
    public override bool CanCoverExplode() => false;

    public override void Explode(MatchType matchType, Action? onComplete, bool showItemExplodeAnim)
    {
        base.Explode(matchType, null, showItemExplodeAnim);
        Leave(0.8f, onComplete, () => EngineObject.Destroy(Object));
    }
}

public class CatPawCoverView : CellCoverView
{
    /// <summary>Shown on everything that it hits.</summary>
    [Field] public SpriteRenderer? Print;

    public override void Init(CellView cell)
    {
        base.Init(cell);
        CoverType = CoverType.CatPaw;
        SetOpacity(0f);
        (Multiple, Score) = (1, 0);
    }

    public override void Explode(MatchType matchType, Action? onComplete, bool showItemExplodeAnim)
    {
        base.Explode(matchType, null, showItemExplodeAnim);
        // The cover is removed before the callback, so code that runs there no longer finds it.
        TansyTools.Instance.DOLateExec(0.8f, () =>
        {
            BattleResourceLoader.Instance.RemoveCellCover(this);
            onComplete?.Invoke();
        });
    }
}
