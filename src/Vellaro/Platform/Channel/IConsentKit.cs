namespace Vellaro.Tools;

public enum ConsentStatus
{
    Unknown,
    NotRequired,
    Required,
    Obtained,
}

/// <summary>Calls back with an empty text once the player has answered, or else with the error.</summary>
public interface IConsentForm
{
    void Show(Action<string> closed);
}

/// <summary>Knows whether, and how, the law requires asking the player about advertising.</summary>
public interface IConsentKit
{
    ConsentStatus Status { get; }
    bool IsFormAvailable { get; }

    /// <summary>Calls back with an empty text, or with the error.</summary>
    void Update(bool isUnderAge, Action<string> done);

    /// <summary>Null when it did not load.</summary>
    void LoadForm(Action<IConsentForm?> done);
}

/// <summary>Videos on desktops are the game's own, so no consent is needed.</summary>
public sealed class NoConsentNeeded : IConsentKit
{
    public ConsentStatus Status => ConsentStatus.NotRequired;
    public bool IsFormAvailable => false;
    public void Update(bool isUnderAge, Action<string> done) => done("");
    public void LoadForm(Action<IConsentForm?> done) => done(null);
}
