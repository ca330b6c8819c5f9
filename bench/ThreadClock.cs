using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Vellaro.Bench;

/// <summary>The time that this thread itself has worked, so that other programs on the machine do not count. Plain time where the
/// system does not report it.</summary>
internal static partial class ThreadClock
{
    private const int ThreadTime = 3;

    public static double Milliseconds => OperatingSystem.IsLinux() && clock_gettime(ThreadTime, out var t) == 0
        ? t.Seconds * 1e3 + t.Nanoseconds / 1e6 : Stopwatch.GetTimestamp() * 1e3 / Stopwatch.Frequency;

    private struct TimeSpec
    {
        public nint Seconds;
        public nint Nanoseconds;
    }

    [LibraryImport("libc")]
    private static partial int clock_gettime(int clock, out TimeSpec time);
}
