namespace Vellaro.Match3.Views;

/// <summary>A wheel's name, or one of its prizes with its chance.</summary>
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
