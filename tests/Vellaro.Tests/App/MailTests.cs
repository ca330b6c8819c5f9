using System.Net;
using System.Net.Sockets;
using Vellaro.Tools;

namespace Vellaro.Tests.App;

public sealed class MailTests
{
    [Fact]
    public void A_mail_has_all_recipients_and_attachments()
    {
        using var folder = new TestFolder();
        var file = Folders.Data + "/log.txt";
        File.WriteAllText(file, "hello");
        using var mail = MailUtility.Write("Title", "Text", "me@mail.test", ["a@mail.test", "b@mail.test"], [file]);
        Assert.Equal(["a@mail.test", "b@mail.test"], mail.To.Select(to => to.Address));
        Assert.Equal(("log.txt", "application/octet-stream"), (mail.Attachments[0].Name, mail.Attachments[0].ContentType.MediaType));
        Assert.Throws<ArgumentException>(() => MailUtility.Write("Title\r\nBcc: c@mail.test", "", "me@mail.test", [], []));
    }

    /// <summary>The server offers no encryption, so it must never receive the password.</summary>
    [Fact]
    public async Task A_mail_server_without_encryption_never_gets_the_password()
    {
        var dispatcher = new SceneObject("dispatcher");
        dispatcher.AddComponent<OrrinMainThreadDispatcher>();
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        var heard = Talk(server);
        var mail = MailUtility.CreateInstance();
        bool? isSent = null;
        mail.OnMailSent = sent => isSent = sent;
        mail.SendMail("Title", "Text", "me@mail.test", "hush", "a@mail.test", "127.0.0.1", ((IPEndPoint)server.LocalEndpoint).Port, null, null);
        var lines = await heard.WaitAsync(TimeSpan.FromMinutes(2));
        Assert.True(SpinWait.SpinUntil(() =>
        {
            GameLoop.Step();
            return isSent != null;
        }, 10_000));
        Assert.False(isSent);
        Assert.DoesNotContain(lines, line => line.StartsWith("AUTH") || line.StartsWith("MAIL"));
        MailUtility.DestroyInstance();
        EngineObject.DestroyNow(dispatcher);
    }

    private static async Task<List<string>> Talk(TcpListener server)
    {
        using var client = await server.AcceptTcpClientAsync();
        using var reader = new StreamReader(client.GetStream());
        await using var writer = new StreamWriter(client.GetStream()) { AutoFlush = true, NewLine = "\r\n" };
        var lines = new List<string>();
        await writer.WriteLineAsync("220 mail.test");
        while (await reader.ReadLineAsync() is { } line)
        {
            lines.Add(line);
            await writer.WriteLineAsync("250 fine");
        }
        return lines;
    }
}
