/*
 * Presents the Lua tables for teams: team details, members, the reply to creating a team, card
 * help and the player and team rankings. The result types hold the outer table and lead through
 * lists or nested records to the entries, and every read or write goes to the key named by the
 * property. Records that describe the same team repeat its keys instead of sharing a base class.
 * Across them tid is a long wherever it occurs, while gid may be an int, a short or text, which
 * makes tid the simpler value to match records on.
 */
namespace Vellaro.Match3.LuaDatas;

/// <summary>
/// Fifteen of these keys recur in SGetTeamItemsResult. A key added for both has to be declared
/// twice, and code written for one type does not accept the other.
/// </summary>
public class TeamInfoResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    /// <summary>
    /// A stored count, not the length of a list; this record has no member list to check it
    /// against.
    /// </summary>
    public int item_count { get => Read<int>(); set => Write(value); }
    public int weekStar { get => Read<int>(); set => Write(value); }
    public int totalStar { get => Read<int>(); set => Write(value); }
    public int gid { get => Read<int>(); set => Write(value); }
    public int t_type { get => Read<int>(); set => Write(value); }
    public int team_limit { get => Read<int>(); set => Write(value); }
    public string? t_desc { get => Read<string?>(); set => Write(value); }
    public string? t_city { get => Read<string?>(); set => Write(value); }
    public int t_check { get => Read<int>(); set => Write(value); }
    public long tid { get => Read<long>(); set => Write(value); }
    public int seasonStar { get => Read<int>(); set => Write(value); }
    public string? t_name { get => Read<string?>(); set => Write(value); }
    public int lastSeasonStar { get => Read<int>(); set => Write(value); }
    public string? t_icon { get => Read<string?>(); set => Write(value); }
    public string? t_language { get => Read<string?>(); set => Write(value); }
    public int weekGiveCards { get => Read<int>(); set => Write(value); }
}

/// <summary>
/// Differs from TeamInfoResult in three ways: it adds the member list, lacks weekGiveCards and
/// narrows gid to a short.
/// </summary>
public class SGetTeamItemsResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int item_count { get => Read<int>(); set => Write(value); }
    public int weekStar { get => Read<int>(); set => Write(value); }
    public int totalStar { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// The key is singular although it holds the whole list. item_count is stored separately, so
    /// adding or removing a member does not change it; loop over the list itself and not up to the
    /// count.
    /// </summary>
    public LuaList<TeamListMember>? item { get => Read<LuaList<TeamListMember>?>(); set => Write(value); }
    /// <summary>
    /// A short, so it holds -32768 to 32767. Copying the int gid from TeamInfoResult needs a cast,
    /// and an unchecked cast wraps outside that range: 40000 would become -25536.
    /// </summary>
    public short gid { get => Read<short>(); set => Write(value); }
    public int t_type { get => Read<int>(); set => Write(value); }
    public int team_limit { get => Read<int>(); set => Write(value); }
    public string? t_desc { get => Read<string?>(); set => Write(value); }
    public string? t_city { get => Read<string?>(); set => Write(value); }
    public int t_check { get => Read<int>(); set => Write(value); }
    public long tid { get => Read<long>(); set => Write(value); }
    public int seasonStar { get => Read<int>(); set => Write(value); }
    public string? t_name { get => Read<string?>(); set => Write(value); }
    public int lastSeasonStar { get => Read<int>(); set => Write(value); }
    public string? t_icon { get => Read<string?>(); set => Write(value); }
    public string? t_language { get => Read<string?>(); set => Write(value); }
}

/// <summary>
/// Repeats the team's tid, so a member can be matched to its team without the enclosing result. The
/// avatar record is optional and separate from icon.
/// </summary>
public class TeamListMember(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public string? uid { get => Read<string?>(); set => Write(value); }
    public int help { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// Free text and not an enum, so the compiler can't catch a misspelt role in a comparison.
    /// </summary>
    public string? role { get => Read<string?>(); set => Write(value); }
    public int star { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// Kept apart from help under its own key; neither is computed from the other.
    /// </summary>
    public int helpOthers { get => Read<int>(); set => Write(value); }
    public string? city { get => Read<string?>(); set => Write(value); }
    public int level { get => Read<int>(); set => Write(value); }
    public string? nickName { get => Read<string?>(); set => Write(value); }
    public string? icon { get => Read<string?>(); set => Write(value); }
    public long tid { get => Read<long>(); set => Write(value); }
    public int cup { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// Shows what the table held at the moment of the read. It changes when something writes the
    /// key, so a screen that stays open has to read it again.
    /// </summary>
    public bool online { get => Read<bool>(); set => Write(value); }
    public UserPhotoProfile? avatar { get => Read<UserPhotoProfile?>(); set => Write(value); }
}

/// <summary>
/// Holds two optional views, data and team, which overlap in gid, tid and uid. Check the one you
/// use for null, since one being present does not prove that the other is.
/// </summary>
public class SCreateTeamResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public SCreateTeamResponseData? data { get => Read<SCreateTeamResponseData?>(); set => Write(value); }
    public SCreateTeamResponseTeam? team { get => Read<SCreateTeamResponseTeam?>(); set => Write(value); }
}

public class SCreateTeamResponseData(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    /// <summary>
    /// Text here, while SCreateTeamResponseTeam has gid as an int; compare tid instead, or convert
    /// first.
    /// </summary>
    public string? gid { get => Read<string?>(); set => Write(value); }
    public long tid { get => Read<long>(); set => Write(value); }
    public string? uid { get => Read<string?>(); set => Write(value); }
    public string? name { get => Read<string?>(); set => Write(value); }
    public string? city { get => Read<string?>(); set => Write(value); }
    /// <summary>
    /// Text, so a string comparison puts "10" before "9"; parse it before ordering or testing a
    /// minimum.
    /// </summary>
    public string? level { get => Read<string?>(); set => Write(value); }
    public string? icon { get => Read<string?>(); set => Write(value); }
    public int check { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// A number like check, not a bool, so a condition has to compare it explicitly.
    /// </summary>
    public int open { get => Read<int>(); set => Write(value); }
    public string? info { get => Read<string?>(); set => Write(value); }
    public string? language { get => Read<string?>(); set => Write(value); }
    public string? Service { get => Read<string?>(); set => Write(value); }
    /// <summary>
    /// Service and Method begin with a capital, unlike their neighbours. Lua treats method as
    /// another key, so the case has to stay.
    /// </summary>
    public string? Method { get => Read<string?>(); set => Write(value); }
}

/// <summary>
/// Shares several keys with UserTeamData but not always their types: t_level is text here and an
/// int there, and coin is an int here and a long there. Copying between the two therefore needs
/// parsing for one and a range check for the other direction of coin.
/// </summary>
public class SCreateTeamResponseTeam(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int gid { get => Read<int>(); set => Write(value); }
    public long tid { get => Read<long>(); set => Write(value); }
    public string? uid { get => Read<string?>(); set => Write(value); }
    public int coin { get => Read<int>(); set => Write(value); }
    public string? t_level { get => Read<string?>(); set => Write(value); }
    public int g_level { get => Read<int>(); set => Write(value); }
    public int g_help { get => Read<int>(); set => Write(value); }
    public int g_star { get => Read<int>(); set => Write(value); }
    public int g_score { get => Read<int>(); set => Write(value); }
    public int help_others { get => Read<int>(); set => Write(value); }
    public string? sign_day { get => Read<string?>(); set => Write(value); }
    public string? tools { get => Read<string?>(); set => Write(value); }
}

/// <summary>
/// Wraps the list in a table of its own, so the scripts have to pass a table with a cardList key
/// and not the bare array.
/// </summary>
public class TeamHelpCardData(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public LuaList<TeamHelpCardItem>? cardList { get => Read<LuaList<TeamHelpCardItem>?>(); set => Write(value); }
}

public class TeamHelpCardItem(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int count { get => Read<int>(); set => Write(value); }
    public int id { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// Text, unlike the numeric id and count, so it can't serve as a list position without parsing.
    /// </summary>
    public string? index { get => Read<string?>(); set => Write(value); }
}

/// <summary>
/// Has the same shape as TeamRanksResult but different entries, and its own updateTime, so the age
/// of one ranking says nothing about the other.
/// </summary>
public class PlayerRanksResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public LuaList<ResultPlayerRank>? rankList { get => Read<LuaList<ResultPlayerRank>?>(); set => Write(value); }
    public long updateTime { get => Read<long>(); set => Write(value); }
}

/// <summary>
/// One row mixes the player (uid, nick_name, u_icon) with the team (tid and the t_ keys). It has no
/// rank number, so the order of rankList is the only position it carries.
/// </summary>
public class ResultPlayerRank(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int item_count { get => Read<int>(); set => Write(value); }
    public int gid { get => Read<int>(); set => Write(value); }
    public int t_type { get => Read<int>(); set => Write(value); }
    public int team_limit { get => Read<int>(); set => Write(value); }
    public string? t_desc { get => Read<string?>(); set => Write(value); }
    public string? t_city { get => Read<string?>(); set => Write(value); }
    public long tid { get => Read<long>(); set => Write(value); }
    public int t_check { get => Read<int>(); set => Write(value); }
    public string? uid { get => Read<string?>(); set => Write(value); }
    public string? u_icon { get => Read<string?>(); set => Write(value); }
    public string? t_name { get => Read<string?>(); set => Write(value); }
    /// <summary>
    /// Written with an underscore here but as nickName in TeamListMember; each spelling reads a
    /// different key.
    /// </summary>
    public string? nick_name { get => Read<string?>(); set => Write(value); }
    public int g_star { get => Read<int>(); set => Write(value); }
    public string? t_icon { get => Read<string?>(); set => Write(value); }
    public int g_score { get => Read<int>(); set => Write(value); }
    public string? t_language { get => Read<string?>(); set => Write(value); }
    public int g_cup { get => Read<int>(); set => Write(value); }
    public UserPhotoProfile? avatar { get => Read<UserPhotoProfile?>(); set => Write(value); }
}

public class TeamRanksResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public LuaList<ResultTeamRank>? rankList { get => Read<LuaList<ResultTeamRank>?>(); set => Write(value); }
    public long updateTime { get => Read<long>(); set => Write(value); }
}

/// <summary>
/// Describes a team without any player keys. Its points are in score, where a player row has
/// g_score, so sorting code can't be shared without choosing the key by type.
/// </summary>
public class ResultTeamRank(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int item_count { get => Read<int>(); set => Write(value); }
    public int score { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// Text here but an int in ResultPlayerRank, so linking a player row to its team row by gid
    /// needs a conversion.
    /// </summary>
    public string? gid { get => Read<string?>(); set => Write(value); }
    public string? t_name { get => Read<string?>(); set => Write(value); }
    public int t_type { get => Read<int>(); set => Write(value); }
    public int team_limit { get => Read<int>(); set => Write(value); }
    public string? t_desc { get => Read<string?>(); set => Write(value); }
    public string? t_icon { get => Read<string?>(); set => Write(value); }
    public string? t_language { get => Read<string?>(); set => Write(value); }
    public string? t_city { get => Read<string?>(); set => Write(value); }
    public int t_check { get => Read<int>(); set => Write(value); }
    public long tid { get => Read<long>(); set => Write(value); }
}
