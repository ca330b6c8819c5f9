using System.Text.Json.Serialization;

namespace Vellaro.Match3.Datas;

/// <summary>Constants for gift offers.</summary>
public static class GiftDefines
{
    public static class Type
    {
        public const int
            Daily = 10001, Stage = 10002, Select = 10003, Tear = 10004, Ice = 10005, Skin = 10006,
            Season_Login = 10007, Season_Stage = 10008, Act_Login = 10009, Act_State = 10010,
            Daily_State = 10011, Rank = 10012, Grow = 10013,
            // Offers that the lobby builds itself.
            Perks = 910011, Double = 910012, Banner = 910013, LocalSelect = 910014;
    }

    /// <summary>When an offer's rules are checked.</summary>
    public static class Trigger
    {
        public const int BackHome = 1, Login = 2, Select = 3, Activity = 4, BattleEnd = 5;
    }

    public static class TriggerContent
    {
        public const int
            Cup = 1, Onfire = 2, CoinMin = 3, BattleFail = 4, SeasonOpen = 5, ActOpen = 6,
            PerksCount = 7, CardCount = 8, Login = 9, Tear = 10, GamePlayed = 11, GameWin = 12;
    }

    public static class FilterConditionType
    {
        public const int PayLevel = 1, CardGrade = 2, CupSection = 3;
    }

    public static class GiftState
    {
        public const int None = 0, Open = 1, Close = 2;
    }
}

/// <summary>A rule that makes the server create an offer.</summary>
public class GiftConfig
{
    [JsonInclude] public int id { get; internal set; }
    [JsonInclude] public int type { get; internal set; }
    [JsonInclude] public int trigger { get; internal set; }
    /// <summary>Conditions, "kind:value|kind:value".</summary>
    [JsonInclude] public string? trigger_content { get; internal set; }
    /// <summary>Lowest first.</summary>
    [JsonInclude] public int priority { get; internal set; }
    /// <summary>Filters, "kind:value,value|..."; empty for none.</summary>
    public string? filter_content { get; set; }
}

/// <summary>One condition of <see cref="GiftConfig.trigger_content"/>.</summary>
public interface TriggerContent
{
    int type { get; set; }
    int value { get; set; }
}

public class TriggerContentImpl : TriggerContent
{
    public int type { get; set; }
    public int value { get; set; }
}

/// <summary>A row of a generic offer. Scripts change it through <see cref="CommonGiftConfig"/>.</summary>
public class ICommonGiftConfig
{
    public int id { get; internal set; }
    public string? product_id { get; internal set; }
    public string? price { get; internal set; }
    public string? name { get; internal set; }
}

public class CommonGiftConfig(ICommonGiftConfig config)
{
    public int id { get => config.id; set => config.id = value; }
    public string? productId { get => config.product_id; set => config.product_id = value; }
    public string? price { get => config.price; set => config.price = value; }
    public string? name { get => config.name; set => config.name = value; }
}
