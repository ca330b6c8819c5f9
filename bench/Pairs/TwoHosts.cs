using System.Diagnostics;

namespace Vellaro.Bench;

/// <summary>Two machines with addresses of their own: network namespaces, joined by a cable. Making them takes root.</summary>
internal static class TwoHosts
{
    public const string Address = "10.77.0.1";
    private const string GuestAddress = "10.77.0.2", Setting = "VELLARO_BENCH_GUEST";

    /// <summary>The namespace for the second player; null if everything runs on one machine.</summary>
    public static string? Guest => Environment.GetEnvironmentVariable(Setting);

    /// <summary>Runs the bench again on the first machine; null if it is there already.</summary>
    public static int? RunAgain(params string[] args)
    {
        if (Guest != null)
            return null;
        var (host, guest) = ($"vellaro-{Environment.ProcessId}-a", $"vellaro-{Environment.ProcessId}-b");
        try
        {
            Ip($"netns add {host}");
            Ip($"netns add {guest}");
            Ip($"-n {host} link add cable type veth peer name cable netns {guest}");
            foreach (var (name, address) in new[] { (host, Address), (guest, GuestAddress) })
            {
                Ip($"-n {name} address add {address}/24 dev cable");
                Ip($"-n {name} link set cable up");
                Ip($"-n {name} link set lo up");
            }
            using var run = Process.Start(new ProcessStartInfo("ip", [.. On(host), .. OwnProcess.Command, .. args]) { Environment = { [Setting] = guest } })!;
            run.WaitForExit();
            return run.ExitCode;
        }
        finally
        {
            Ip($"netns delete {host}");
            Ip($"netns delete {guest}");
        }
    }

    /// <summary>The arguments of `ip` that run a command on one of the machines.</summary>
    public static string[] On(string host) => ["netns", "exec", host];

    private static void Ip(string arguments)
    {
        using var ip = Process.Start("ip", arguments);
        ip.WaitForExit();
        if (ip.ExitCode != 0)
            throw new InvalidOperationException($"ip {arguments} failed");
    }
}
