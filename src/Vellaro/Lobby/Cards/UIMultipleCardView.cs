namespace Vellaro.Match3.Views;

/// <summary>A character's card as a fan of copies, with their count.</summary>
public class UIMultipleCardView : MonoBase
{
    [Field] private SceneObject? _cardViewPrefab;
    [Field] private UIRect? _countTextPanel;
    [Field] private Label? _countText;
    [Field] private UIClickInfoView? _clickInfoView;
    [Field] private Button? btnClick;
    [Field] private UIRect? _panel;
    [Field] private Label? _bottomCountTxt;
    [Field] private float _maxDegree = 30f;
    [Field] private float _minDegree = 7f;
    [Field] private float _distance = 1.2f;
    [Field] private int _maxCount = 8;
    [Field] private Vector2 _cardCountPos = new(95f, 142f);

    private readonly List<UICardView> _cards = [];

    public int CardCount;
    public int ItemId;
    public Action<int, int>? OnClickInfo;
    public CardConfig? cardConfigData;

    public void Init(CardConfig cardConfig, Vector3 pos, int cardCount, bool showTip, float tipScale, bool bottomCount, int maxCount)
    {
        (cardConfigData, ItemId, CardCount, _maxCount) = (cardConfig, cardConfig.id, cardCount, maxCount);
        Transform.Position = pos;
        Clear();
        var shown = Math.Clamp(cardCount, 1, Math.Max(1, maxCount));
        var step = shown == 1 ? 0f : Math.Min(_minDegree, _maxDegree / (shown - 1));
        for (var i = 0; i < shown; i++)
            Add(pos, (shown - 1) * 0.5f * step - step * i, !showTip);
        ShowCount(bottomCount);
        if (showTip && btnClick.Alive())
        {
            btnClick.Object.SetActive(true);
            btnClick.RemoveAllListeners();
            btnClick.Clicked += () => _clickInfoView?.showClickInfo(ItemId, CardCount, tipScale);
        }
    }

    public void ShowSkill() => CallLua("ShowSkill", cardConfigData);

    /// <summary>The badge is attached to the last copy and must not be destroyed with it.</summary>
    private void Clear()
    {
        if (_countTextPanel.Alive())
            _countTextPanel.SetParent(Transform, false);
        foreach (var card in _cards.Where(card => card.Alive()))
            EngineObject.Destroy(card.Object);
        _cards.Clear();
    }

    /// <summary>Places a copy on a circle around a point below, so that an upright copy is at `pos`.</summary>
    private void Add(Vector3 pos, float degrees, bool isButton)
    {
        if (!_cardViewPrefab.Alive())
            return;
        var copy = Templates.Instantiate(_cardViewPrefab, _panel);
        copy.SetActive(true);
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180f);
        copy.Transform.LocalScale = Vector3.One;
        copy.Transform.LocalEuler = new Vector3(0f, 0f, degrees);
        copy.Transform.Position = pos + new Vector3(-sin, cos - 1f, 0f) * _distance;
        var card = copy.GetComponent<UICardView>()!;
        card.OnClickCard = (_, _) => OnClickInfo?.Invoke(ItemId, CardCount);
        card.Init();
        card.Init(cardConfigData, CardCount, isButton);
        _cards.Add(card);
    }

    private void ShowCount(bool isBelow)
    {
        if (_countTextPanel.Alive() && _countText.Alive() && _cards.Count > 0)
        {
            _countText.Text = CardCount.ToString();
            _countTextPanel.SetParent(_cards[^1].Transform, false);
            _countTextPanel.AnchoredPosition = _cardCountPos;
            _countTextPanel.SetAsLastSibling();
            _countTextPanel.Object.SetActive(!isBelow);
        }
        if (_bottomCountTxt.Alive())
        {
            _bottomCountTxt.Text = $"x{CardCount}";
            _bottomCountTxt.Object.SetActive(isBelow);
        }
    }
}
