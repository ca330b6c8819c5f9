namespace Vellaro.Match3;

/// What the window for names is opened for.
public enum ChangeNameType
{
    Change,

    /// The first name of a new player.
    Create,
}

/// Whose team the information shows.
public enum TeamInfoType
{
    Own,
    Other,
}
