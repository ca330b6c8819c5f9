namespace Vellaro.Server.Hall;

/// <summary>What a client gets instead of an answer. As a rule, nothing in its request is carried out.</summary>
internal sealed class Refusal(int code, string message) : Exception(message)
{
    public const int BadRequest = 400;
    public const int LogInAgain = 401;
    public const int Unknown = 404;
    public const int DiskFull = 507;

    /// <summary>The purchase was cancelled; its order was paid out already.</summary>
    public const int Cancelled = 1035;
    public const int PaidOut = 1037;

    public const int NoSuchEvent = 4127;
    public const int NotEnough = 4129;

    /// <summary>Not the player's, or not for sale.</summary>
    public const int NotOnOffer = 4130;

    /// <summary>Too early, or today's share is used up.</summary>
    public const int NotYet = 4131;
    public const int NoRight = 4132;
    public const int TakenAlready = 4135;
    public const int NoSuchBattle = 4149;

    public int Code => code;

    /// <summary>The changes made by the request are saved anyway.</summary>
    public bool IsCounted { get; init; }
}
