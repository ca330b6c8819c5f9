/*
 * Keeps one shop row that only this assembly can fill, with its raw type number also readable as
 * an enumeration.
 */
namespace Vellaro.Match3.Datas;

// An item in the shop.

public class ShopConfig
{
    public int id { get; internal set; }
    public int unlock { get; internal set; }
    public string? name { get; internal set; }
    public string? content { get; internal set; }
    public int price { get; internal set; }
    public int buy { get; internal set; }
    public int type { get; internal set; }
    /// <summary>
    /// A plain cast, so a number without a named member passes through.
    /// </summary>
    public ShopCommodityType e_type => (ShopCommodityType)type;
}
