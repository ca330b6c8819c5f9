using System.Runtime;

namespace Vellaro.Bench;

/// <summary>How long a long list takes to open, and what the main thread does per frame while a player swipes through it and
/// back.</summary>
internal static class ListFrames
{
    private const int SlowOnes = 10;

    /// <summary>A page may spread its opening over this many steps; the slowest one counts.</summary>
    private const int FirstSteps = 4;
    private const int StepsToOpen = 3 * Time.StepsPerSecond;
    private const int Frames = 20 * Time.StepsPerSecond;

    /// <summary>Without a graphics card the driver's part, which does not count, would take minutes.</summary>
    private const int PictureEvery = 10;

    public static void Measure(GameWindow window, Action open, Func<ScrollView> find)
    {
        var (worst, before, start) = (0.0, JitInfo.GetCompilationTime(currentThread: true), 0.0);
        for (var i = 0; i < FirstSteps; i++)
        {
            start = ThreadClock.Milliseconds;
            if (i == 0)
                open();
            GameLoop.Step();
            worst = Math.Max(worst, ThreadClock.Milliseconds - start);
        }
        Console.WriteLine($"open-ms: {worst:0.0} ms");
        Console.Error.WriteLine($"opening: {(JitInfo.GetCompilationTime(currentThread: true) - before).TotalMilliseconds:0.0} ms compiling");
        var list = find();
        for (var i = 0; i < StepsToOpen; i++)
        {
            // Some lists open at the player's own place; start from the top.
            list.NormalizedPosition = Vector2.UnitY;
            GameLoop.Step();
            Graphics.Build();
        }
        // Garbage from loading the lobby does not count for the page; the game also collects it once the lobby is open.
        Garbage.CollectUnseen();
        // The first way down reads pictures from the disk, as it does for players.
        var frames = new (double Milliseconds, string Why)[Frames];
        for (var i = 0; i < Frames; i++)
        {
            var (collections, compiled) = (GC.CollectionCount(0), JitInfo.GetCompilationTime(currentThread: true));
            start = ThreadClock.Milliseconds;
            window.Poll();
            list.NormalizedPosition = new Vector2(0f, MathF.Abs(1f - 2f * i / Frames));
            GameLoop.Step();
            Graphics.Build();
            frames[i] = (ThreadClock.Milliseconds - start,
                $"{(JitInfo.GetCompilationTime(currentThread: true) - compiled).TotalMilliseconds:0.0} ms compiling, {GC.CollectionCount(0) - collections} collections");
            if (i % PictureEvery == 0)
                window.Present();
        }
        Console.WriteLine($"frame-ms: {frames.Chunk(Time.StepsPerSecond).Max(second => second.Average(f => f.Milliseconds)):0.000} ms");
        Console.WriteLine($"worst-frame-ms: {frames.Max(f => f.Milliseconds):0.000} ms");
        foreach (var (step, frame) in frames.Index().OrderByDescending(f => f.Item.Milliseconds).Take(SlowOnes))
            Console.Error.WriteLine($"step {step}: {frame.Milliseconds:0.0} ms, {frame.Why}");
    }
}
