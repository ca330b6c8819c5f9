using System.Text;
using System.Text.Json.Nodes;
using Vellaro.Server.Battle;
using Vellaro.Server.Content;
using Looks = Vellaro.Server.Hall.Looks;

namespace Vellaro.Bench;

/// <summary>Battles against the computer, each on another day and so with other rules, with any characters, their other looks, and any
/// perks. The server plays each again from the player's moves; the computer has to repeat its own.</summary>
internal static class LonelyBattles
{
    /// <summary>All that need no event.</summary>
    public static readonly int[] Kinds = [BattleMode.Normal, BattleMode.Alone, BattleMode.Rumble, BattleMode.Together, BattleMode.Ring];

    public static async Task<int> Play(int battles, int first, int[] kinds)
    {
        await using var game = await HonestGame.Start(battles, new() { MeetsComputer = true, Kinds = kinds });
        var (random, differ, tables) = (new Random(first), 0, new GameTables(ContentFolder.Find()));
        int[] things = [.. tables.Cards.Values.Where(card => card.IsPlayable).Select(card => card.Id), .. tables.Perks.Keys];
        game.Server.Clock.Advance(TimeSpan.FromDays(first));
        for (var i = 0; i < battles; i++)
        {
            var played = await game.Play();
            var room = JsonNode.Parse(played.Record)!["Start"]!["roomNo"]!.GetValue<string>();
            var battle = game.Server.FindBattle(room);
            var board = battle?.Board;
            var scores = board == null ? "no answer" : string.Join(':', board.Sides.OrderByDescending(side => side.Key == played.Uid).Select(side => side.Value.Score));
            // The server believes no victory that came faster than the board can show it.
            var isTooFast = played.Seconds < board?.Seconds;
            if (board is not { IsOver: true } || scores != $"{played.Score}:{played.OtherScore}" || isTooFast)
            {
                differ++;
                Console.Error.WriteLine($"battle {first + i} was {played.Score}:{played.OtherScore}, but played again it is {scores} in turn {board?.Turn}{(isTooFast ? $", and takes {board!.Seconds:0} s instead of {played.Seconds:0}" : "")}; see {PairRun.Keep(played)}, and give "
                    + $"{PairRun.Keep(Encoding.UTF8.GetString(Witness.Write(battle!.Mode, battle.Start, new Sent(played.Uid, played.Frames))))} to the game with --witness\n{played.Stuck}\n");
            }
            // The next battle is on the next day, with other things to choose from.
            game.Server.Clock.Advance(TimeSpan.FromDays(1));
            game.Server.Change(long.Parse(played.Uid), player =>
            {
                player.MaxCups = player.Cups = 3000;
                player.Form = random.Next(21);
                foreach (var thing in things)
                    player.Goods[thing] = 10;
                foreach (var card in tables.Cards.Keys)
                    (player.Goods[Looks.Other(card)], player.Skins[card]) = (1, Looks.Other(card));
            });
        }
        Console.WriteLine($"battles: {battles}");
        Console.WriteLine($"replays-that-differ: {differ}");
        return differ;
    }
}
