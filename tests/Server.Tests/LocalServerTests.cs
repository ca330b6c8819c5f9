using System.Net;
using System.Net.Sockets;
using Vellaro.Match3.Services;

namespace Server.Tests;

public sealed class LocalServerTests
{
    /// After a crash, another program may be using the known address.
    [Fact]
    public async Task Another_program_at_the_servers_address_is_not_mistaken_for_it()
    {
        var shared = Folders.Shared;
        Folders.Shared = Directory.CreateTempSubdirectory("vellaro-shared-").FullName;
        var known = $"http://127.0.0.1:{FreePort()}";
        using var stranger = new HttpListener();
        stranger.Prefixes.Add(known + "/");
        stranger.Start();
        _ = Greet(stranger);
        Directory.CreateDirectory(Folders.Shared + "/server");
        await File.WriteAllTextAsync(Folders.Shared + "/server/server.address", known);
        // In a build from source, the server lies outside the game's folders.
        LocalServer.Folder = Directory.CreateSymbolicLink(Folders.Shared + "-program", AppContext.BaseDirectory).FullName;
        try
        {
            var address = await LocalServer.Start();
            using var http = new HttpClient();
            Assert.Contains("\"servers\"", await http.GetStringAsync(address + "/entry"));
            Assert.Equal(address, await File.ReadAllTextAsync(Folders.Shared + "/server/server.address"));
        }
        finally
        {
            (Folders.Shared, LocalServer.Folder) = (shared, AppContext.BaseDirectory);
        }
    }

    private static int FreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    private static async Task Greet(HttpListener stranger)
    {
        while (stranger.IsListening)
            try
            {
                using var reply = (await stranger.GetContextAsync()).Response;
                reply.Headers["Vellaro.Server"] = "1";
                await reply.OutputStream.WriteAsync("hello"u8.ToArray());
            }
            catch (Exception e) when (e is HttpListenerException or ObjectDisposedException)
            {
                return;
            }
    }
}
