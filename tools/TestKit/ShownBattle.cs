using System.Reflection;
using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Services;
using ZEPHEngine.Lua;

namespace Vellaro.TestKit;

/// <summary>The battle's own scene with its scripts and templates, as a practice battle, at the first move or in another state. The
/// content must be open.</summary>
internal sealed class ShownBattle : IDisposable
{
    /// <summary>`cast` holds the options that `Game/Battle/Practice` reads; `script` runs before it.</summary>
    public ShownBattle(int seed, string cast, string script = "", string state = "CheckInputState")
    {
        Time.Use(new SteppedClock());
        // Objects that are left on the stage still call their scripts.
        EmptyStage();
        // Modules hold on to services that have since been replaced.
        LuaEnvManager.DestroyInstance();
        var scripts = LuaEnvManager.CreateInstance();
        scripts.SwitchLoaderToGameStage(() =>
        {
            scripts.Env!.DoString(script);
            scripts.Startup("Game/Battle/Practice", [$"seed={seed % 100_000 + 1} {cast}"]);
        });
        if (!GameLoop.StepUntil(() => State == state, 60))
            throw new TimeoutException($"the battle stays in '{State}'");
    }

    public static Match3Controller Controller => Match3Controller.Instance!;
    public static string State => Match3Controller.Instance?.FsmOwner.CurStateName ?? "";

    public void Dispose()
    {
        LuaEnvManager.GetInstance()!.RequireAndGetLocalTable("Game/Battle/Battle")!.CallStaticAction("EndLast");
        EmptyStage();
        SpawnPool.DestroyAll();
        NetService.Instance.Reset();
        (BattleInfo.EndInfo, HttpService.Instance.LoginResult) = (null, null);
        BattleResourceLoader.Instance.ResetSingleton();
        // Its modules hold on to what was on the stage.
        LuaEnvManager.DestroyInstance();
        Time.Use(TimeProvider.System);
    }

    /// <summary>Also removes all handlers on the bus, and with them the objects that set theirs only once, such as the sound
    /// player.</summary>
    private static void EmptyStage()
    {
        foreach (var root in Scenes.All.SelectMany(s => s.Roots).Concat(Scenes.Kept.Roots).ToArray())
            EngineObject.DestroyNow(root);
        Tween.KillAll();
        foreach (var slot in typeof(SignalBus).GetFields(BindingFlags.Public | BindingFlags.Static))
            slot.SetValue(null, null);
    }

    /// <summary>A clock that advances with the game's steps.</summary>
    private sealed class SteppedClock : TimeProvider
    {
        private readonly DateTimeOffset _start = System.GetUtcNow();
        private readonly long _step = Time.Step;

        public override DateTimeOffset GetUtcNow() => _start.AddSeconds((Time.Step - _step) / (double)Time.StepsPerSecond);
    }
}
