namespace Vellaro.Server.Hall;

internal enum Kind
{
    None, Coins, FireGames, Spins, SuperSpins, FireTime, MonthCard, Shield, SpinStars, Character, Perk, Special, Emote, Sticker, Box, Look, Medal,
}

/// <summary>The range of an id tells what it stands for, as on the client.</summary>
internal static class Kinds
{
    private static readonly (int From, int To, Kind Kind)[] Ranges =
    [
        (1, 1, Kind.Coins), (2, 3, Kind.FireGames), (4, 4, Kind.Spins), (5, 5, Kind.SuperSpins), (6, 11, Kind.FireTime), (15, 15, Kind.Spins),
        (22, 22, Kind.MonthCard), (23, 23, Kind.Shield), (25, 25, Kind.SpinStars), (101, 199, Kind.Character), (201, 299, Kind.Perk),
        (501, 599, Kind.Special), (900, 998, Kind.Emote), (1001, 9998, Kind.Sticker), (20001, 29999, Kind.Box), (100001, 148999, Kind.Look),
        (172001, 172030, Kind.Medal),
    ];

    public static Kind Of(int id) => Array.Find(Ranges, range => id >= range.From && id <= range.To).Kind;
}
