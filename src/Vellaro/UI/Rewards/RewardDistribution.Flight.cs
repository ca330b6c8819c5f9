namespace Vellaro.Match3.Views;

// The flying pieces: each scatters a little around its start, then flies to the counter and vanishes there.
public partial class RewardDistribution
{
    private const float IconSize = 120f;
    private const int MostPieces = 20, InRow = 4;
    private const float Gap = 230f;

    [Field] private UICardView? _flyCardPrefab;
    [Field] private SceneObject? _flyCommonPrefab;
    [Field] private SceneObject? _flyCoinsPrefab;
    [Field] private SceneObject? _flyPropPrefab;

    private readonly List<SceneObject> _flyCoinList = [];
    private Sequence? _flyPrizeSequence;

    /// <summary>Different prizes with the same start stand beside each other, so that none hides another. Coins scatter from the
    /// start.</summary>
    private Vector3 PlaceOf(Commodity prize, Transform start)
    {
        var apart = itemsPrizes.FindAll(p => Match3Util.GetIdType(p.id) != IdType.coin);
        var place = apart.IndexOf(prize);
        if (place < 0 || apart.Count == 1 || _startPositions is { Count: > 1 })
            return start.Position;
        var (row, column) = Math.DivRem(place, InRow);
        var inRow = Math.Min(InRow, apart.Count - row * InRow);
        var middle = Transform.ToLocalPoint(start.Position);
        return Transform.ToWorldPoint(new Vector3((column - (inRow - 1) / 2f) * Gap, middle.Y - row * Gap, middle.Z));
    }

    private void FlyPrize(IdType idType, Commodity commodity, Transform? start)
    {
        if (!start.Alive() || !_endPosition.Alive())
            return;
        var config = ConfigResourceLoader.Instance.GetIdConfig(commodity.id);
        var pieces = idType switch
        {
            IdType.coin => AnimationManager.PrizeCount(commodity.count),
            IdType.Firecount => 1,
            _ => Math.Min(commodity.count, MostPieces),
        };
        _flyPrizeSequence = Sequence.Create();
        start.Object.SetActive(true);
        var from = PlaceOf(commodity, start);
        for (var i = 0; i < pieces; i++)
        {
            if (Make(idType, config, from) is not { } piece)
                return;
            _flyCoinList.Add(piece);
            if (idType == IdType.coin)
                _flyPrizeSequence.Scatter(piece.Transform, from, _endPosition.Position);
            else
                FlyIcon(piece.Transform, Scattering.Near(from));
        }
    }

    private SceneObject? Make(IdType kind, IdConfig? config, Vector3 from)
    {
        var template = kind switch
        {
            IdType.Card => _flyCardPrefab.OrNone()?.Object,
            IdType.Perks => _flyPropPrefab,
            IdType.coin => _flyCoinsPrefab,
            _ => _flyCommonPrefab,
        };
        if (!template.Alive())
            return null;
        // On a layer of its own: the start may be inside a list that clips its contents.
        var piece = Templates.Instantiate(template, Transform);
        piece.Transform.Position = from;
        piece.SetActive(true);
        switch (kind)
        {
            case IdType.Card:
                piece.GetComponent<UICardView>()?.Init(ConfigResourceLoader.Instance.GetCardConfig(config?.id ?? 0), 0, true, null, null);
                piece.Transform.LocalScale = new Vector3(0.9f, 0.9f, 1f);
                break;
            case IdType.Perks when config != null:
                piece.GetComponentInChildren<UIPropPrizeView>(true)?.Init(config, 1, false);
                break;
            case IdType.Firecount or IdType.Spin or IdType.SuperSpin or IdType.CardSkin or IdType.ProtectCard when piece.GetComponentInChildren<Image>(true) is { } image:
                ConfigResourceLoader.Instance.LoadAssetAsync(piece, AssetType.ConfigImage, config?.icon ?? "", sprite =>
                {
                    if (!image.Alive())
                        return;
                    image.Sprite = sprite;
                    TansyTools.Instance.ApplyImgByConstantVal(sprite, image, IconSize, IconSize);
                });
                break;
            case not IdType.coin:
                if (piece.GetComponentInChildren<Image>(true) is { } other)
                    other.Sprite = null;
                piece.SetActive(false);
                break;
        }
        return piece;
    }

    private void FlyIcon(Transform icon, Vector3 aside) => _flyPrizeSequence!
        .Insert(0, icon.RotateTo(new Vector3(0f, 0f, -5f), 1))
        .Insert(0.2, icon.ShakePosition(0.2, 5f, 50, 4f, fadeOut: false))
        .Insert(0.5, icon.MoveTo(aside, 0.3).SetEase(Ease.OutExpo))
        .Insert(0.5, icon.RotateTo(Vector3.Zero, 0.3).SetEase(Ease.OutExpo))
        .Insert(0.8, icon.ScaleTo(0f, 0.8).SetEase(Ease.InOutSine))
        .Insert(0.8, icon.MoveTo(_endPosition!.Position, 0.8));
}
