/*
 * Runs in three stages that share a few running totals. First the packed clips are measured by
 * themselves, with the background music giving the levels that the rest is compared with. Then the
 * scenes are recorded one after the other, and each adds its heard and cut sounds and its peak to
 * the totals. Last, the sets are subtracted from each other to find sounds that were never played
 * or are missing, and the figures are checked against the limits for the exit code.
 */
namespace Vellaro.Bench;

/// <summary>`sound [battles] [--wav FOLDER]`: measures every packed sound, then listens to the lobby, and to battles with each daily
/// rule and all characters in turn, as the speaker would play them. Fails if players would object to something, and names it
/// on the error output. With fewer battles than rules, some sounds may never be played. `--wav` saves everything that was
/// heard as files.</summary>
internal static class SoundBench
{
    private const double Quietest = -20, Loudest = -16, HighestPeak = -0.5, MostOverMusic = 12, MostInLobby = 6;

    private static string? _folder;

    public static int Run(string[] args)
    {
        _folder = args.Option("--wav") is { } folder ? Directory.CreateDirectory(folder).FullName : null;
        Log.ToConsole = false;
        // Player data goes to a temporary folder, set before the assets are opened and deleted
        // near the end, so a run neither reads nor changes the data of a real player.
        var data = Directory.CreateTempSubdirectory("vellaro-sound-").FullName;
        Folders.Data = data;
        Assets.Open(ContentFolder.Find());
        var (inBattle, inLobby) = (Clips("BT_Audios"), Clips("CFG_Audios"));
        // A clip with both labels is measured once, as the one from the battle.
        var sounds = inBattle.UnionBy(inLobby, clip => clip.Name).Select(clip => new PackedSound(clip)).ToArray();
        // The scenes below look up `AL_BGM_menu` and `AL_BGM_game` here, so both must be among the
        // packed clips.
        var music = sounds.Where(s => s.Name.StartsWith("AL_BGM", StringComparison.Ordinal)).ToDictionary(s => s.Name, s => Keep(s.Name, s.AsPlayed()).Whole);

        var (heard, asked, cut) = (new HashSet<string>(), new HashSet<string>(), sounds.Where(s => s.IsCut).Select(s => s.Name).ToHashSet());
        var (levels, seconds, peak) = (new List<double>(), new List<double>(), double.MinValue);
        // Adds a recording to the totals, which the caller can't skip by accident because it gets
        // the loudness from here.
        Loudness Take(string name, Recording recording)
        {
            heard.UnionWith(recording.Heard);
            cut.UnionWith(recording.Cut);
            // In decibels below full scale: a highest sample of 0.5 gives about -6.
            peak = Math.Max(peak, 20 * Math.Log10(recording.Samples.Max(Math.Abs)));
            return Keep(name, recording.Samples);
        }

        // The loudest clips come first, because only the first few are played: this is the hardest
        // case for the peak.
        Take("all-at-once", Performance.AllAtOnce(sounds.Where(s => !s.IsMusic).OrderByDescending(s => s.Peak).Select(s => s.Clip)));
        // The burst counts for the peak and for cuts, but it doesn't prove that the game itself
        // plays these sounds.
        heard.Clear();
        var inLobbyOver = Take("earnings", Performance.Earnings().Result).LoudestSecond.Level - music["AL_BGM_menu"];
        // Without a number, all battles of the tour are played. At least one is needed for the
        // averages below.
        foreach (var (i, cast) in Performance.Tour().Take(args.Number(0, int.MaxValue)).Index())
        {
            var recording = Performance.Battle(i, cast, asked);
            var loudness = Take($"battle-{i + 1}", recording);
            var (level, moment) = loudness.LoudestSecond;
            levels.Add(loudness.Whole);
            seconds.Add(level);
            // Explains a failure at once: the total further down gives only the worst difference,
            // not the battle, the moment or the sounds.
            if (level - music["AL_BGM_game"] > MostOverMusic)
                Console.Error.WriteLine($"battle {i + 1}, {moment:0.0} s: {level:0.0} LUFS, with {string.Join(' ', recording.HeardAt(moment))}");
        }

        // Some lobby sounds belong to windows and purchases, which aren't part of this.
        var named = NamedSounds.All();
        // A lobby sound may stay unheard if its name is among the named ones. Unheard sounds from
        // battles, and lobby sounds that nothing names, are reported.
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
        Console.WriteLine($"earnings-over-lobby-music-db: {inLobbyOver:0.0}");
        Console.WriteLine($"cut-ends: {cut.Count}");
        Console.WriteLine($"late-starts: {late.Length}");
        Console.WriteLine($"never-played: {silent.Length}");
        Console.WriteLine($"missing: {missing.Length}");
        // Returns 0 only if all four levels are within their limits and all four lists are empty.
        // The limits themselves still pass.
        return whole is >= Quietest and <= Loudest && peak <= HighestPeak && over <= MostOverMusic && inLobbyOver <= MostInLobby
            && cut.Count + late.Length + silent.Length + missing.Length == 0 ? 0 : 1;
    }

    private static AudioClip[] Clips(string label)
    {
        var load = Assets.LoadAllAsync<AudioClip>(label);
        load.WaitForCompletion();
        return [.. load.Result!];
    }

    /// <summary>
    /// Saving happens here, on the way to measuring, so every sound that is measured is also saved
    /// if there is a folder.
    /// </summary>
    private static Loudness Keep(string name, List<float> samples)
    {
        if (_folder != null)
            WaveFile.Write(Path.Combine(_folder, name + ".wav"), samples, Recording.Rate);
        return new Loudness(samples, Recording.Rate);
    }

    /// <summary>
    /// Sorted, so that the output of two runs can be compared.
    /// </summary>
    private static void Name(string fault, IReadOnlyCollection<string> sounds)
    {
        if (sounds.Count > 0)
            Console.Error.WriteLine($"{fault}: {string.Join(", ", sounds.Order())}");
    }
}
