using System.Text;
using Vellaro.Server.Content;

namespace Server.Tests;

public sealed class PackedFilesTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("vellaro-test-").FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    [Fact]
    public void Content_that_is_packed_again_while_the_server_runs_is_found()
    {
        Pack("first.bundle", "old", DateTime.UnixEpoch);
        var files = new PackedFiles(_folder);
        Assert.Equal("old", Read(files));

        File.Delete(Path.Combine(_folder, "first.bundle"));
        Pack("second.bundle", "newer", DateTime.UnixEpoch.AddSeconds(1));
        Assert.Equal("newer", Read(files));
    }

    private static string Read(PackedFiles files) => Encoding.UTF8.GetString(files.Find("a")!);

    private void Pack(string bundle, string text, DateTime time)
    {
        File.WriteAllText(Path.Combine(_folder, bundle), text);
        var catalog = Path.Combine(_folder, "catalog.json");
        File.WriteAllText(catalog, $$"""{ "Bundles": [{ "File": "{{bundle}}" }], "Assets": [{ "Address": "a", "Bundle": 0, "At": 0, "Size": {{text.Length}} }] }""");
        File.SetLastWriteTimeUtc(catalog, time);
    }
}
