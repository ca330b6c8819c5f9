namespace Vellaro.Tools;

/// <summary>Grants access to the player's social account: never stored, never logged.</summary>
public sealed record SocialToken(string Text, DateTimeOffset Expires, string UserId)
{
    public override string ToString() => $"token of {UserId}";
}

public sealed record SocialProfile(string UserID, string Name, string Email, string ImageURL);

/// <summary>A link that brought the player here before the game was installed.</summary>
public sealed record AppLink(string Url, string TargetUrl, string Ref);

/// <summary>Holds a text, an error, or neither when the player cancelled.</summary>
public sealed record SocialReply(string Text = "", string Error = "", bool IsCancelled = false)
{
    public bool HasFailed => Error != "" || IsCancelled;
}

/// <summary>The kit of a social network.</summary>
public interface ISocialKit
{
    bool IsInitialized { get; }
    bool IsLoggedIn { get; }
    SocialToken? Token { get; }
    SocialProfile? Profile { get; }

    /// <summary>Whether the kit logs the player's actions by itself.</summary>
    bool LogsEvents { get; set; }

    void Init(Action onComplete, Action<bool> onHide);
    void Activate();
    void FetchAppLink(Action<AppLink> done);
    void RefreshToken(Action<SocialReply> done);
    void LogIn(IReadOnlyList<string> permissions, Action<SocialReply> done);
    void LogOut();

    /// <summary>Queries the network with a path such as "me?fields=id,name". The answer is JSON.</summary>
    void Ask(string path, string token, Action<SocialReply> done);
    void ShareLink(string url, string title, string text, Action<SocialReply> done);
}
