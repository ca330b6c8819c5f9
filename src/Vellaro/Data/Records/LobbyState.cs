namespace Vellaro.Match3.Datas;

// What the lobby knows about the player when it opens, and the flags it keeps while it runs.

public class SInitInfoParam : SCommonParam
{
    public string? language;
}

public class SInitInfoResult : SBaseResult
{
    public bool modeUserStatus, modeStatus;
    public int modeLimit;  // cups that unlock the daily special mode
    public long modeUpdateTime;
    public List<int>? modeList;
    public int cup, maxCup, userFire;
    public long coin;
    private int _fireCount;
    private long _fireTime;

    // The fire state is kept in the login record once there is one.
    public int fireCount
    {
        get => Login?.fireCount ?? _fireCount;
        set
        {
            _fireCount = value;
            if (Login is { } login)
                login.fireCount = value;
        }
    }

    public long fireTime
    {
        get => Login?.fireTime ?? _fireTime;
        set
        {
            _fireTime = value;
            if (Login is { } login)
                login.fireTime = value;
        }
    }

    private static LuaDatas.SLoginResult? Login => HttpService.GetInstance()?.LoginResult;

    public int subscribeReceiveState, drawLotteryCount, drawLotteryRemainCount, drawLotteryLuckyCount;
    public SPurchaseCommodityResult? product;
    public List<CardCommodity>? card;  // the player's characters
    public List<BaseCommodity>? item;  // the player's perks
    public List<SpinCommodity>? spin;  // prizes of the normal wheel
    public List<SpinCommodity>? superSpin;  // prizes of the super wheel
    public UserExpression? userExpression;
    public MonthlyCard? monthlyCard;
    public MonthlyCardData? monthlyCardData;
    public ProtectionCard? protectionCard;
    public List<SpinModel>? spins;  // spins held, one entry per kind
    public WheelFilms? wheelFilms;
    public FilmsLeft? filmsLeft;
    public List<StickersCommodity>? stickers;
    public BookCompensation? compensation;
    public List<string>? receiveStickers;
    public SignInfo? sign;
    public int freePerksBuyStatus;
    public List<CommonRewardItemData>? commonRewardList;
    public int stickerLevel;
    public bool stickerUnlock;
}

/// <summary>The videos that earn a spin: how many are left today, and when the next one is available.</summary>
public class WheelFilms
{
    public int left;
    public long next;
}

/// <summary>How many more videos can relight the fire or wake a character today. Days are the server's.</summary>
public class FilmsLeft
{
    public int fire, wakings;
}

public class RSpecialUnlock : SBaseResult
{
    public bool modeUserStatus, modeStatus;
    public int modeLimit;
    public long modeUpdateTime;
    public List<int>? modeList;
}

public class UserExpression
{
    public List<BaseCommodity>? expressionList, choiceExpressionList;
}

/// <summary>Which offers exist and which were shown since the app started.</summary>
public class ActiveState
{
    public bool haveLoginGift, haveSelectCardGift, haveStageGift, beShowLoginGift, beShowSelectCardGift;
    public bool beShowStageGift, beShowbackGift, beShowGrandTotal, haveGrandTotal, beShowGrandTotalDefualt;
    public bool haveGrandTotalDefualt, beShowOnfireWatchView, beShowRichMan, havaRichMan, beShowSuperSale;
    public bool havaSuperSale, haveTearCardGift, haveBigRGift, FristShowDoubleGift, FristShowLocalIceGift;
}

public class OnFireType
{
    public bool countOnfire, timeOnfire, PlayOnfire;
}

public class LadderInfo
{
    public int cup, status;
}

public class IconSortConfig
{
    public int id, make_id, show_where, show_line, show_limit;
}
