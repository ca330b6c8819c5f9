namespace Vellaro.Server.Hall;

/// What a client gets instead of an answer. As a rule, nothing in its request is carried out.
internal sealed class Refusal(int code, string message) : Exception(message)
{
    public const int BadRequest = 400;
    public const int LogInAgain = 401;
    public const int Unknown = 404;
    public const int DiskFull = 507;

    /// The purchase was cancelled; its order was paid out already.
    public const int Cancelled = 1035;
    public const int PaidOut = 1037;

    public const int NoSuchEvent = 4127;
    public const int NotEnough = 4129;

    /// Not the player's, or not for sale.
    public const int NotOnOffer = 4130;

    /// Too early, or today's share is used up.
    public const int NotYet = 4131;
    public const int NoRight = 4132;
    public const int TakenAlready = 4135;
    public const int NoSuchBattle = 4149;

    public int Code => code;

    /// The changes made by the request are saved anyway.
    public bool IsCounted { get; init; }
}
