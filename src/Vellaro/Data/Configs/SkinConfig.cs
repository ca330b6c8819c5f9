namespace Vellaro.Match3.Datas;

// A skin. A character's own look is a row too, with the skin id 100000 + 100 × card id.

public class SkinConfig
{
    public int id { get; internal set; }
    public string? skin_icon { get; internal set; }
    public string? prefab_name { get; internal set; }  // battle figure: "Role_" followed by this
    public string? name_id { get; internal set; }
    public string? description_id { get; internal set; }
    public string? skin_portrait { get; internal set; }
    public int card_id { get; internal set; }
    public string? item_icon { get; internal set; }
    public int skin_type { get; internal set; }
    public int skin_id { get; internal set; }  // key for look-ups
    public int param1 { get; internal set; }
    public string? param2 { get; internal set; }
    public string? param3 { get; internal set; }
    public string? heroSkill_id { get; internal set; }
    public int rate { get; internal set; }
    public string? frame { get; internal set; }
    public string? skin_description { get; internal set; }
    public string? skin_tips { get; internal set; }
    public int buy_type { get; internal set; }  // 1 and 3: for sale
    public int goods_id { get; internal set; }
    public SkinType e_skin_type => (SkinType)skin_type;
}

public enum SkinType { None, SubEnergy, AddSelfTime, SubOtherTime }

public enum SkinBuyType { Normal, Buy, Timing, Season }
