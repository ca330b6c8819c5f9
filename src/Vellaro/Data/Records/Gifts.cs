namespace Vellaro.Match3.Datas;

// Gift offers as the hall server sends them.

public class GetStageGiftPrizeParam : SCommonParam
{
    public int giftId;
}

public class GetGiftReturn
{
    public List<GiftData>? list;
    public List<GiftConfig>? param;

    /// <summary>Rows of goods_config for money that this player can't buy again.</summary>
    public List<int>? sold;
}

public class GetTriggerGiftReturn
{
    public GiftData? gift;
}

public class GiftData
{
    public bool multi;
    public GiftDataItem? gift;
    public List<GiftDataItem>? multiGift;
    public int triggerType;  // a GiftDefines.Type
    public int receiveStage;
    public long cdTime, endTime;
    public string? icon;
    public int priority;  // lowest first
    public int trigger;  // a GiftDefines.Trigger
    public string? forceTime, forceMatch;
    public List<GiftData>? specialGift;

    /// <summary>Takes over newer data about the same offer: buttons and open windows hold this object. False if it is another
    /// offer.</summary>
    public bool Update(GiftData now)
    {
        var (held, sent) = (Items(), now.Items());
        if (triggerType != now.triggerType || !held.Select(item => item.id).SequenceEqual(sent.Select(item => item.id)))
            return false;
        foreach (var (item, newer) in held.Zip(sent))
            Fields.Copy(newer, item);
        (now.gift, now.multiGift) = (gift, multiGift);
        Fields.Copy(now, this);
        return true;
    }

    private List<GiftDataItem> Items() => [.. (multiGift ?? []).Prepend(gift).OfType<GiftDataItem>()];
}

public class GiftDataItem
{
    public int id;
    public string? name, productId;
    public List<BaseCommodity>? rewardList;
    public int limit;
    public string? showPrice, discount;
    public int stage, buyTimes;
    public string? bkg, title;
    public List<GiftPartical>? particleEffects;
    public int fetchType;
    public string? fetchParam;
}

public class GiftPartical
{
    public int key;
    public string? value;
}

public class GiftParam
{
    public string? Service, Method, uid;
    public short gid;
    public int type;
}

public class FilterContentData
{
    public int type;
    public List<string>? value;
}
