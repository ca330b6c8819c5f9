using Vellaro.Battles;
using Vellaro.Match3;
using Vellaro.Tools;
using ZEPHEngine.Lua;

namespace Vellaro.Bench;

/// `sound [battles] [--wav FOLDER]`: measures every packed sound, then listens to battles with each daily rule and all
/// characters in turn, as the speaker would play them. Fails when players would find fault with it; what is wrong is named
/// on the error output. With fewer battles than rules, some sounds may not come up. `--wav` keeps battles and music as files.
internal static class SoundBench
{
    private const double LongestBattle = 900, SecondsOfResult = 12, Quietest = -20, Loudest = -16, HighestPeak = -0.5, MostOverMusic = 12;
    private const int StepsBetween = 90, AtOnce = 20, LongestChain = 8;
    private const double Sight = 0.5;

    private static string? _folder;

    public static int Run(string[] args)
    {
        var plain = args.TakeWhile(a => !a.StartsWith("--", StringComparison.Ordinal)).Select(int.Parse).ToArray();
        _folder = Array.IndexOf(args, "--wav") is >= 0 and var at ? Directory.CreateDirectory(args[at + 1]).FullName : null;
        Log.ToConsole = false;
        var data = Directory.CreateTempSubdirectory("vellaro-sound-").FullName;
        Folders.Data = data;
        Assets.Open(ContentFolder.Find());
        var (inBattle, inLobby) = (Clips("BT_Audios"), Clips("CFG_Audios"));
        var sounds = inBattle.UnionBy(inLobby, clip => clip.Name).Select(clip => new PackedSound(clip)).ToArray();
        var music = sounds.Where(s => s.Name.StartsWith("AL_BGM", StringComparison.Ordinal)).ToDictionary(s => s.Name, s => Keep(s.Name, s.AsPlayed()).Whole);

        var (heard, asked, cut) = (new HashSet<string>(), new HashSet<string>(), sounds.Where(s => s.IsCut).Select(s => s.Name).ToHashSet());
        var (levels, seconds, peak) = (new List<double>(), new List<double>(), Peak(AllAtOnce(inBattle, sounds)));
        void Take(string name, Recording recording)
        {
            var loudness = Keep(name, recording.Samples);
            heard.UnionWith(recording.Played);
            cut.UnionWith(recording.Cut);
            peak = Math.Max(peak, Peak(recording));
            var (level, moment) = loudness.LoudestSecond;
            levels.Add(loudness.Whole);
            seconds.Add(level);
            if (level - music["AL_BGM_game"] > MostOverMusic)
                Console.Error.WriteLine($"{name}: {level:0.0} LUFS at {moment:0.0} s, with {string.Join(' ', recording.PlayedAt(moment))}");
        }

        foreach (var (i, cast) in Casts().Take(plain.Length > 0 ? plain[0] : int.MaxValue).Index())
            Take($"battle-{i + 1}", Battle(i, cast, asked));

        // Lobby sounds come with windows and purchases, which no battle opens.
        var named = NamedSounds.All();
        var silent = sounds.Select(s => s.Name).Except(heard).Except(inLobby.Select(c => c.Name).Intersect(named)).ToArray();
        var late = sounds.Where(s => s.IsLate).Select(s => s.Name).ToArray();
        var missing = asked.Except(heard).ToArray();
        Name("cut", cut);
        Name("late", late);
        Name("never played", silent);
        Name("played but missing", missing);
        Directory.Delete(data, true);

        var (whole, over) = (levels.Average(), seconds.Max() - music["AL_BGM_game"]);
        foreach (var (name, level) in music)
            Console.WriteLine($"{name}-lufs: {level:0.0}");
        Console.WriteLine($"battle-lufs: {whole:0.0}");
        Console.WriteLine($"quietest-battle-lufs: {levels.Min():0.0}");
        Console.WriteLine($"loudest-battle-lufs: {levels.Max():0.0}");
        Console.WriteLine($"peak-dbfs: {peak:0.0}");
        Console.WriteLine($"loudest-second-over-music-db: {over:0.0}");
        Console.WriteLine($"cut-ends: {cut.Count}");
        Console.WriteLine($"late-starts: {late.Length}");
        Console.WriteLine($"never-played: {silent.Length}");
        Console.WriteLine($"missing: {missing.Length}");
        return whole is >= Quietest and <= Loudest && peak <= HighestPeak && over <= MostOverMusic
            && cut.Count + late.Length + silent.Length + missing.Length == 0 ? 0 : 1;
    }

    private static AudioClip[] Clips(string label)
    {
        var load = Assets.LoadAllAsync<AudioClip>(label);
        load.WaitForCompletion();
        return [.. load.Result!];
    }

    private static string[] Casts()
    {
        using var battle = new ShownBattle(1, "");
        var scripts = LuaEnvManager.GetInstance()!;
        AddScripts(scripts, "Pairs");
        return scripts.RequireAndGetLocalTable("AnyBattle")!.CallStaticFunc<string>("Tour")!.Split('\n');
    }

    /// A battle to the end of its result. The lobby has loaded nothing, as in a player's first battle.
    private static Recording Battle(int number, string cast, HashSet<string> asked)
    {
        var recording = new Recording();
        AudioOut.Use(recording);
        using var battle = new ShownBattle(number + 1, cast);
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
        listener.CallStaticAction("Begin", number % LongestChain);
        Func<double> roll = new Random(number).NextDouble;
        GameLoop.StepUntil(() =>
        {
            if (Time.Step % StepsBetween == 0)
                listener.CallStaticAction("Act", Sight, roll);
            return ShownBattle.State is "BattleEndState" or "SurrenderEndState";
        }, LongestBattle);
        GameLoop.Steps(Time.ToSteps(SecondsOfResult));
        return recording;
    }

    private static void AddScripts(LuaEnvManager scripts, string folder) =>
        scripts.Env!.AddLoader(new FileScriptLoader(Path.Combine(AppContext.BaseDirectory, folder), ".lua").LoadScript);

    /// The loudest sounds of a battle in one step.
    private static Recording AllAtOnce(AudioClip[] clips, PackedSound[] sounds)
    {
        var recording = new Recording();
        AudioOut.Use(recording);
        foreach (var sound in sounds.Where(s => !s.IsMusic).OrderByDescending(s => s.Peak).Take(AtOnce))
            if (Array.Find(clips, c => c.Name == sound.Name) is { } clip)
                AudioOut.Play(clip);
        GameLoop.Steps(2 * Time.StepsPerSecond);
        return recording;
    }

    private static double Peak(Recording recording) => 20 * Math.Log10(recording.Samples.Max(Math.Abs) + 1e-6);

    private static Loudness Keep(string name, List<float> samples)
    {
        if (_folder != null)
            WaveFile.Write(Path.Combine(_folder, name + ".wav"), samples, Recording.Rate);
        return new Loudness(samples, Recording.Rate);
    }

    private static void Name(string fault, IReadOnlyCollection<string> sounds)
    {
        if (sounds.Count > 0)
            Console.Error.WriteLine($"{fault}: {string.Join(", ", sounds.Order())}");
    }
}
