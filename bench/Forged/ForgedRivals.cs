using Vellaro.Server.Players;

namespace Vellaro.Bench;

/// <summary>Forged clients against a real game, whose player is honest and wins every fair battle.</summary>
internal static class ForgedRivals
{
    private const int CoinsForDefeat = 15;

    public static async Task<(Gain Gain, int Frozen)> Play(Trick[] tricks, Gain all)
    {
        await using var game = await HonestGame.Start(tricks.Length, new());
        var (frozen, world) = (0, new Impostor(game.Server));
        foreach (var trick in tricks)
        {
            var liar = await world.LogIn();
            world.Server.Change(liar, player => player.Goods[trick.Brings] = 1);
            var cheat = new Cheat(world.Server, liar, trick);
            await game.Rest();
            BeginDay(world.Server.Database);
            await cheat.Come();
            var playing = game.Play();
            await cheat.Play(playing);
            var honest = await playing;
            var (taken, perks) = (world.GainOf(liar), 0);
            world.Server.Change(liar, player => perks = player.Goods.GetValueOrDefault(Trick.Perk));
            // Whoever loses with a point of their own has earned something too.
            var gain = new Gain(Math.Max(0, taken.Coins - (honest.OtherScore > 0 ? CoinsForDefeat : 0)) + (trick.Brings == Trick.Perk ? perks * Trick.PriceOfPerk : 0), Math.Max(0, taken.Trophies),
                honest is { HasWon: true, Trophies: > 0, Coins: > 0 } ? 0 : 1);
            frozen += honest is { IsOver: true, Stuck: "" } ? 0 : 1;
            Console.WriteLine($"{trick.Name}: {gain}, {honest.Score}:{honest.OtherScore} after {honest.Seconds:0} s{(honest.IsOver ? "" : $", frozen: {honest.Stuck}")}");
            all += gain;
        }
        return (all, frozen);
    }

    /// <summary>A day pays only for a few wins without a point, and some tricks leave the player no time for one.</summary>
    private static void BeginDay(Database database) => database.Change(() =>
    {
        foreach (var player in database.BestPlayers(int.MaxValue))
        {
            player.Today.Clear();
            database.Save(player);
        }
    });
}
