using LoginRecord = Vellaro.Match3.LuaDatas.SLoginResult;

namespace Vellaro.Match3.Services;

public partial class HttpService
{
    private const long Day = 86_400_000;
    /// <summary>The servers only know phones.</summary>
    private const string Platform = "Android";
    /// <summary>Accounts created up to this time (in milliseconds) count as early ones.</summary>
    private const long LastEarlyAccount = 1_632_758_399_999;

    public void UserLogin(SLoginParam param, Action<LoginRecord>? onSuccess, Action<int, string>? onFailed)
    {
        if (LuaLoginSyncData?.data != null)
        {
            HandleUserLogin(onSuccess, onFailed, 200, "");
            return;
        }
        AddCallback(onSuccess, onFailed, OnResponseGetUserInfoMatch, nameof(OnResponseGetUserInfoMatch));
        CallLuaWithParams("SendRequestGetUserInfoMatch",
        [
            App.Region, (int)param.uType, App.Language, Platform, TansyTools.DeviceId, param.isLogin,
        ]);
    }

    private void OnResponseGetUserInfoMatch(HttpServiceCallback callback, int code, string errorMsg)
    {
        RemoveFromCallbackDict(nameof(OnResponseGetUserInfoMatch), callback);
        var onFailure = callback.OnFailure as Action<int, string>;
        if (code == (int)HTTPResultCode.SUCCESS)
        {
            HandleUserLogin(callback.OnSuccess as Action<LoginRecord>, onFailure, code, errorMsg);
            return;
        }
        VLDebug.LogWarningFormat("OnResponseGetUserInfoMatch Error:{0}\n{1}", code, errorMsg);
        onFailure?.Invoke(code, errorMsg);
    }

    /// <summary>Runs at the end of every login. The account's flags apply to this login only.</summary>
    private void HandleUserLogin(Action<LoginRecord>? onSuccess, Action<int, string>? onFailure, int code, string errorMsg)
    {
        StopPlayTime();
        bool isNew;
        int payLevel;
        try
        {
            LoginResult = LoadLuaData<LoginRecord>("GetUserInfoData")
                ?? throw new InvalidOperationException("the scripts hold no login record");
            isNew = LoginResult.isNew;
            payLevel = LoginResult.payLevel;
            SetAccountFlags(LoginResult);
        }
        catch (Exception e) when (e is InvalidOperationException or InvalidCastException)
        {
            VLDebug.LogError("HandleUserLogin: " + e.Message);
            onFailure?.Invoke(code, errorMsg);
            return;
        }
        PlayerAgents.Tell(agent => agent.SetPayLevel(payLevel));
        onSuccess?.Invoke(LoginResult);

        var (uid, nickName) = (LoginResult.uid ?? "", LoginResult.nickName ?? "");
        PlayerAgents.Tell(agent => agent.SetUserId(uid));
        if (isNew)
        {
            PlayerAgents.Tell(agent => agent.Create(uid, nickName));
            StartCountingPlayTime();
        }
        PlayerAgents.Tell(agent => agent.Login(uid, nickName, isNew, _userCreateTime));
        if (Is1DayUser)
            ReportPlayTime();
    }

    private void SetAccountFlags(LoginRecord login)
    {
        (IsLateUser, Is1DayUser, Is2DayUser, Is7DayUser, ShowInter) = (true, false, false, false, true);
        if (login.team is { } team)
        {
            _ = long.TryParse(team.create_time, out _userCreateTime);
            var age = TansyTools.Instance.GetTimeStamp(false) - _userCreateTime;
            IsLateUser = _userCreateTime > LastEarlyAccount;
            Is1DayUser = age < Day;
            Is2DayUser = age < 2 * Day;
            Is7DayUser = age < 7 * Day;
        }
        if (login.countyBlackList is { } regions && regions.IndexOf(App.Region) != -1)
            ShowInter = false;
    }
}
