using System.Security.Cryptography;
using System.Text;

namespace Vellaro.Server;

/// <summary>The folder with the players' data. Only this user can read it, and only one server at a time uses it.</summary>
internal sealed class OwnFolder : IDisposable
{
    private const string TakenFile = "server.taken", SecretFile = "server.secret";
    private const UnixFileMode Private = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;

    /// <summary>The previous server may still be closing.</summary>
    private static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(5), Pause = TimeSpan.FromMilliseconds(50);

    private readonly FileStream _taken;
    private readonly byte[] _secret;

    private OwnFolder(string path, FileStream taken)
    {
        _taken = taken;
        var secret = Path.Combine(path, SecretFile);
        // A full disk leaves an empty file behind, which anybody could guess.
        if (!File.Exists(secret) || new FileInfo(secret).Length == 0)
            File.WriteAllText(secret, World.NewSecret());
        _secret = File.ReadAllBytes(secret);
    }

    public static async Task<OwnFolder> Take(string path)
    {
        Directory.CreateDirectory(path);
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(path, Private);
        return new OwnFolder(path, await Reserve(Path.Combine(path, TakenFile)));
    }

    private static async Task<FileStream> Reserve(string file)
    {
        for (var left = LongestWait; ; left -= Pause)
            try
            {
                return new FileStream(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (left > TimeSpan.Zero)
            {
                await Task.Delay(Pause, TimeProvider.System);
            }
    }

    /// <summary>Proves that this server knows the folder's secret without revealing it.</summary>
    public string Prove(string word) => Convert.ToHexStringLower(HMACSHA256.HashData(_secret, Encoding.UTF8.GetBytes(word)));

    public void Dispose() => _taken.Dispose();
}
