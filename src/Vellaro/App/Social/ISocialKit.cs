namespace Vellaro.Tools;

/// Speaks for the player at the social network: never stored, never logged.
public sealed record SocialToken(string Text, DateTimeOffset Expires, string UserId)
{
    public override string ToString() => $"token of {UserId}";
}

public sealed record SocialProfile(string UserID, string Name, string Email, string ImageURL);

/// An address that brought the player here before the game was installed.
public sealed record AppLink(string Url, string TargetUrl, string Ref);

/// An answer holds a text, a reason why there is none, or neither when the player changed their mind.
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

    /// Whether it notes by itself what the player does.
    bool LogsEvents { get; set; }

    void Init(Action onComplete, Action<bool> onHide);
    void Activate();
    void FetchAppLink(Action<AppLink> done);
    void RefreshToken(Action<SocialReply> done);
    void LogIn(IReadOnlyList<string> permissions, Action<SocialReply> done);
    void LogOut();

    /// What the network knows, such as "me?fields=id,name", as JSON.
    void Ask(string path, string token, Action<SocialReply> done);
    void ShareLink(string url, string title, string text, Action<SocialReply> done);
}
