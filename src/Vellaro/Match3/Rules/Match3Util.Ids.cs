/*
 * Maps numeric ids to kinds and answers small questions about cards, perks, names and versions.
 * `GetIdType` searches the ranges in `IdRanges`, whose two ends are both included, while
 * `GetBoxType` looks up the id's config first and maps the type found there through `BoxTypes`.
 * Ids that match nothing give a default value, in some methods with a log entry.
 */
namespace Vellaro.Match3.Utilities;

/// <summary>Item types by id, and small helpers for the lobby.</summary>
public static partial class Match3Util
{
    private static readonly (int From, int To, IdType Type)[] IdRanges =
    [
        (1, 1, IdType.coin), (2, 3, IdType.Firecount), (4, 4, IdType.Spin), (5, 5, IdType.SuperSpin), (6, 11, IdType.Firetime),
        (15, 15, IdType.Spin), (22, 22, IdType.MonthlyCard), (23, 23, IdType.ProtectCard), (25, 25, IdType.SpinStar),
        (101, 199, IdType.Card), (201, 299, IdType.Perks), (501, 599, IdType.SpecialItem), (900, 998, IdType.Expression),
        (1001, 9998, IdType.Stickers), (20001, 29999, IdType.Box), (100001, 148999, IdType.CardSkin), (172001, 172030, IdType.Medal),
    ];

    private static readonly Dictionary<int, BoxType> BoxTypes = new()
    {
        [2] = BoxType.CardsBigBox,
        [5] = BoxType.CardBlind,
        [6] = BoxType.StickersBox,
        [32] = BoxType.PropBox,
    };

    private static readonly HashSet<int> CancellableCards = [106, 107, 110, 112, 113, 123, 136, 139, 143, 145];

    /// <summary>
    /// Without a matching range `Find` returns a default tuple, so id 12 gives the `IdType` with
    /// the value 0. The ranges don't overlap, so their order doesn't matter.
    /// </summary>
    public static IdType GetIdType(int id) => Array.Find(IdRanges, r => id >= r.From && id <= r.To).Type;

    public static FireCountType GetFireCountType(int id) => id switch
    {
        2 => FireCountType.FiveFire,
        3 => FireCountType.TenFire,
        _ => FireCountType.None,
    };

    public static BoxType GetBoxType(int id)
    {
        // An id without config and a config type missing from `BoxTypes` both end in the warning
        // below.
        if (ConfigResourceLoader.Instance.GetIdConfig(id) is { } config && BoxTypes.TryGetValue(config.type, out var type))
            return type;
        VLDebug.LogWarning($"NO Box Id Defined! -> {id}");
        return BoxType.None;
    }

    /// <summary>Without a minimum and maximum grade, any card will do.</summary>
    public static bool IsCardBetweenGradeLimit(int cardId, int min, int max)
    {
        if (min <= 0 && max == min)
            return true;
        var quality = ConfigResourceLoader.Instance.GetCardConfig(cardId)?.cardQuality ?? 0;
        // A maximum below 1 means no upper limit: (2, 0) accepts quality 2 and up. A card without
        // config counts as quality 0.
        return quality >= min && (max < 1 || quality <= max);
    }

    public static bool IsFreePerks(int perksId)
    {
        if (!Enum.IsDefined((PerksType)perksId))
            VLDebug.LogError($"NO Perks Id Defined! -> {perksId}");
        // An undefined id is only logged above; it still gets here and gives false.
        return (PerksType)perksId is PerksType.Hammer or PerksType.Shuffle;
    }

    public static bool CheckCardCancel(int cardId) => CancellableCards.Contains(cardId);

    /// <summary>
    /// Takes the last six characters, or the whole id if it is shorter: "ab123456" gives
    /// "Guest123456".
    /// </summary>
    public static string GetDefaultNickName(string? userId) =>
        string.IsNullOrEmpty(userId) ? "" : $"Guest{userId[Math.Max(0, userId.Length - 6)..]}";

    public static string GetAppVersion() => App.Version;
    /// <summary>
    /// Keeps the first two parts, so "1.4.2" becomes "1.4".
    /// </summary>
    public static string GetVersionCode() => string.Join('.', App.Version.Split('.').Take(2));

    public static void MatchInfo2InitInfo()
    {
        if (ScriptModules.AskInstance("Game/Model/ModelManager", model => model.CallFunc<MatchInfo>("GetMatchInfo")) is { } match)
            NetService.Instance.InitBattleInfo(match);
    }
}
