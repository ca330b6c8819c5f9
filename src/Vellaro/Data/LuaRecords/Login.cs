/*
 * Exposes the Lua tables for signing in: the login reply with its team and avatar, account
 * binding, the player's balances, server information and the list of configuration files. Callers
 * receive a record built on a table reference and read properties, which LuaRecord turns into
 * lookups by property name. The types share no state and, apart from the nested team, avatar and
 * configuration items, do not refer to one another. The same key can have different types in
 * different records, gid for example, so values can't always be passed across without conversion.
 */
namespace Vellaro.Match3.LuaDatas;

/// <summary>
/// The other results here derive from LuaRecord directly and not from this type, so code and cipher
/// can't be read through them.
/// </summary>
public class SCommonResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int code { get => Read<int>(); set => Write(value); }
    public string? cipher { get => Read<string?>(); set => Write(value); }
}

public class SLoginResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public string? teamName { get => Read<string?>(); set => Write(value); }
    /// <summary>
    /// A number here, but text in SGetDeviceBindingResult and SFacebookBindResult; comparing the
    /// two needs a conversion.
    /// </summary>
    public int gid { get => Read<int>(); set => Write(value); }
    public string? city { get => Read<string?>(); set => Write(value); }
    public string? loginType { get => Read<string?>(); set => Write(value); }
    public string? nickName { get => Read<string?>(); set => Write(value); }
    public string? icon { get => Read<string?>(); set => Write(value); }
    public string? language { get => Read<string?>(); set => Write(value); }
    public bool isNew { get => Read<bool>(); set => Write(value); }
    /// <summary>
    /// Optional, so check for null before reading team values. The login record also has teamName,
    /// teamIcon and teamLevel of its own, which writes to this nested table do not change.
    /// </summary>
    public UserTeamData? team { get => Read<UserTeamData?>(); set => Write(value); }
    /// <summary>
    /// The picture sits one level down, as avatar.avatar, because the nested record uses the same
    /// key again. The icon key is separate and is not updated from here.
    /// </summary>
    public UserPhotoProfile? avatar { get => Read<UserPhotoProfile?>(); set => Write(value); }
    public long systemTime { get => Read<long>(); set => Write(value); }
    public string? platform { get => Read<string?>(); set => Write(value); }
    public string? teamIcon { get => Read<string?>(); set => Write(value); }
    public string? uid { get => Read<string?>(); set => Write(value); }
    public int userFire { get => Read<int>(); set => Write(value); }
    public int fireCount { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// The same three fire keys appear in SUserInfo and SInitInfoResult. A write goes to the table
    /// behind this record, so other tables holding these keys need their own update.
    /// </summary>
    public long fireTime { get => Read<long>(); set => Write(value); }
    /// <summary>
    /// The stored number becomes the enum: 0 gives Guest and 1 gives Facebook. A number such as 2
    /// would have no name, so a switch over this needs a default branch.
    /// </summary>
    public UserType uType { get => Read<UserType>(); set => Write(value); }
    public string? channelName { get => Read<string?>(); set => Write(value); }
    public string? opUid { get => Read<string?>(); set => Write(value); }
    public int receiveCup { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// The spelling is the key the scripts must use; correcting it here alone would make the
    /// property look up a different key.
    /// </summary>
    public LuaList<string>? countyBlackList { get => Read<LuaList<string>?>(); set => Write(value); }
    public int defeatedCount { get => Read<int>(); set => Write(value); }
    public int currentWinCount { get => Read<int>(); set => Write(value); }
    public int totalGameCount { get => Read<int>(); set => Write(value); }
    public int payLevel { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// An int, unlike the long systemTime and fireTime, so assigning either of those to it takes an
    /// explicit cast.
    /// </summary>
    public int payTime { get => Read<int>(); set => Write(value); }
    public int payGameCount { get => Read<int>(); set => Write(value); }
    public int likeNum { get => Read<int>(); set => Write(value); }
    public int teamLevel { get => Read<int>(); set => Write(value); }
}

/// <summary>
/// The names with underscores are the table keys themselves. Changing them to C# style, create_time
/// to CreateTime for instance, would break the link with the scripts even though the code still
/// compiles.
/// </summary>
public class UserTeamData(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public string? create_time { get => Read<string?>(); set => Write(value); }
    public int t_level { get => Read<int>(); set => Write(value); }
    public string? element_id { get => Read<string?>(); set => Write(value); }
    public string? extend_info { get => Read<string?>(); set => Write(value); }
    public long tid { get => Read<long>(); set => Write(value); }
    /// <summary>
    /// Text, like create_time, so it has to be parsed before any arithmetic or comparison with the
    /// numeric times elsewhere.
    /// </summary>
    public string? level_time { get => Read<string?>(); set => Write(value); }
    public string? uid { get => Read<string?>(); set => Write(value); }
    public int g_level { get => Read<int>(); set => Write(value); }
    public int help_others { get => Read<int>(); set => Write(value); }
    public int max_cup { get => Read<int>(); set => Write(value); }
    public int g_help { get => Read<int>(); set => Write(value); }
    public int g_star { get => Read<int>(); set => Write(value); }
    public int g_score { get => Read<int>(); set => Write(value); }
    public int g_cup { get => Read<int>(); set => Write(value); }
    public long coin { get => Read<long>(); set => Write(value); }
    public int match_level { get => Read<int>(); set => Write(value); }
    public string? imGroupId { get => Read<string?>(); set => Write(value); }
}

public class UserPhotoProfile(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public string? avatar { get => Read<string?>(); set => Write(value); }
    public string? avatarFrame { get => Read<string?>(); set => Write(value); }
}

/// <summary>
/// Its eight keys also exist in SInitInfoResult with the same types, but the classes share no base
/// beyond LuaRecord. Moving a newer balance from one to the other therefore means assigning
/// property by property, and a key added to one does not appear in the other.
/// </summary>
public class SUserInfo(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public LuaList<CardCommodity>? card { get => Read<LuaList<CardCommodity>?>(); set => Write(value); }
    public LuaList<BaseCommodity>? item { get => Read<LuaList<BaseCommodity>?>(); set => Write(value); }
    public int cup { get => Read<int>(); set => Write(value); }
    public int maxCup { get => Read<int>(); set => Write(value); }
    public int userFire { get => Read<int>(); set => Write(value); }
    public int fireCount { get => Read<int>(); set => Write(value); }
    public long fireTime { get => Read<long>(); set => Write(value); }
    public long coin { get => Read<long>(); set => Write(value); }
}

public class SGetDeviceBindingResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public string? uid { get => Read<string?>(); set => Write(value); }
    public string? gid { get => Read<string?>(); set => Write(value); }
    public string? device_id { get => Read<string?>(); set => Write(value); }
    public string? nickName { get => Read<string?>(); set => Write(value); }
    public int coin { get => Read<int>(); set => Write(value); }
    public int crown { get => Read<int>(); set => Write(value); }
}

/// <summary>
/// Shares uid, gid, nickName, coin and crown with SGetDeviceBindingResult, but has isNew in place
/// of device_id. The two are unrelated types, so shared handling needs separate overloads or a
/// copy.
/// </summary>
public class SFacebookBindResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public bool isNew { get => Read<bool>(); set => Write(value); }
    public string? uid { get => Read<string?>(); set => Write(value); }
    public string? gid { get => Read<string?>(); set => Write(value); }
    public string? nickName { get => Read<string?>(); set => Write(value); }
    public int coin { get => Read<int>(); set => Write(value); }
    public int crown { get => Read<int>(); set => Write(value); }
}

public class SServerInfoResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public string? ApiURL { get => Read<string?>(); set => Write(value); }
    /// <summary>
    /// Text, whereas systemTime is a long; the two can't be compared until this one is parsed and
    /// both are in the same unit.
    /// </summary>
    public string? EndUTCTime { get => Read<string?>(); set => Write(value); }
    public bool IsUpdating { get => Read<bool>(); set => Write(value); }
    public string? country { get => Read<string?>(); set => Write(value); }
    /// <summary>
    /// A byte and not a flag like IsUpdating, so it holds 0 to 255 and has to be compared with a
    /// number.
    /// </summary>
    public byte forceUpdate { get => Read<byte>(); set => Write(value); }
    public string? imURL { get => Read<string?>(); set => Write(value); }
    public string? region { get => Read<string?>(); set => Write(value); }
    public long systemTime { get => Read<long>(); set => Write(value); }
    public string? version { get => Read<string?>(); set => Write(value); }
}

/// <summary>
/// Groups the items with a root and a version. Nothing here joins root with an item's path, so
/// whoever builds the full location has to take care of separators.
/// </summary>
public class SConfigResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public LuaList<SConfigItem>? items { get => Read<LuaList<SConfigItem>?>(); set => Write(value); }
    public string? root { get => Read<string?>(); set => Write(value); }
    public string? version { get => Read<string?>(); set => Write(value); }
}

public class SConfigItem(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public string? name { get => Read<string?>(); set => Write(value); }
    /// <summary>
    /// Carried as plain text. C# string equality is case-sensitive, so a computed hash must use the
    /// same letter case to match.
    /// </summary>
    public string? md5 { get => Read<string?>(); set => Write(value); }
    public string? path { get => Read<string?>(); set => Write(value); }
}
