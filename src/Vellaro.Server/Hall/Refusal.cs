namespace Vellaro.Server.Hall;

/// What a client is told instead of an answer. Nothing of its request is carried out.
internal sealed class Refusal(int code, string message) : Exception(message)
{
    public const int BadRequest = 400;
    public const int LogInAgain = 401;
    public const int Unknown = 404;
    public const int NotEnoughCoins = 4129;
    public const int NoSuchGoods = 4130;
    public const int NoSuchBattle = 4149;

    public int Code => code;
}
