namespace Vellaro.Match3.Services;

/// <summary>An outside party that needs to know the player: the store, ads, analytics, crash reports.</summary>
public interface IPlayerAgent
{
    void SetUserId(string uid) { }
    void SetPayLevel(int level) { }
    void Create(string uid, string nickName) { }
    void Login(string uid, string nickName, bool isNew, long createTime) { }
}

/// <summary>These agents. If one of them fails, the others aren't affected.</summary>
public static class PlayerAgents
{
    public static List<IPlayerAgent> All { get; } = [new Reports(), new Purse(), new Films()];

    public static void Tell(Action<IPlayerAgent> news)
    {
        foreach (var agent in All)
        {
            try
            {
                news(agent);
            }
            catch (Exception e)
            {
                VLDebug.LogWarning(e.Message);
            }
        }
    }

    private sealed class Reports : IPlayerAgent
    {
        public void SetUserId(string uid) => EnSDK.Mobile.SetUserId(uid);
        public void Create(string uid, string nickName) => ThinkingDataManager.Instance.Create(uid, nickName);
        public void Login(string uid, string nickName, bool isNew, long createTime) =>
            ThinkingDataManager.Instance.Login(uid, nickName, isNew, createTime);
    }

    private sealed class Purse : IPlayerAgent
    {
        public void SetPayLevel(int level) => VLIAPManager.Instance.PayLevel = level;
    }

    private sealed class Films : IPlayerAgent
    {
        public void SetUserId(string uid) => VLADManager.Instance.SetUserId(uid);
    }
}
