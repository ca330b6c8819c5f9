using System.Globalization;

namespace Vellaro.Match3.Managers;

/// <summary>What this device remembers of the player's day and of the lobby's own offers, which run once each, for ten minutes.</summary>
public class UserGiftLocalManager : Singleton<UserGiftLocalManager>
{
    private const string GamesPlayed = "gift_game_played", GiftDay = "gift_day", TriggerId = "gift_trigger_id", SelectShow = "gift_select_show";
    private const string Double = "db", Ice = "lci", Select = "lsl", PerksTime = "perks_pkg_time";
    private const long OfferLength = 600_000, PastItsEnd = 660_000;
    private const int PerksCups = 500, PerksGoods = 50907, PerksOfEach = 5;

    private static readonly string[] DailyCounts =
        [GamesPlayed, SelectShow, "UpCupLevelGiftView", "friend_send_coins_tip", "ad_bonus_redPoint", "card_fusion_day_tip"];

    public List<PerksType> perks =
    [
        PerksType.ExplodeColumn, PerksType.Detonator, PerksType.Teleport, PerksType.GemMaker, PerksType.MiniWand, PerksType.Cleopatra,
        PerksType.Bomb, PerksType.Lightning,
    ];

    public int OpenPerksGiftViewCounter;

    // The stored values, under the names that scripts know.
    public int showDoubleGift { get => State(Double); set => SetState(Double, value); }
    public int lci_showGift { get => State(Ice); set => SetState(Ice, value); }
    public int lsl_showGift { get => State(Select); set => SetState(Select, value); }
    public long dbEndTime => End(Double);
    public long lci_endTime => End(Ice);
    public long lsl_endTime => End(Select);
    public int db_buy_big => GetDBBuyState("big");
    public int db_buy_small => GetDBBuyState("small");
    public int refreshTime => Preferences.GetInt(GiftDay);

    private static long Now => TansyTools.Instance.GetTimeStamp();

    /// <summary>Starts over on a new day.</summary>
    public void Init()
    {
        if (!NewDay.HasCome(GiftDay))
            return;
        Preferences.SetInt(TriggerId, -1);
        foreach (var count in DailyCounts)
            Preferences.SetInt(count, 0);
        LocalDataManager.Instance.ResetAdCardTimes();
    }

    public int GetUserGamePlayed() => Preferences.GetInt(GamesPlayed);
    public void SetUserGamePlayed() => Preferences.SetInt(GamesPlayed, GetUserGamePlayed() + 1);

    /// <summary>The priority of the last login offer shown today; -1 before the first.</summary>
    public int GetLocalTrigger() => Preferences.GetInt(TriggerId, -1);
    public void SetLocalTrigger(int trigger) => Preferences.SetInt(TriggerId, trigger);

    public int GetShowSelectState() => Preferences.GetInt(SelectShow);
    public void SetShowSelectState(int state) => Preferences.SetInt(SelectShow, state);

    // States are values of GiftDefines.GiftState. The setters for end times take the start time; 0 clears the end.
    public int GetDoubleGiftState() => State(Double);
    public void SetDoubleGiftState(int state) => SetState(Double, state);
    public long GetDBEndTime() => End(Double);
    public void SetDBEndTime(long start) => SetEnd(Double, start);
    public int GetLocalIceGiftState() => State(Ice);
    public void SetLocalIceGiftState(int state) => SetState(Ice, state);
    public long GetLCIEndTime() => End(Ice);
    public void SetLCIEndTime(long start) => SetEnd(Ice, start);
    public int GetLcSelectGiftState() => State(Select);
    public void SetLcSelectGiftState(int state) => SetState(Select, state);
    public long GetLcSelectEndTime() => End(Select);
    public void SetLcSelectEndTime(long start) => SetEnd(Select, start);

    /// <summary>Whether the "big" or "small" part of the double offer was bought.</summary>
    public int GetDBBuyState(string type) => Preferences.GetInt(BuyKey(type));
    public void SetDBBuyState(string type, int value) => Preferences.SetInt(BuyKey(type), value);

    // What ends when it is sold.
    public void EndDoubleGift() => Close(Double);
    public void EndLocalIceGift() => Close(Ice);
    public void EndLcSelectGift() => Close(Select);
    public void EndPerksGift() => SetPerksGiftViewTime(Now - PastItsEnd, true);

    public GiftData GetPerksGiftData()
    {
        var start = GetPerksGiftViewTime();
        return new()
        {
            triggerType = GiftDefines.Type.Perks,
            icon = "pkg_btn_perks",
            endTime = (start == 0 ? Now : start) + OfferLength,
            gift = new()
            {
                id = PerksGoods,
                productId = "pkg499" + Defines.ShopItemId.Suffix,
                bkg = "pkg_bg_perks",
                title = "pkg_title_perks",
                buyTimes = 1,
                rewardList = perks.ConvertAll(perk => new BaseCommodity { id = (int)perk, count = PerksOfEach }),
            },
        };
    }

    public long GetPerksGiftViewTime() => Number(PerksTime);

    /// <summary>Keeps the first start time unless `forceUpdate` is set.</summary>
    public void SetPerksGiftViewTime(long time, bool forceUpdate)
    {
        if (forceUpdate || !Preferences.HasKey(PerksTime))
            SetNumber(PerksTime, time);
    }

    /// <summary>False for ten minutes after the first check with enough trophies.</summary>
    public bool IsPerksGiftViewDateExpire()
    {
        var start = GetPerksGiftViewTime();
        if (start == 0 && HttpService.Instance.LoginResult?.team?.max_cup >= PerksCups)
        {
            SetPerksGiftViewTime(start = Now, false);
            OpenPerksGiftViewCounter--;
        }
        return start == 0 || Now - start >= OfferLength;
    }

    private static int State(string offer) => Preferences.GetInt(offer + "_state");
    private static void SetState(string offer, int state) => Preferences.SetInt(offer + "_state", state);
    private static long End(string offer) => Number(offer + "_endTime");
    private static void SetEnd(string offer, long start) => SetNumber(offer + "_endTime", start == 0 ? 0 : start + OfferLength);

    private static void Close(string offer)
    {
        SetEnd(offer, 0);
        SetState(offer, GiftDefines.GiftState.Close);
    }

    private static string BuyKey(string type) => type == "big" ? "db_buy_big" : "db_buy_small";

    private static long Number(string key) => long.TryParse(Preferences.GetString(key, "0"), out var number) ? number : 0;
    private static void SetNumber(string key, long value) => Preferences.SetString(key, value.ToString(CultureInfo.InvariantCulture));
}
