namespace Vellaro.Tools;

/// <summary>Gives scripts access to the player's social account.</summary>
public class FacebookAdapter : Singleton<FacebookAdapter>
{
    private BaseFbAgent? _agent;

    public BaseFbAgent FbAgent => _agent ??= new EnFbAgent();
    public UserProfile Profile => FbAgent.Profile;
    public List<UserProfile> Friends => FbAgent.Friends;

    public void Init() => InitFacebook();
    public void InitFacebook() => FbAgent.InitFacebook();
    public bool IsLogin() => FbAgent.IsLogin;
    public string GetTokenString() => FbAgent.GetTokenString();
    public void Login(Action<string>? onSuccess, Action<string>? onFailure) => FbAgent.Login(onSuccess, onFailure);
    public void GetMyInfo(Action<UserProfile>? onSuccess, Action? onFailure) => FbAgent.GetMyInfo(onSuccess, onFailure);
    public void CacheMyImageRefreshTime() => FbAgent.CacheMyImageRefreshTime();
    public void GetMyProfilePicture(Action<string>? onSuccess, Action? onFailure) => FbAgent.GetMyProfilePicture(onSuccess, onFailure);
    public bool IsMyProfilePictureExpired() => FbAgent.IsMyProfilePictureExpired();
    public bool IsAutoRefreshTokenExpired() => FbAgent.IsAutoRefreshTokenExpired();
    public void GetFriendsInfo(Action<List<UserProfile>?>? onComplete) => FbAgent.GetFriendsInfo(onComplete);
    public void Logout() => FbAgent.Logout();

    public void ShareLink(string url, Action<bool>? onComplete)
    {
        if (!string.IsNullOrEmpty(url))
            FbAgent.ShareLink(url, onComplete);
    }

    public void Release() => FbAgent.Release();
}
