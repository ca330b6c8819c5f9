/*
 * Shows the chances of random draws, either as a list of boxes with their cards or as a page for
 * the wheels. `SetUp` hands its parameter to `OpenView`, which shows one page, hides the other and
 * fills it: boxes from the config, wheels through the script. With "refresh" the pages stay as
 * they are and the script alone is called.
 */
using System.Globalization;

namespace Vellaro.Match3.Views;

/// <summary>The chances of all random draws: one page for boxes, one for the wheels.</summary>
public class UIRateView : PopupWindow
{
    [Field] public RateBoxItem? _rateItem;
    [Field] public SpinRateItem? _spinRateItem;
    [Field] public Transform? _content, _spinContent;

    public override void SetUp(object? param, bool isPositive)
    {
        Init(isPositive);
        OpenView(param as string);
    }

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

    /// <summary>Each box, followed by the cards it can contain.</summary>
    public void ShopPageRate()
    {
        // Goes backwards, as removing a child shifts those after it. The template may sit among
        // the rows and has to survive, since `AddRow` copies it.
        for (var i = _content!.ChildCount - 1; i >= 0; i--)
            if (_content.GetChild(i).Object is var row && row != _rateItem!.Object)
                EngineObject.DestroyNow(row);
        foreach (var box in ConfigResourceLoader.Instance.GetRateConfigs() ?? [])
        {
            // A box has no chance of its own. Its cards do: "8.3%" is formatted anew from 0.083,
            // and text that is no number is shown unchanged.
            AddRow().Init(box.id, "", true);
            foreach (var card in box.rate ?? [])
                AddRow().Init(card.cardId, Chance(card.rate ?? ""), false);
        }
    }

    public void RefreshShopRate() => CallLua("RefreshShopRate");
    public void SpinPageView() => CallLua("SpinPageView");

    /// <summary>The table has them as "8.3%".</summary>
    private static string Chance(string rate) => double.TryParse(rate.TrimEnd('%'), NumberStyles.Float, CultureInfo.InvariantCulture, out var percent)
        ? LocalNumbers.Percent(percent / 100, 1) : rate;

    private RateBoxItem AddRow()
    {
        var row = Templates.Instantiate(_rateItem!, _content);
        row.Object.SetActive(true);
        return row;
    }
}
