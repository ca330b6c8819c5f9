using System.Collections;

namespace Vellaro.Match3.Views;

// The wheels hand out their prizes as everything in the lobby does. Scripts may still let them fly from here.
public partial class UISpinView
{
    private const float SecondsOfCoins = 2f;

    [Field] public UICardView? _uICardView;
    [Field] public UIFireFlyView? _uIFireFlyView;
    [Field] public UIRect? _startTranfore, _endTranfore;
    [Field] public Label? _NorBtnMaskText, _SuplBtnMaskText;
    [Field] public SceneObject? CoinParticle;

    public List<SceneObject> flyCoinList = [];
    public Sequence? FlycardSequence, FlyfireSequence;

    /// <summary>Where the window lies.</summary>
    public Vector2 _selfRectV2 => Rect!.AnchoredPosition;

    public void FlyCard(CardConfig cardConfig, int CardCount)
    {
        FlycardSequence = Sequence.Create();
        for (var i = 0; i < CardCount; i++)
            Scatter(FlycardSequence, _uICardView)?.Init(cardConfig);
        FlycardSequence.OnComplete(finishFlyCard).BindTo(Object);
    }

    public void FlyFire(IdConfig idConfig)
    {
        FlyfireSequence = Sequence.Create();
        Scatter(FlyfireSequence, _uIFireFlyView)?.Init(idConfig);
        FlyfireSequence.OnComplete(finishFlyfire).BindTo(Object);
    }

    /// <summary>A routine that lets coins rain for a moment.</summary>
    public IEnumerator IEShowCoin()
    {
        CoinParticle.OrNone()?.SetActive(true);
        yield return Wait.Seconds(SecondsOfCoins);
        CoinParticle.OrNone()?.SetActive(false);
        finishFlyCoin();
    }

    public void finishFlyCard() => Land(FlycardSequence);
    public void finishFlyfire() => Land(FlyfireSequence);

    public void finishFlyCoin()
    {
        if (_commodityResult?.userProduct is { coin: not -1 } now)
            SignalBus.OnCoinFromServer?.Invoke(now.coin);
        Land(null);
    }

    private T? Scatter<T>(Sequence flight, T? template) where T : MonoBase
    {
        if (!template.Alive() || !_startTranfore.Alive() || !_endTranfore.Alive())
            return null;
        var piece = Templates.Instantiate(template, _startTranfore);
        piece.Object.SetActive(true);
        piece.Transform.Position = Transform.Position;
        flyCoinList.Add(piece.Object);
        flight.Scatter(piece.Transform, Transform.Position, _endTranfore.Position);
        return piece;
    }

    private void Land(Sequence? flight)
    {
        flight?.Kill();
        flyCoinList.ForEach(piece => EngineObject.Destroy(piece));
        flyCoinList.Clear();
        FinishRotSpin = true;
        OpenSpinView();
    }
}
