/*
 * Keeps tallies of a battle, mostly in pairs for the two sides. The Add methods that serve both
 * sides ask whose turn it is at the moment of the call, so an event must be reported before the
 * turn passes on. All dictionary tallies go through Count, which creates a dictionary on its first
 * event. Fields without an Add method are not changed by this class.
 */
namespace Vellaro.Match3;

/// <summary>What both sides did in one battle, for the settlement. "User" is this device's side.</summary>
public class BattleStoredData
{
    /// <summary>A merged special piece counts as the two it was made from.</summary>
    private static readonly Dictionary<ItemType, ItemType[]> Parts = new()
    {
        [ItemType.Bomb] = [ItemType.Bomb],
        [ItemType.HRocket] = [ItemType.HRocket],
        [ItemType.VRocket] = [ItemType.VRocket],
        [ItemType.Lightning] = [ItemType.Lightning],
        [ItemType.Cross] = [ItemType.Cross],
        [ItemType.HVRocket] = [ItemType.HRocket, ItemType.VRocket],
        [ItemType.DoubleBomb] = [ItemType.Bomb, ItemType.Bomb],
        [ItemType.DoubleLightning] = [ItemType.Lightning, ItemType.Lightning],
        [ItemType.HRocketLightning] = [ItemType.HRocket, ItemType.Lightning],
        [ItemType.VRocketLightning] = [ItemType.VRocket, ItemType.Lightning],
        [ItemType.HRocketBomb] = [ItemType.HRocket, ItemType.Bomb],
        [ItemType.VRocketBomb] = [ItemType.VRocket, ItemType.Bomb],
        [ItemType.BombLightning] = [ItemType.Bomb, ItemType.Lightning],
        [ItemType.DoubleCross] = [ItemType.Cross, ItemType.Cross],
        [ItemType.HVRocketCross] = [ItemType.HRocket, ItemType.Cross],
        [ItemType.BombCross] = [ItemType.Bomb, ItemType.Cross],
        [ItemType.LightningCross] = [ItemType.Lightning, ItemType.Cross],
    };

    public int UserSkillCount;
    public int OtherSkillCount;
    public int UserEnergyCount;
    public int OtherEnergyCount;
    /// <summary>
    /// The dictionaries are null until something is counted, and then hold only the keys that
    /// occurred. Readers must allow for both a null dictionary and a missing key.
    /// </summary>
    public Dictionary<MatchType, int>? UserSpecialCreateDict;
    public Dictionary<MatchType, int>? OtherSpecialCreateDict;
    public Dictionary<ItemType, int>? UserSpecialExplodeDict;
    public Dictionary<ItemType, int>? OtherSpecialExplodeDict;
    public Dictionary<FXType, int>? UserEvaluateDict;
    public Dictionary<FXType, int>? OtherEvaluateDict;
    public Dictionary<int, int>? UserExpressionDict;
    public Dictionary<ColorType, int>? ColorIndependentlyDict;
    public Dictionary<ItemType, int>? SpecialIndependentlyDict;
    public Dictionary<MatchCountType, int>? UserMatchCountDict;
    public Dictionary<MatchCountType, int>? OtherMatchCountDict;
    public int UserAvailableMove;
    public int OtherAvailableMove;
    public int UserTotalExtraCount;
    public int OtherTotalExtraCount;
    public int UserExtraMove;
    public int OpExtraMove;
    public bool IsUserPerks1Used;
    public bool IsUserPerks2Used;
    public bool IsOtherPerks1Used;
    public bool IsOtherPerks2Used;
    public bool IsUserPerks3Used;
    public bool IsOtherPerks3Used;
    public bool IsUserPerks4Used;
    public bool IsOtherPerks4Used;
    public int TimeupCount;
    public int MissCount;
    /// <summary>
    /// Set when this object is constructed, in local time, so the moment of creation decides the
    /// start time.
    /// </summary>
    public DateTime BattleStartTime = Time.UtcNow.LocalDateTime;

    /// <summary>
    /// Evaluated anew at each use; nothing remembers the side between calls.
    /// </summary>
    private static bool IsUser => NetService.Instance.IsSelfTurn();

    /// <summary>
    /// The choice between the sides yields a reference to the field itself, so that Count can put a
    /// new dictionary into it.
    /// </summary>
    public void AddSpecialCreate(MatchType matchType) =>
        Count(ref IsUser ? ref UserSpecialCreateDict : ref OtherSpecialCreateDict, matchType);

    public void AddSpecialExplode(ItemType itemType)
    {
        // HVRocket adds one HRocket and one VRocket, and DoubleBomb adds two to Bomb. A type
        // missing from Parts, such as Crown, adds nothing.
        foreach (var part in Parts.GetValueOrDefault(itemType, []))
            Count(ref IsUser ? ref UserSpecialExplodeDict : ref OtherSpecialExplodeDict, part);
    }

    public void AddEvaluate(FXType fxType) => Count(ref IsUser ? ref UserEvaluateDict : ref OtherEvaluateDict, fxType);
    /// <summary>
    /// Not tied to the turn: an expression counts for the user even while the other side plays.
    /// </summary>
    public void AddUserExpression(int expId) => Count(ref UserExpressionDict, expId);

    /// <summary>
    /// Shapes are grouped by size: TL and Line5 both count as Match5. Square falls to the default
    /// and is still counted, under the key None.
    /// </summary>
    public void AddMatchCount(MatchType matchType) => Count(ref IsUser ? ref UserMatchCountDict : ref OtherMatchCountDict, matchType switch
    {
        MatchType.Line3 => MatchCountType.Match3,
        MatchType.Line4V or MatchType.Line4H => MatchCountType.Match4,
        MatchType.TL or MatchType.Line5 => MatchCountType.Match5,
        _ => MatchCountType.None,
    });

    public void AddAvailableMove()
    {
        if (IsUser)
            UserAvailableMove++;
        else
            OtherAvailableMove++;
    }

    /// <summary>Always counted in the leading device's colours.</summary>
    public void AddColorIndependentlyCount(ColorType colorType)
    {
        if (!IsUser)
            return;
        // The two sides' colours are swapped on the device that does not lead: Color1 is counted
        // as Color2 and the reverse, while Color3 stays as it is.
        if (!NetService.Instance.IsLeader)
            colorType = colorType switch
            {
                ColorType.Color1 => ColorType.Color2,
                ColorType.Color2 => ColorType.Color1,
                _ => colorType,
            };
        Count(ref ColorIndependentlyDict, colorType);
    }

    /// <summary>
    /// Unlike AddSpecialExplode, this does not split merged pieces: DoubleBomb adds one under
    /// DoubleBomb itself. Calls during the other side's turn are ignored.
    /// </summary>
    public void AddSpecialIndependentlyCount(ItemType itemType)
    {
        if (IsUser)
            Count(ref SpecialIndependentlyDict, itemType);
    }

    private static void Count<T>(ref Dictionary<T, int>? counts, T key) where T : notnull
    {
        // The assignment reaches the caller's field only because the parameter is passed by
        // reference.
        counts ??= [];
        // A missing key reads as 0, so the first event stores 1.
        counts[key] = counts.GetValueOrDefault(key) + 1;
    }
}
