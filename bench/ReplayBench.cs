using Vellaro.Match3;
using Vellaro.Match3.Services;
using Vellaro.Match3.Utilities;
using ZEPHEngine.Lua;

namespace Vellaro.Bench;

/// <summary>`replay FILE [--log]`: replays a battle saved by `battles`, without a window, and reports where the boards differ from then.
/// With `--log`, it prints everything that the game logs.</summary>
internal static class ReplayBench
{
    private const int LongestStep = 60;

    public static int Run(string[] args)
    {
        var record = BattleRecord.Read(File.ReadAllText(args[0]));
        Log.ToConsole = false;
        Log.Received += (text, stack, kind) =>
        {
            if (args.Contains("--log") || kind is LogKind.Error or LogKind.Exception)
                Console.WriteLine($"{Time.Step}: {(stack.Length > 0 ? stack : text)}");
        };
        Assets.Open(ContentFolder.Find());
        var differences = 0;
        BattleRecord.Settled += hash =>
        {
            var place = BattleRecord.Current.Hashes.Count - 1;
            var isSame = place < record.Hashes.Count && hash == record.Hashes[place];
            differences += isSame ? 0 : 1;
            Console.WriteLine($"{Time.Step}: board {place} {(isSame ? "as it was" : "differs")}");
        };
        var scripts = LuaEnvManager.CreateInstance();
        var isOpen = false;
        void Begin()
        {
            BattleRecord.Replay(record);
            HttpService.Instance.LoginResult!.uid = record.Start!.uid == record.Start.leader ? "self" : record.Start.leader;
            foreach (var operation in record.Operations.Where(o => o.Sender != record.Start.uid))
                operation.Sender = HttpService.Instance.LoginResult.uid!;
            using var start = scripts.RequireAndGetLocalTable("Game/Battle/BattleStart");
            start!.CallStaticAction("Begin", record.Start, PlayType.NetPlayer);
            isOpen = true;
        }
        scripts.SwitchLoaderToGameStage(() => scripts.Startup("Game/Battle/Practice", [(Action)Begin]), why => throw new InvalidOperationException(why));
        GameLoop.StepUntil(() => isOpen, LongestStep);
        var goesOn = true;
        while (goesOn && BattleRecord.Current.Hashes.Count < record.Hashes.Count)
        {
            var settled = BattleRecord.Current.Hashes.Count;
            goesOn = GameLoop.StepUntil(() => BattleRecord.Current.Hashes.Count > settled, LongestStep);
        }
        Console.WriteLine($"{Time.Step}: {Match3Controller.Instance?.FsmOwner.CurStateName}");
        return goesOn && differences == 0 ? 0 : 1;
    }
}
