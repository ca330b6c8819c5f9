/// <summary>The result of a sign-in. A password is not an Apple account and has no user id.</summary>
public sealed record AppleCredential(string? UserId);

public sealed record AppleAuthError(string Code, string Text);

/// <summary>The platform's own sign-in. Its answers arrive during `Update`.</summary>
public interface IAppleAuthManager
{
    void Update();
    void QuickLogin(Action<AppleCredential> done, Action<AppleAuthError> failed);
    void LoginWithAppleId(bool withEmail, bool withFullName, Action<AppleCredential> done, Action<AppleAuthError> failed);
}

/// <summary>Signs in with an Apple account where the platform has them. Elsewhere no callback is called.</summary>
[NoHotfix]
public class AppleLoginSDK : OrrinSingleton<AppleLoginSDK>
{
    public const string AppleUserIdKey = "AppleUserId";

    private IAppleAuthManager? _appleAuthManager;

    public bool isLogin;

    /// <summary>Null where the platform has no such accounts.</summary>
    [HiddenFromScripts]
    public static Func<IAppleAuthManager>? NewManager { get; set; }

    public void AttemptQuickLogin(Action<string>? onComplete, Action? onFail) => _appleAuthManager?.QuickLogin(
        credential => Take(credential, onComplete), error => Fail("Quick Login Failed ", error, onFail));

    public void SignInWithApple(Action<string>? onComplete, Action? onFail) => _appleAuthManager?.LoginWithAppleId(true, true,
        credential => Take(credential, onComplete), error => Fail("Sign in with Apple failed ", error, onFail));

    protected override void OnStarted()
    {
        _appleAuthManager = NewManager?.Invoke();
        isLogin = Preferences.HasKey(AppleUserIdKey);
    }

    protected override void OnUpdate()
    {
        if (!isLogin)
            _appleAuthManager?.Update();
    }

    private void Take(AppleCredential credential, Action<string>? onComplete)
    {
        if (credential.UserId is not { } user)
            return;
        onComplete?.Invoke(user);
        isLogin = true;
    }

    private static void Fail(string what, AppleAuthError error, Action? onFail)
    {
        onFail?.Invoke();
        VLDebug.LogWarning($"{what}{error.Code} {error.Text}");
    }
}
