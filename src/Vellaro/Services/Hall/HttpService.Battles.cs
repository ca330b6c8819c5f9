using System.Text.Json;
using Failed = System.Action<int, string>;

namespace Vellaro.Match3.Services;

// Requests that lead into a battle.
public partial class HttpService
{
    public IHttpTask? BattleSignup(SBattleSignupParam param, Action<SBattleSignupResult?>? onSuccess, Action<int, RErrCode?>? onFail,
        HttpRetryType type) =>
        Ask("MatchService", "applyMatch", param, onSuccess,
            new OnHallFailure((code, message) => onFail?.Invoke(code, ReadRefusal(message))), new() { Retry = type });

    public IHttpTask? RequestCancelSearch(Action? onSuccess, Failed? onFail) =>
        Ask("UserService", "cancelMatch", new SCommonParam(), onSuccess, onFail);

    public IHttpTask? RequestLocalBattleInitInfo(SBattleSignupParam param, Action<SLocalInitInfoResult?>? onSuccess, Failed? onFail,
        HttpRetryType type) =>
        Ask("MatchMoreService", "getMatchBattleInitInfo", param, onSuccess, onFail, new() { Retry = type });

    public void RequestLocalBattleStart(string roomNo, Action? onSuccess, Failed? onFail) =>
        Ask("MatchMoreService", "dealMatchStartInfo", new SLocalStartParam { roomNo = roomNo }, onSuccess, onFail);

    public void RequestTutorialResult(SFinishTutorialParam param, Action<SFinishTutorialResult?>? onSuccess, Failed? onFail = null) =>
        Ask("MatchService", "matchTrainSettle", param, onSuccess, onFail);

    private static RErrCode? ReadRefusal(string message)
    {
        try
        {
            return Json.Read<RErrCode>(message);
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
