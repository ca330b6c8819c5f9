/*
 * Fills the row of one pack with its price, count and name, and lays out cards of the perk beside
 * each other. `GetData` picks the pack by index, wires the button and then calls `Init`, which
 * creates the cards. A click only reports back through `OnbuyProp` or `OnNoCoin`, which the
 * creator of the row sets.
 */
namespace Vellaro.Match3.Views;

/// <summary>One pack, showing some of its contents.</summary>
public class UIBuyPropsItem : MonoBase
{
    [Field] public UIPropsItem? _UIPropsItem;
    [Field] public SceneObject? _propTopLeft, _countTextPanel;
    [Field] public Label? _propName, _propPrice, _countText;
    [Field] public Button? _BuyButton;
    [Field] public Transform? Transforma;
    [Field] public float _maxDegree = 30f, _minDegree = 7f, _distance = 1.2f;
    [Field] public int _maxCount = 8;
    [Field] public Vector2 _cardCountPos = new(50f, 61f);

    public int CardCount, _selfPrize;

    /// <summary>The middle of the row, in the world.</summary>
    public Vector3 _pos;

    public Action<int, CommodityType>? OnbuyProp;
    public Action? OnNoCoin;
    public CommodityType CommodityType;

    public void GetData(PropConfig propConfig, int cardCount, int index)
    {
        (CommodityType, var count, _selfPrize) = index == 0
            ? (CommodityType.Five_item, propConfig.item1_count, propConfig.item1_price)
            : (CommodityType.Twenty_item, propConfig.item2_count, propConfig.item2_price);
        UIExpView.OnClick(_BuyButton, () =>
        {
            // Checked at the click, so coins gained or spent since the row was made count. A sum
            // equal to the price is enough.
            if (HttpService.Instance.LoginResult?.team?.coin < _selfPrize)
                OnNoCoin?.Invoke();
            else
                OnbuyProp?.Invoke(propConfig.id, CommodityType);
        });
        _propTopLeft.OrNone()?.SetActive(index == 1);
        Write(_countText, $"{count}");
        Write(_propPrice, $"{_selfPrize}");
        Write(_propName, TansyTools.Instance.GetLocalizedString(ConfigResourceLoader.Instance.GetIdConfig(propConfig.id)?.localizeKey ?? ""));
        Init(propConfig, cardCount);
    }

    /// <summary>Lays the cards out in a row, closer together towards the ends.</summary>
    public void Init(PropConfig propConfig, int cardCount)
    {
        CardCount = cardCount;
        _countTextPanel.OrNone()?.SetActive(cardCount > 1);
        if (!_UIPropsItem.Alive() || !Transforma.Alive())
            return;
        _pos = Transforma.Position;
        var count = Math.Clamp(cardCount, 1, _maxCount);
        // The whole row never spans more than `_maxDegree`: with the defaults, 5 cards get min(7,
        // 30 / 4) = 7 degrees each, 8 cards 30 / 7, about 4.3. A single card has no gap, and would
        // divide by zero.
        var step = count > 1 ? MathF.Min(_minDegree, _maxDegree / (count - 1)) : 0f;
        UIPropsItem? last = null;
        for (var i = 0; i < count; i++)
        {
            last = Templates.Instantiate(_UIPropsItem.Object, Transform).GetComponent<UIPropsItem>()!;
            // Five cards get 14, 7, 0, -7 and -14 degrees. The sine is subtracted, so the first
            // card lies furthest left, at 1.2 * sin 14°, about 0.29 from the middle.
            var degrees = (count - 1) * step / 2f - i * step;
            last.Transform.Position = _pos - new Vector3(_distance * MathF.Sin(degrees * MathF.PI / 180f), 0f, 0f);
            last.Object.SetActive(true);
            last.Init();
            last.Init(propConfig, 0);
        }
        if (cardCount <= 1 || _countTextPanel.OrNone()?.Rect is not { } panel)
            return;
        // The panel hangs on the last card, so its position is set after the change of parent, to
        // which it is relative.
        panel.SetParent(last!.Transform);
        panel.AnchoredPosition = _cardCountPos;
    }

    private static void Write(Label? label, string text)
    {
        if (label.Alive())
            label.Text = text;
    }
}
