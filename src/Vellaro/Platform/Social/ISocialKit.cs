namespace Vellaro.Tools;

/// Grants access to the player's social account: never stored, never logged.
public sealed record SocialToken(string Text, DateTimeOffset Expires, string UserId)
{
    public override string ToString() => $"token of {UserId}";
}

public sealed record SocialProfile(string UserID, string Name, string Email, string ImageURL);

/// A link that brought the player here before the game was installed.
public sealed record AppLink(string Url, string TargetUrl, string Ref);

/// Holds a text, an error, or neither when the player cancelled.
public sealed record SocialReply(string Text = "", string Error = "", bool IsCancelled = false)
{
    public bool HasFailed => Error != "" || IsCancelled;
}

/// The kit of a social network.
public interface ISocialKit
{
    bool IsInitialized { get; }
    bool IsLoggedIn { get; }
    SocialToken? Token { get; }
    SocialProfile? Profile { get; }

    /// Whether the kit logs the player's actions by itself.
    bool LogsEvents { get; set; }

    void Init(Action onComplete, Action<bool> onHide);
    void Activate();
    void FetchAppLink(Action<AppLink> done);
    void RefreshToken(Action<SocialReply> done);
    void LogIn(IReadOnlyList<string> permissions, Action<SocialReply> done);
    void LogOut();

    /// Queries the network with a path such as "me?fields=id,name". The answer is JSON.
    void Ask(string path, string token, Action<SocialReply> done);
    void ShareLink(string url, string title, string text, Action<SocialReply> done);
}
