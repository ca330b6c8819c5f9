using System.Text.Json;
using System.Text.Json.Nodes;

namespace Vellaro.Tools;

/// <summary>Uses the social network's kit.</summary>
public class EnFbAgent : BaseFbAgent
{
    private const string Picture = "picture.width(250).height(250)", NotReady = "Init Facebook SDK before using!", Cancelled = "User cancelled login";
    private const int PictureDays = 2, TokenDays = 7;

    private static readonly string[] Permissions = ["public_profile", "email", "gaming_profile", "user_friends", "gaming_user_picture"];

    private static ISocialKit Kit => VLSDKManager.Social;

    public override bool IsInitialized => Kit.IsInitialized;
    public override bool IsLogin => Kit.Token is { } token && token.Expires > Time.UtcNow || Kit.IsLoggedIn;

    public override void InitFacebook()
    {
        if (!Kit.IsInitialized)
            Kit.Init(OnFacebookInitComplete, OnHideOrrin);
        else
            KeepToken();
    }

    public override string GetTokenString() => Kit.IsLoggedIn ? Kit.Token?.Text ?? "" : "";

    public override void Login(Action<string>? onSuccess, Action<string>? onFailure)
    {
        if (!Kit.IsInitialized)
            Fail(NotReady);
        else if (IsLogin)
            onSuccess?.Invoke(Kit.Token?.UserId ?? "");
        else
            Kit.LogIn(Permissions, _ =>
            {
                if (Kit is { IsLoggedIn: true, Token: { } token })
                    onSuccess?.Invoke(token.UserId);
                else
                    Fail(Cancelled);
            });

        void Fail(string why)
        {
            VLDebug.LogWarning(why);
            onFailure?.Invoke(why);
        }
    }

    public override void GetMyInfo(Action<UserProfile>? onSuccess, Action? onFailure)
    {
        if (!IsLogin)
            onFailure?.Invoke();
        else if (Kit.Profile is { Name.Length: > 0, ImageURL.Length: > 0 } own)
        {
            if (own.UserID == "")
            {
                onFailure?.Invoke();
                return;
            }
            Profile.Init(own);
            onSuccess?.Invoke(Profile);
        }
        else if (Profile.IsComplete())
            onSuccess?.Invoke(Profile);
        else
            Kit.Ask($"me?fields=id,name,{Picture},email", GetTokenString(), reply =>
            {
                if (reply is { HasFailed: false, Text.Length: > 0 })
                {
                    Profile.Init(reply.Text);
                    onSuccess?.Invoke(Profile);
                    return;
                }
                Profile.UserID = Kit.Token?.UserId ?? "";
                VLDebug.LogError(reply.Error);
                onFailure?.Invoke();
            });
    }

    public override void GetMyProfilePicture(Action<string>? onSuccess, Action? onFailure)
    {
        if (!IsLogin)
            return;
        Kit.Ask($"me?fields={Picture}", Kit.Token?.Text ?? "", reply =>
        {
            if (!reply.HasFailed && UserProfile.PictureDataDeserializeToUrl(reply.Text) is not "" and var address)
            {
                Profile.ImageURL = address;
                CacheMyImageRefreshTime();
                onSuccess?.Invoke(address);
            }
            else
                onFailure?.Invoke();
        });
    }

    public override bool IsMyProfilePictureExpired() => IsOlder(ImageUrlCacheDateKey, PictureDays);
    public override bool IsAutoRefreshTokenExpired() => Kit.IsLoggedIn && IsOlder(TokenCacheDateKey, TokenDays);

    /// <summary>Friends already known are returned at once; the network's answer is then kept for the next time.</summary>
    public override void GetFriendsInfo(Action<List<UserProfile>?>? onComplete)
    {
        if (!IsLogin)
            return;
        var isKnown = Friends.Count > 0;
        if (isKnown)
            onComplete?.Invoke(Friends);
        Kit.Ask($"me/friends?fields=id,name,{Picture}", GetTokenString(), reply =>
        {
            if (reply.HasFailed || reply.Text == "")
            {
                VLDebug.LogError(reply.Error);
                onComplete?.Invoke(Friends);
            }
            else if (TakeFriends(reply.Text) && !isKnown)
                onComplete?.Invoke(Friends);
        });
    }

    public override void Logout() => Kit.LogOut();

    public override void ShareLink(string url, Action<bool>? onComplete)
    {
        if (string.IsNullOrEmpty(url))
            return;
        Kit.ShareLink(url, "", "", reply =>
        {
            if (reply.HasFailed)
                VLDebug.LogError($"ShareLink: {reply.Error}");
            else
                VLDebug.Log(reply.Text == "" ? "ShareLink success!" : reply.Text);
            onComplete?.Invoke(!reply.HasFailed);
        });
    }

    public override void Release() => (_userProfile, _friends) = (null, null);

    private void OnFacebookInitComplete()
    {
        if (!Kit.IsInitialized)
            return;
        Kit.Activate();
        KeepToken();
    }

    private static void OnHideOrrin(bool isGameShown) { }

    private void KeepToken()
    {
        if (IsAutoRefreshTokenExpired())
            Kit.RefreshToken(OnRefreshCurrentAccessToken);
    }

    private static void OnRefreshCurrentAccessToken(SocialReply result)
    {
        if (result.Error != "")
            VLDebug.LogError(result.Error);
        else if (result.IsCancelled)
            VLDebug.LogWarning("Failure: Access Token cancelled");
        else if (Kit.Token != null)
        {
            FbAdapterHelper.SetString(TokenCacheDateKey, FbAdapterHelper.GetCurrentDateString());
            VLDebug.Log("The access token is fresh");
        }
    }

    private static bool IsOlder(string key, int days) =>
        FbAdapterHelper.GetString(key) is var kept && (kept == "" || FbAdapterHelper.DateDiffDays(kept, FbAdapterHelper.GetCurrentDateString()) > days);

    /// <summary>False when the answer can't be read.</summary>
    private bool TakeFriends(string text)
    {
        try
        {
            if (JsonNode.Parse(text)!.AsObject()["data"] is { } data)
                _friends = [.. data.AsArray().OfType<JsonObject>().Where(friend => friend.ContainsKey("id")).Select(NewProfile)];
            return true;
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException or NullReferenceException)
        {
            VLDebug.LogError("GetFBFriends:" + e.Message);
            return false;
        }
    }

    private static UserProfile NewProfile(JsonObject data)
    {
        var profile = new UserProfile();
        profile.Take(data);
        return profile;
    }
}
