namespace Vellaro.Match3.Datas;

// Login requests and their answers.

/// <summary>Also stored in the preferences, as JSON.</summary>
public class SLoginParam : SCommonParam
{
    public string? uid, city, loginType, nickName;
    public UserType uType;
    public string? icon, language, channelName, platform, deviceId, sdkDeviceId, accountId;
    public bool isLogin;
}

public class SLoginResult : SBaseResult
{
    public string? teamName;
    public int gid;
    public string? city, loginType, nickName, icon, language;
    public bool isNew;
    public UserTeamData? team;
    public UserPhotoProfile? avatar;
    public long systemTime;
    public string? platform, teamIcon, uid;
    public int userFire, fireCount;
    public long fireTime;
    public UserType uType;
    public string? channelName, opUid;
    public int receiveCup;
    public List<string>? countyBlackList;
    public int defeatedCount, currentWinCount, totalGameCount;
}

public class SServerInfoParam
{
    public string? appVersion;
}

public class SServerInfoResult : SBaseResult
{
    public string? ApiURL, EndUTCTime;
    public bool IsUpdating;
    public string? country;
    public byte forceUpdate;
    public string? imURL, region;
    public long systemTime;
    public string? version;
}

public class SVersionParam : SCommonParam
{
    public string? version;
}

public class SFirebaseTokenParam : SCommonParam
{
    public string? token;
}

public class SGetDeviceBindingParam : SCommonParam
{
    public string? deviceId;
}

public class SChangeDeviceParam : SCommonParam
{
    public string? deviceId;
}

public class SGetDeviceBindingResult : SBaseResult
{
    public string? uid, gid, device_id, nickName;
    public int coin, crown;
}

public class SFacebookBindResult : SBaseResult
{
    public bool isNew;
    public string? uid, gid, nickName;
    public int coin, crown;

    public override string ToString() => $"{isNew}\n{uid}\n{gid}\n{nickName}\n{coin}\n{crown}";
}
