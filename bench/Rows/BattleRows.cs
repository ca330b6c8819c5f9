using Vellaro.Match3.Services;
using Vellaro.Server.Content;
using ZEPHEngine.Lua;

namespace Vellaro.Bench;

/// <summary>What battles do with rows: a skill or perk is used on one device and seen on the other, with this look, under this rule or
/// on this level.</summary>
internal sealed class BattleRows : IRowUser
{
    private const int Guide = 105, Skilled = 110, Seed = 7, SecondsToPlay = 20;

    private static readonly Dictionary<string, Func<Row, string>> Uses = new()
    {
        ["card_config"] = row => PowerDeeds.Try(row.Number("id")),
        ["expression_config"] = Say,
        ["kind_config"] = row => Begin($"kind={row.Text("type")}"),
        ["level_config"] = row => PowerTrial.Run("card", Skilled, Seed, $"level={row.Number("id")}").Fault,
        ["prop_config"] = row => PowerTrial.Run("perks", row.Number("id"), Seed).Fault + PowerDeeds.Try(row.Number("id")),
        ["rule_config"] = row => PowerTrial.Run("card", Skilled, Seed, $"{(row.Number("id") is > 500 and < 600 ? "element" : "mode")}={row.Number("id")}").Fault,
        ["skin_config"] = row => row.Number("card_id") is Guide ? Begin($"rivalCard={Guide}")
            : PowerTrial.Run("card", row.Number("card_id"), Seed, row.Number("skin_type") == 0 ? "" : "look=1 rivalLook=1").Fault,
    };

    public BattleRows() => Folders.Shared = Folders.Data = Directory.CreateTempSubdirectory("vellaro-rows-").FullName;

    public IEnumerable<string> Tables => Uses.Keys;

    public string Use(string table, Row row) => Uses[table](row);

    /// <summary>Plays a few moves, or does something else.</summary>
    private static string Begin(string cast, Func<string>? act = null)
    {
        var faults = new List<string>();
        void Hear(string text, string stack, LogKind kind) => faults.AddRange(kind is LogKind.Error or LogKind.Exception ? [text] : []);
        using var battle = new ShownBattle(Seed, cast);
        Log.Received += Hear;
        faults.AddRange(act?.Invoke() is { Length: > 0 } fault ? [fault] : []);
        var (autopilot, random) = (LuaEnvManager.GetInstance()!.RequireAndGetLocalTable("Game/Battle/Autopilot")!, new Random(Seed));
        for (var i = 0; i < SecondsToPlay; i++)
        {
            autopilot.CallStaticAction("Act", random.NextDouble);
            GameLoop.Steps(Time.StepsPerSecond);
        }
        Log.Received -= Hear;
        return string.Join("; ", faults);
    }

    /// <summary>Says it and hears it.</summary>
    private static string Say(Row row) => Begin("net=1", () =>
    {
        NetService.Instance.SyncExpression(row.Number("id"));
        NetService.Instance.OnExpression!(row.Number("id"));
        GameLoop.Step();
        return ShownBattle.Controller.UIBattlePresenter!.Object.Find("foot/emotes/other") is { ActiveSelf: true } ? "" : "nobody sees it";
    });
}
