using System.Security.Cryptography;
using Vellaro.Server.Battle;
using Vellaro.Server.Content;
using Vellaro.Server.Store;

namespace Vellaro.Server.Hall;

/// The way into a battle and out of it.
internal static class Battles
{
    private const int MostPerks = 2;
    private const int HighestComputerLevel = 20;

    /// Names of the computer's players; their numbers as players begin behind these.
    private static readonly string[] Names =
        ["Maple", "Otis", "Juniper", "Wren", "Hugo", "Clover", "Basil", "Nova", "Pepper", "Finn", "Opal", "Rusty", "Willa", "Gus", "Iris", "Moss"];

    private static readonly string[] Countries = ["US", "CA", "BR", "DE", "FR", "GB", "IN", "IT", "JP", "KR", "NL", "NO", "PL", "PT", "ES", "SE"];

    /// Where to wait for another player, who is then met there.
    public static object FindOpponent(Call call)
    {
        var side = ReadSide(call);
        return new { url = call.World.Matches.Expect(call.Player, side, call.Number("modelType"), call.Text("matchUid")) };
    }

    public static object StopFinding(Call call)
    {
        call.World.Matches.Forget(call.Player.Id);
        return new { };
    }

    public static object MeetComputer(Call call)
    {
        var (player, side) = (call.Player, ReadSide(call));
        var cards = call.World.Tables.Cards;
        var card = Any(cards.Values.Where(c => c.IsPlayable).ToArray());
        var perks = call.World.Tables.Perks.Values.Where(perk => perk.IsFree).Take(MostPerks).Select(perk => perk.Id).ToArray();
        var name = RandomNumberGenerator.GetInt32(Names.Length);
        var battle = new BattleRecord
        {
            Room = World.NewSecret(),
            Sides = [side, new BattleSide { Card = card.Id, Perks = perks }],
            Begun = call.World.Now,
        };
        call.Add(battle);
        call.World.Presence.LeaveLobby(player.Id);
        var seed = World.NewSeed();
        var board = BattleBoard.Of(seed, player.Battles);
        // Ids up to 100000 are the computer's.
        var uid = (name + 1).ToString();
        return new
        {
            time = BattleRules.SecondsPerTurn,
            rounds = BattleRules.Rounds,
            stepNum = BattleRules.Moves,
            colorNum = board.Colours,
            elementDesc = board.Element,
            modeDescList = board.Modes,
            roomRule = new { consecutive = 0 },
            leader = RandomNumberGenerator.GetInt32(2) == 0 ? player.Uid : uid,
            random = seed,
            systemTime = call.World.Now,
            roomNo = battle.Room,
            uid,
            nickName = Names[name],
            avatar = Accounts.Picture(name),
            countryCode = Any(Countries),
            cup = Math.Max(0, player.Cups + RandomNumberGenerator.GetInt32(-30, 31)),
            robotLevel = Math.Min(HighestComputerLevel, 2 + player.Cups / 50),
            aiResult = 1,
            cardId = card.Id,
            charge = card.Charge,
            itemList = Unlocked(perks),
            selfCardId = side.Card,
            selfCharge = cards[side.Card].Charge,
            selfSkinId = Lobby.BattleSkin(player, side.Card),
            selfItemList = Unlocked(side.Perks),
            maxCup = player.MaxCups,
            modeList = Array.Empty<int>(),
            selfFrame = player.Frame,
        };

        static object Unlocked(int[] perks) => perks.Select(id => new { id, unlock = true });
    }

    public static object Begin(Call call)
    {
        var battle = call.FindBattle(call.Text("roomNo")) ?? throw new Refusal(Refusal.NoSuchBattle, "There is no such battle");
        Pay(call.World.Tables, call.Player, battle);
        return new { };
    }

    /// A battle is settled once; who asks again is told the same.
    public static object Settle(Call call)
    {
        var battle = call.FindBattle(call.Text("roomNo"));
        // Between two players the relay decides; what it decided can be asked for.
        if (battle?.SideOf(call.Player) is not { } side || side.Settlement == null && battle.Sides.All(s => s.Player != 0))
            throw new Refusal(Refusal.NoSuchBattle, "There is no such battle");
        Pay(call.World.Tables, call.Player, battle);
        return side.Settlement ??= Settlement.Of(call.Player, side, call.Number("myScore"), call.Number("oppositeScore"), call.Flag("concedeStatus"));
    }

    /// Perks are used up by the battle that they go into.
    public static void Pay(GameTables tables, Player player, BattleRecord battle)
    {
        if (battle.SideOf(player) is not { HasPaid: false } side)
            return;
        side.HasPaid = true;
        foreach (var perk in side.Perks)
            if (!tables.Perks[perk].IsFree)
                player.Perks[perk] = Math.Max(0, player.Perks[perk] - 1);
    }

    private static BattleSide ReadSide(Call call)
    {
        var (player, card) = (call.Player, call.Number("cardId"));
        if (player.Cards.GetValueOrDefault(card) < 1 || !call.World.Tables.Cards[card].IsPlayable)
            throw new Refusal(Refusal.NoSuchGoods, "You have no such character");
        var perks = call.Numbers("itemList", MostPerks).Distinct().ToArray();
        if (perks.Any(perk => player.Perks.GetValueOrDefault(perk) < 1))
            throw new Refusal(Refusal.NoSuchGoods, "You have no such perk");
        return new BattleSide { Player = player.Id, Card = card, Perks = perks };
    }

    private static T Any<T>(T[] list) => list[RandomNumberGenerator.GetInt32(list.Length)];
}
