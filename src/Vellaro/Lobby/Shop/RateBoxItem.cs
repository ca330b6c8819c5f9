/*
 * Fills one row of the chances page: `Init` shows one of two panels, puts a single item in it,
 * smaller for a card than for a box, and writes the chance for cards only.
 */
namespace Vellaro.Match3.Views;

/// <summary>A box, or a card with its chance.</summary>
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
