namespace Vellaro.Match3;

/// Why the name window is opened.
public enum ChangeNameType
{
    Change,

    /// The first name of a new player.
    Create,
}

/// Whose team is shown.
public enum TeamInfoType
{
    Own,
    Other,
}
