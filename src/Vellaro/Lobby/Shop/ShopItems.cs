namespace Vellaro.Match3.Views;

/// <summary>The month card among the offers; driven by its script.</summary>
public class UIShopBuyMonthCardItem : MonoBase
{
    [Field] public SceneObject? _redPoint;
    [Field] public Label? _monthCardMoneyText;
    [Field] public Button? _btnBuy;

    public string _product_Id = "";
    public int _goods_Id;
}
