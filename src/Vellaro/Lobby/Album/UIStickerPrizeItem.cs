/*
 * Shows one prize as a card, an emote or a picture, and can send copies of it flying to
 * _endTranfore. init must come first, because FlyPrize reads the commodity stored there. FlyPrize
 * picks a template by the kind of prize, Fly builds the pieces and their sequence, and finishFly
 * removes them and reports through OnfinishCollectPrize.
 */
namespace Vellaro.Match3.Views;

/// <summary>One of the prizes of a page or a book. It can fly to the player on its own.</summary>
public class UIStickerPrizeItem : Component
{
    [Field] public Image? _prizeImage;
    [Field] public Transform? _ExpTrans, _startTranfore;
    [Field] public Label? _prizeCount;
    [Field] public UICardView? cardView, _prizecard;
    [Field] public SceneObject? _CoinPrefan;
    [Field] public UIExpressionItemBase? _expressionItem;
    [Field] public UIClickInfoView? uIClickInfoView;
    [Field] public Button? _clickInfo;

    public BaseCommodity? _baseCommodity;
    public Vector3 _endTranfore;
    public Sequence? FlyPrizeSequence;
    public List<SceneObject> _flyObjs = [];
    public Action? OnfinishCollectPrize;

    private SceneObject? _emote;

    public void init(BaseCommodity baseCommodity)
    {
        _baseCommodity = baseCommodity;
        _flyObjs.Clear();
        PrizePicture.Explain(_clickInfo, uIClickInfoView, baseCommodity);
        _prizeCount!.Object.SetActive(baseCommodity.count > 1);
        _prizeCount.Text = $"x{baseCommodity.count}";
        // init can run again for another prize, so the emote made last time has to go before a new
        // one is made.
        if (_emote.Alive())
            EngineObject.Destroy(_emote);
        var kind = Match3Util.GetIdType(baseCommodity.id);
        var isCard = kind == IdType.Card && _prizecard.Alive();
        _emote = kind == IdType.Expression ? PrizePicture.Emote(_expressionItem, baseCommodity.id, _ExpTrans) : null;
        _prizecard.OrNone()?.Object.SetActive(isCard);
        // The plain picture is the fallback: a card without a live _prizecard, or an emote that
        // couldn't be made, still shows something.
        _prizeImage!.Enabled = !isCard && _emote == null;
        if (isCard)
            _prizecard!.Init(ConfigResourceLoader.Instance.GetCardConfig(baseCommodity.id));
        else
            PrizePicture.Load(_prizeImage, ConfigResourceLoader.Instance.GetIdConfig(baseCommodity.id), baseCommodity.count);
    }

    /// <summary>Prizes that can't be shown flying are added at once.</summary>
    public void FlyPrize()
    {
        switch (Match3Util.GetIdType(_baseCommodity!.id))
        {
            case IdType.coin:
                FlyCoin(_baseCommodity.count);
                break;
            case IdType.Card:
                FlyCard(_baseCommodity);
                break;
            case IdType.Firecount or IdType.Firetime or IdType.Spin:
                // One piece flies however large the count is, unlike coins and cards, whose number
                // of pieces follows from it.
                FlyImage(1);
                break;
            default:
                // Reports completion although nothing flew, so that a caller waiting for the
                // callback can go on.
                OnfinishCollectPrize?.Invoke();
                break;
        }
    }

    public void FlyCoin(int coinCount) => Fly(_CoinPrefan, AnimationManager.PrizeCount(coinCount));
    public void FlyImage(int cardcount) => Fly(_prizeImage.OrNone()?.Object, cardcount);

    public void FlyCard(BaseCommodity baseCommodity) => Fly(cardView.OrNone()?.Object, baseCommodity.count,
        piece => piece.GetComponent<UICardView>()?.Init(ConfigResourceLoader.Instance.GetCardConfig(baseCommodity.id)));

    /// <summary>
    /// Runs when the sequence completes, and can also be called to cut a flight short. The list is
    /// emptied before the callback, so a handler that starts a new flight begins with no old
    /// pieces.
    /// </summary>
    public void finishFly()
    {
        FlyPrizeSequence?.Kill();
        _flyObjs.ForEach(piece => EngineObject.Destroy(piece));
        _flyObjs.Clear();
        OnfinishCollectPrize?.Invoke();
    }

    /// <summary>Each piece scatters a little around the start, then flies to the end and vanishes there.</summary>
    private void Fly(SceneObject? template, int count, Action<SceneObject>? fill = null)
    {
        FlyPrizeSequence = Sequence.Create();
        var start = _startTranfore.OrNone() ?? Transform;
        // With a count of 0 or a dead template no piece is made, but finishFly is still attached
        // to the empty sequence.
        for (var i = 0; i < count && template.Alive(); i++)
        {
            var piece = Templates.Instantiate(template, start);
            piece.SetActive(true);
            piece.Transform.Position = start.Position;
            fill?.Invoke(piece);
            _flyObjs.Add(piece);
            FlyPrizeSequence.Scatter(piece.Transform, start.Position, _endTranfore);
        }
        FlyPrizeSequence.OnComplete(finishFly).BindTo(Object);
    }
}
