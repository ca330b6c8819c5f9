using System.Collections;
using System.Diagnostics;
using System.Text;
using Vellaro.Server;
using Vellaro.Tools;

namespace Vellaro.Bench;

/// <summary>`update-kills 200 [seed]`: kills a client's process at random moments of content updates. Each start must come up with
/// one whole version of the content: the previous one, or the new one.</summary>
internal static class UpdateKillsBench
{
    private const string Client = "client";
    private const int Lanes = 4;
    private const int Parts = 12;

    /// <summary>These run to the end first, to measure how long one takes.</summary>
    private const int WholeUpdates = 3;

    private const int PartSize = 200_000;
    private static readonly TimeSpan LongestStart = TimeSpan.FromSeconds(30);

    public static int Run(string[] args)
    {
        if (args is [Client, var folder, var address])
            return Update(folder, address);
        var (kills, seed) = (args.Length > 0 ? int.Parse(args[0]) : 200, args.Length > 1 ? int.Parse(args[1]) : 1);
        var lanes = Enumerable.Range(0, Lanes).Select(i => Task.Run(() => RunLane((kills + i) / Lanes, new Random(seed * Lanes + i)))).ToArray();
        var results = Task.WhenAll(lanes).Result;
        Console.WriteLine($"kills: {results.Sum(r => r.Kills)}");
        Console.WriteLine($"new-content-after-kill: {results.Sum(r => r.News)}");
        Console.WriteLine($"broken-starts: {results.Sum(r => r.Broken)}");
        return results.Sum(r => r.Broken) == 0 ? 0 : 1;
    }

    /// <summary>One client, updated and killed again and again by a server of its own.</summary>
    private static async Task<(int Kills, int News, int Broken)> RunLane(int kills, Random random)
    {
        var folder = Directory.CreateTempSubdirectory("vellaro-update-").FullName;
        var content = Path.Combine(folder, "content");
        var options = new ServerOptions { Data = Path.Combine(folder, "server"), Content = content };
        await using var server = await GameServer.Start(options, TimeProvider.System);
        var (version, has, news, broken) = (0, 0, 0, 0);
        var duration = TimeSpan.Zero;
        for (var i = -WholeUpdates; i <= kills; i++)
        {
            Publish(content, ++version);
            using var client = OwnProcess.Start(["update-kills", Client, folder, $"{server.Address}/content/catalog.json"]);
            using var limit = new CancellationTokenSource(LongestStart, TimeProvider.System);
            var answer = await ReadLine(client, limit.Token);
            if (!int.TryParse(answer, out var now) || now < has || now >= version)
            {
                Console.Error.WriteLine($"with version {has} or {version - 1}, a start answered '{answer}'");
                broken++;
            }
            else
            {
                news += now == version - 1 ? 1 : 0;
                has = now;
            }
            var started = TimeProvider.System.GetTimestamp();
            if (i >= 0)
                await Task.Delay(duration * (random.NextDouble() * 1.2), TimeProvider.System);
            else
            {
                await ReadLine(client, limit.Token);
                duration = TimeProvider.System.GetElapsedTime(started);
            }
            client.Kill();
            await client.WaitForExitAsync();
        }
        Directory.Delete(folder, true);
        return (kills, news, broken);
    }

    private static async Task<string?> ReadLine(Process client, CancellationToken stop)
    {
        try
        {
            return await client.StandardOutput.ReadLineAsync(stop);
        }
        catch (OperationCanceledException)
        {
            return "nothing";
        }
    }

    /// <summary>Every part of the content names its version.</summary>
    private static void Publish(string folder, int version)
    {
        Directory.CreateDirectory(folder);
        var (bundles, assets) = (new List<BundleFile>(), new List<AssetEntry>());
        for (var i = 0; i < Parts; i++)
        {
            var bytes = Encoding.UTF8.GetBytes($"{version} {i}".PadRight(PartSize));
            var hash = BundleFile.HashOf(System.Security.Cryptography.SHA256.HashData(bytes));
            bundles.Add(new BundleFile($"part{i}-{hash[..12]}.bundle", hash, bytes.Length));
            assets.Add(new AssetEntry($"Part{i}.txt", $"Part{i}.txt", AssetKind.Text, ["Parts"], i, 0, bytes.Length, hash));
            File.WriteAllBytes(Path.Combine(folder, bundles[^1].File), bytes);
        }
        var text = new ContentCatalog([.. bundles], [.. assets]).ToText();
        File.WriteAllText(Path.Combine(folder, "catalog.json"), text);
        File.WriteAllText(Path.Combine(folder, "catalog.hash"), ContentCatalog.HashOf(text));
    }

    /// <summary>Starts as the game does, reports the version of its content, then installs the next one.</summary>
    private static int Update(string folder, string address)
    {
        Log.ToConsole = false;
        Folders.Shared = folder;
        Folders.Data = folder + "/player";
        VLTimer.CreateInstance();
        var host = new SceneObject("update").AddComponent<CoroutineHelper>();
        host.StartRoutine(Run(host, address));
        while (true)
        {
            GameLoop.Step();
            Task.Delay(TimeSpan.FromMilliseconds(1), TimeProvider.System).Wait();
        }
    }

    private static IEnumerator Run(Component host, string address)
    {
        var isReady = false;
        CustomCatalogUtility.InitCatalog(host, _ => isReady = true);
        yield return Wait.Until(() => isReady);
        Tell(Version());

        var state = (UpdateState)0;
        CustomCatalogUtility.CheckUpdateSize(address, answer => state = answer, null);
        yield return Wait.Until(() => state != 0);
        if (state == UpdateState.UpdateSuccessed)
        {
            state = 0;
            CatalogManager.Instance.DownloadUpdate(address, answer => state = answer, null, null);
            yield return Wait.Until(() => state != 0);
        }
        if (state != UpdateState.UpdateFailed)
            CustomCatalogUtility.SetUpdateSucceed();
        Tell($"{state}");
    }

    /// <summary>0 before the first update; a list if versions are mixed.</summary>
    private static string Version()
    {
        var parts = Assets.Locate("Parts").Select(part => Assets.Load<TextAsset>(part.Address)?.Text.Split(' ')[0] ?? "unreadable").ToList();
        var versions = parts.Distinct().ToArray();
        return versions.Length == 0 ? "0" : parts.Count == Parts && versions.Length == 1 ? versions[0] : string.Join(' ', parts);
    }

    private static void Tell(string line)
    {
        Console.WriteLine(line);
        Console.Out.Flush();
    }
}
