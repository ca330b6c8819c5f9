namespace Vellaro.Match3;

/// <summary>Why the name window is opened.</summary>
public enum ChangeNameType
{
    Change,

    /// <summary>The first name of a new player.</summary>
    Create,
}

/// <summary>Whose team is shown.</summary>
public enum TeamInfoType
{
    Own,
    Other,
}
