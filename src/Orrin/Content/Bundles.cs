using System.Collections.Concurrent;
using Microsoft.Win32.SafeHandles;

namespace Orrin;

/// <summary>Reads the bytes of assets from the bundle files, on any thread: pictures and sounds are decoded in the background, even
/// while new content replaces the current one.</summary>
internal static class Bundles
{
    private const int Head = 1024;
    private static volatile OpenFiles _open = new([]);

    public static void Use(IReadOnlyList<string> folders) => _open = new OpenFiles(folders);

    public static byte[] Read(AssetEntry entry) => Read(entry, entry.Size);

    /// <summary>Reads only the beginning, which is enough to tell the size of a picture.</summary>
    public static byte[] ReadHead(AssetEntry entry) => Read(entry, Math.Min(entry.Size, Head));

    private static byte[] Read(AssetEntry entry, int size)
    {
        var bytes = new byte[size];
        var read = RandomAccess.Read(_open.Find(entry.File!.File), bytes, entry.At);
        return read == bytes.Length ? bytes : throw new EndOfStreamException($"{entry.File.File} is cut short");
    }

    /// <summary>Files that are no longer used are closed after their last reader is done.</summary>
    private sealed class OpenFiles(IReadOnlyList<string> folders)
    {
        private readonly ConcurrentDictionary<string, SafeFileHandle> _files = new();

        public SafeFileHandle Find(string name) => _files.GetOrAdd(name, Open);

        private SafeFileHandle Open(string name)
        {
            var folder = folders.FirstOrDefault(f => File.Exists(Path.Combine(f, name)))
                ?? throw new FileNotFoundException($"the bundle {name} is not there");
            return File.OpenHandle(Folders.ToRead(Path.Combine(folder, name)), share: FileShare.Read | FileShare.Delete);
        }
    }
}
