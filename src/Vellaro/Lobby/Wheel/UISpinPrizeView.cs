namespace Vellaro.Match3.Views;

/// <summary>The prize in a sector of a wheel.</summary>
public class UISpinPrizeView : Component
{
    [Field] public Image? _PrizeImage;
    [Field] public Label? _PrizeCount;
    [Field] public SceneObject? _cardView;

    /// <summary>Plays when the player has won it.</summary>
    public void Celebrate() => Sequence.Create()
        .Append(Transform.ScaleTo(1.5f, 0.18).SetEase(Ease.OutQuad)).Append(Transform.ScaleTo(1.2f, 0.14))
        .Append(Transform.ScaleTo(1.4f, 0.2)).Append(Transform.ScaleTo(1f, 0.5).SetEase(Ease.InOutSine)).BindTo(Object);

    public void Init(Datas.BaseCommodity spinCommodity)
    {
        if (!_PrizeImage.Alive())
            return;
        var (item, kind) = (ConfigResourceLoader.Instance.GetIdConfig(spinCommodity.id), Match3Util.GetIdType(spinCommodity.id));
        if (kind == IdType.Card && _cardView.Alive())
        {
            var card = Templates.Instantiate(_cardView, _PrizeImage.Transform);
            card.SetActive(true);
            card.GetComponent<UICardView>()?.Init(ConfigResourceLoader.Instance.GetCardConfig(spinCommodity.id));
            _PrizeImage.Enabled = false;
        }
        else if (item?.IconOf(spinCommodity.count) is { } icon)
            ConfigResourceLoader.Instance.LoadAssetAsync(_PrizeImage.Object, AssetType.ConfigImage, icon, sprite => _PrizeImage.Sprite = sprite);
        var count = spinCommodity.count;
        var text = count > 1 ? (kind == IdType.Card ? "x" : "") + count : kind switch
        {
            IdType.Firecount => item?.param ?? "",
            IdType.Firetime => TansyTools.Instance.GetDayTimeLeft(int.TryParse(item?.param, out var seconds) ? seconds : 0),
            _ => "",
        };
        if (_PrizeCount.Alive())
        {
            _PrizeCount.Text = text;
            _PrizeCount.Object.SetActive(text != "");
        }
    }
}
