namespace Vellaro.Tools;

public enum ConsentStatus
{
    Unknown,
    NotRequired,
    Required,
    Obtained,
}

/// Calls back with an empty text once the player has answered, or else with the error.
public interface IConsentForm
{
    void Show(Action<string> closed);
}

/// Knows whether, and how, the law requires asking the player about advertising.
public interface IConsentKit
{
    ConsentStatus Status { get; }
    bool IsFormAvailable { get; }

    /// Calls back with an empty text, or with the error.
    void Update(bool isUnderAge, Action<string> done);

    /// Null when it did not load.
    void LoadForm(Action<IConsentForm?> done);
}

/// Videos on desktops are the game's own, so no consent is needed.
public sealed class NoConsentNeeded : IConsentKit
{
    public ConsentStatus Status => ConsentStatus.NotRequired;
    public bool IsFormAvailable => false;
    public void Update(bool isUnderAge, Action<string> done) => done("");
    public void LoadForm(Action<IConsentForm?> done) => done(null);
}
