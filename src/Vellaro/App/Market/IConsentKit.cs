namespace Vellaro.Tools;

public enum ConsentStatus
{
    Unknown,
    NotRequired,
    Required,
    Obtained,
}

/// Comes with an empty text when the player has answered, else with what went wrong.
public interface IConsentForm
{
    void Show(Action<string> closed);
}

/// Knows whether the law wants the player to be asked about advertising, and how.
public interface IConsentKit
{
    ConsentStatus Status { get; }
    bool IsFormAvailable { get; }

    /// An empty text, or what went wrong.
    void Update(bool isUnderAge, Action<string> done);

    /// None when it did not load.
    void LoadForm(Action<IConsentForm?> done);
}

/// The films of a desktop are the game's own: nobody needs to be asked.
public sealed class NoConsentNeeded : IConsentKit
{
    public ConsentStatus Status => ConsentStatus.NotRequired;
    public bool IsFormAvailable => false;
    public void Update(bool isUnderAge, Action<string> done) => done("");
    public void LoadForm(Action<IConsentForm?> done) => done(null);
}
