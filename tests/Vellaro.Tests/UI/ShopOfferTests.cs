using Vellaro.Match3.Datas;
using Vellaro.Match3.Views;

namespace Vellaro.Tests.UI;

public sealed class ShopOfferTests : IDisposable
{
    private readonly SceneObject _root = new("offer");

    public void Dispose() => EngineObject.DestroyNow(_root);

    /// <summary>Offers that can be bought once, several times or without limit, and those sold out.</summary>
    [Theory]
    [InlineData(1, 0, "once")]
    [InlineData(1, 1, "sold")]
    [InlineData(3, 2, "often")]
    [InlineData(3, 3, "sold")]
    [InlineData(0, 8, "once")]
    public void An_offer_shows_the_button_for_how_often_it_can_be_bought(int limit, int bought, string shown)
    {
        var view = _root.AddComponent<UIShopMultipleView>();
        (view.BuyBtn, view._buyTimesBtn, view.PurchasedImg) = (Child<Button>("once"), Child<Button>("often"), Child<Button>("sold").Object);
        view.Init(new ShopCommodity { limit = limit, buyCount = bought, money = 10 });
        Assert.Equal([shown], _root.Transform.Children.Where(c => c.Object.ActiveSelf).Select(c => c.Object.Name));
    }

    /// <summary>Goods other than cards do not fly anywhere, but the purchase still ends.</summary>
    [Fact]
    public void Every_purchase_reports_its_end_once()
    {
        var (single, several) = (_root.AddComponent<UIShopSingleView>(), _root.AddComponent<UIShopMultipleView>());
        var ends = 0;
        foreach (var view in (UIShopProductBaseView[])[single, several])
        {
            view.OnfinishBuy = () => ends++;
            view.MaskBuyBtn = new SceneObject("mask", _root.Transform);
            view.Init(new ShopCommodity { limit = 1 });
            view.BuySuccess(new SPurchaseCommodityResult { productList = [new Commodity { id = 203, count = 5 }] });
            GameLoop.Steps(2);
            Assert.False(view.MaskBuyBtn.ActiveSelf);
        }
        Assert.Equal(2, ends);
    }

    private T Child<T>(string name) where T : Component, new() => new SceneObject(name, _root.Transform).AddComponent<T>();
}
