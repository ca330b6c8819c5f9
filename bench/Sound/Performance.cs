/*
 * Stages the lobby, whole battles and a burst of sounds, and returns what each of these sounds
 * like as a recording. Each of them hands a new recording to AudioOut before it starts anything to
 * be heard, then drives the game loop by hand, so that the sound grows with the game's steps and
 * not with the clock. Battles are played by Lua scripts from folders beside the program, which
 * must be added as loaders before a script is required.
 */
using Vellaro.Match3;
using Vellaro.Match3.Services;
using Vellaro.Match3.Views;
using Vellaro.Tools;
using ZEPHEngine.Lua;

namespace Vellaro.Bench;

/// <summary>The scenes that `sound` listens to.</summary>
internal static class Performance
{
    private const double LongestBattle = 900, SecondsOfResult = 12, Sight = 0.5;
    private const int StepsBetween = 90, AtOnce = 20, LongestChain = 8;

    /// <summary>The lobby while a battle's coins and trophies arrive.</summary>
    public static async Task<Recording> Earnings()
    {
        await using var server = await LobbyRun.Open("sound") ?? throw new TimeoutException("there is no lobby to listen to");
        var recording = new Recording();
        AudioOut.Use(recording);
        AudioManager.Instance.PlayBackMusic();
        // Raises the team's numbers directly, by 50 coins and 20 of `g_cup`. The refresh below
        // then has a difference to show.
        var team = HttpService.Instance.LoginResult!.team!;
        (team.coin, team.g_cup) = (team.coin + 50, team.g_cup + 20);
        Scenes.FindObject<UIHomeUserView>()!.CallLua("Refresh");
        GameLoop.Steps(Time.ToSteps(SecondsOfResult));
        return recording;
    }

    /// <summary>The options of a battle with each daily rule.</summary>
    public static string[] Tour()
    {
        using var battle = new ShownBattle(1, "");
        var scripts = LuaEnvManager.GetInstance()!;
        AddScripts(scripts, "Pairs");
        return scripts.RequireAndGetLocalTable("AnyBattle")!.CallStaticFunc<string>("Tour")!.Split('\n');
    }

    /// <summary>A whole battle with its result. The lobby has loaded nothing, as in a player's first battle.</summary>
    public static Recording Battle(int number, string cast, HashSet<string> asked)
    {
        var recording = new Recording();
        AudioOut.Use(recording);
        // Created after the recording is in use, so that its first sounds are recorded too.
        using var battle = new ShownBattle(number + 1, cast);
        // The names go to the caller's set as they are requested, whether or not a sound follows.
        // Comparing them with what was heard shows the missing ones.
        SignalBus.OnPlayAudio += name => asked.Add(name);
        SignalBus.OnPlayAudioOnce += (name, _) => asked.Add(name);
        SignalBus.OnPlayAudioOnceVolume += (name, _, _) => asked.Add(name);
        SignalBus.OnPlayAudioVolumeTime += (name, _, _) => asked.Add(name);
        SignalBus.OnPlayBattleRoleMusic += name => asked.Add(name);
        SignalBus.OnPlayMusic += name => asked.Add(name);
        var scripts = LuaEnvManager.GetInstance()!;
        AddScripts(scripts, "Duels");
        AddScripts(scripts, "Sound");
        var listener = scripts.RequireAndGetLocalTable("Listener")!;
        // Passes 0 to 7 in turn: battle 10 gets 2.
        listener.CallStaticAction("Begin", number % LongestChain);
        // Seeded with the battle's number, so the script draws the same numbers in each run.
        Func<double> roll = new Random(number).NextDouble;
        // The condition also plays: it lets the script act in every 90th step, then tests whether
        // the battle has ended.
        var isOver = GameLoop.StepUntil(() =>
        {
            if (Time.Step % StepsBetween == 0)
                listener.CallStaticAction("Act", Sight, roll);
            return ShownBattle.State is "BattleEndState" or "SurrenderEndState";
        }, LongestBattle);
        if (!isOver)
            throw new TimeoutException($"{cast} stays in {ShownBattle.State}");
        GameLoop.Steps(Time.ToSteps(SecondsOfResult));
        return recording;
    }

    private static void AddScripts(LuaEnvManager scripts, string folder) =>
        scripts.Env!.AddLoader(new FileScriptLoader(Path.Combine(AppContext.BaseDirectory, folder), ".lua").LoadScript);

    /// <summary>Several of these sounds in a single step.</summary>
    public static Recording AllAtOnce(IEnumerable<AudioClip> clips)
    {
        var recording = new Recording();
        AudioOut.Use(recording);
        // The caller's order decides which 20 clips are played. All start before the first step,
        // so they sound together.
        foreach (var clip in clips.Take(AtOnce))
            AudioOut.Play(clip);
        GameLoop.Steps(2 * Time.StepsPerSecond);
        return recording;
    }
}
