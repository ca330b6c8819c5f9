namespace Vellaro.Match3.Datas;

// A character.

public class CardConfig
{
    public int id { get; set; }
    public int sort { get; set; }
    public int unlock { get; set; }
    public int grade { get; set; }
    public string? grade_name { get; set; }
    public int star { get; set; }
    public string? official_name { get; set; }
    public int group { get; set; }
    public int charge { get; set; }
    public string? icon { get; set; }
    public string? skill_icon { get; set; }
    public string? icon_lock { get; set; }
    public int price { get; set; }
    public int threeprice { get; set; }
    public int price_type { get; set; }
    public int cooldown { get; set; }  // seconds
    public int release { get; set; }
    public string? person { get; set; }
    public string? purchase_title_icon { get; set; }
    public string? purchase_desc { get; set; }
    public string? name { get; set; }
    public string? replace_name { get; set; }
    public string? nickname { get; set; }
    public string? unlock_background { get; set; }
    public string? unlock_name { get; set; }
    public int onecard { get; set; }
    public int fivecard { get; set; }
    public int sealone { get; set; }
    public int sealfive { get; set; }
    public int cardQuality { get; set; }  // level that limits are checked against
    public int unlock_buy { get; set; }
    public string? unlock_key { get; set; }
    public string? skill_info { get; set; }
    public UnlockType e_unlock => (UnlockType)unlock;
    public CardGradeType e_grade => (CardGradeType)grade;
    public PriceType e_price_type => (PriceType)price_type;
}

public enum UnlockType
{
    /// <summary>Not shown until owned.</summary>
    UnlockVisible,
    /// <summary>Shown locked.</summary>
    UnlockShadow,
}

public enum CardGradeType { Copper, Silver, Gold, Diamonds, Legend }

public enum PriceType { PartCoin = 1, Coin, Cash, Ad }
