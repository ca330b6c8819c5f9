using Vellaro.Match3.Datas;
using Vellaro.Match3.Managers;

namespace Vellaro.Match3.Views;

/// The chances of everything that is drawn: a page for boxes, one for the wheels.
public class UIRateView : PopupWindow
{
    [Field] public RateBoxItem? _rateItem;
    [Field] public SpinRateItem? _spinRateItem;
    [Field] public Transform? _content, _spinContent;

    public void OpenView(string? isShop)
    {
        if (isShop == "refresh")
        {
            RefreshShopRate();
            return;
        }
        var isBoxes = isShop == "shop";
        _content!.Parent!.Object.SetActive(isBoxes);
        _spinContent!.Parent!.Object.SetActive(!isBoxes);
        if (isBoxes)
            ShopPageRate();
        else
            SpinPageView();
        CallLua("ShowTab", isBoxes);
    }

    /// Each box, and below it the cards that it can hold.
    public void ShopPageRate()
    {
        for (var i = _content!.ChildCount - 1; i >= 0; i--)
            if (_content.GetChild(i).Object is var row && row != _rateItem!.Object)
                EngineObject.DestroyNow(row);
        foreach (var box in ConfigResourceLoader.Instance.GetRateConfigs() ?? [])
        {
            AddRow().Init(box.id, "", true);
            foreach (var card in box.rate ?? [])
                AddRow().Init(card.cardId, card.rate ?? "", false);
        }
    }

    public void RefreshShopRate() => CallLua("RefreshShopRate");
    public void SpinPageView() => CallLua("SpinPageView");

    private RateBoxItem AddRow()
    {
        var row = Templates.Instantiate(_rateItem!, _content);
        row.Object.SetActive(true);
        return row;
    }
}

/// A box, or a card with its chance.
public class RateBoxItem : Component
{
    private const float CardScale = 0.7f;

    [Field] public SceneObject? _boxPanel, _itemPanel;
    [Field] public Label? _countTxt;
    [Field] public RewardItemView? _boxItem, _cardItem;

    public void Init(int id, string rate, bool isBox)
    {
        _boxPanel!.SetActive(isBox);
        _itemPanel!.SetActive(!isBox);
        (isBox ? _boxItem : _cardItem)!.SetDataAll(new BaseCommodity { count = 1, id = id }, null, isBox ? 1f : CardScale, false, false, false, null);
        if (!isBox)
            _countTxt!.Text = $"x1: {rate}";
    }
}

/// A wheel's name, or a prize of it with its chance.
public class SpinRateItem : Component
{
    private const float Scale = 0.7f;

    [Field] public Label? _rateTxt, _spinIdxText;
    [Field] public RewardItemView? _cardItem;
    [Field] public SceneObject? _itemPanel, _textPanel;

    public void Init(int id, int count, string rate)
    {
        _textPanel!.SetActive(false);
        _cardItem!.SetDataAll(new BaseCommodity { count = count, id = id }, null, Scale, false, true, false, null);
        _rateTxt!.Text = rate;
    }

    public void InitText(int type, int index)
    {
        _itemPanel!.SetActive(false);
        switch ((SpinType)type)
        {
            case SpinType.SuperSpin:
                _spinIdxText!.Text = $"等级{index} 超级转盘概率：";
                break;
            case SpinType.NormalSpin:
                _spinIdxText!.Text = $"等级{index}普通转盘概率：";
                break;
            case SpinType.None:
                _textPanel!.SetActive(false);
                break;
        }
    }

    public void InitTipText(string txt)
    {
        _itemPanel!.SetActive(false);
        _spinIdxText!.Text = txt;
    }
}
