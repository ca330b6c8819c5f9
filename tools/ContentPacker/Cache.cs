using System.Security.Cryptography;
using System.Text;

namespace Vellaro.ContentPacker;

/// <summary>Keeps results that took time to make, under a hash of everything they were made from.</summary>
internal sealed class Cache(string folder)
{
    private readonly HashSet<string> _used = [];

    public static string HashOf(byte[] bytes) => Convert.ToHexStringLower(SHA256.HashData(bytes).AsSpan(0, 16));
    public static string HashOf(string text) => HashOf(Encoding.UTF8.GetBytes(text));

    public byte[] Get(string madeFrom, Func<byte[]> make)
    {
        var path = Path.Combine(folder, HashOf(madeFrom));
        lock (_used)
            _used.Add(path);
        if (File.Exists(path))
            return File.ReadAllBytes(path);
        var bytes = make();
        Directory.CreateDirectory(folder);
        var beside = $"{path}.{Environment.ProcessId}.{Environment.CurrentManagedThreadId}";
        File.WriteAllBytes(beside, bytes);
        File.Move(beside, path, true);
        return bytes;
    }

    /// <summary>Drops entries that neither this run nor any other in the last few days has used.</summary>
    public void Tidy()
    {
        if (!Directory.Exists(folder))
            return;
        var old = Orrin.Time.Provider.GetUtcNow().UtcDateTime.AddDays(-3);
        foreach (var file in new DirectoryInfo(folder).EnumerateFiles())
            if (!_used.Contains(file.FullName) && file.LastWriteTimeUtc < old)
                file.Delete();
    }
}
