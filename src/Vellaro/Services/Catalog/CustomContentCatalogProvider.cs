using System.Security.Cryptography;
using System.Text;

namespace Vellaro.Tools;

/// <summary>Decides which catalog a request means: the one set from outside, else the file it names, else the shipped one.</summary>
public static class CustomContentCatalogProvider
{
    private static string? _externalCatalogPath;

    public static void SetExternalCatalogPath(string path) => _externalCatalogPath = path;
    public static void ClearStaticDatas() => _externalCatalogPath = null;

    /// <summary>Null, with a line in the log, if the file can't be read.</summary>
    public static ContentCatalog? Provide(string location)
    {
        var path = string.IsNullOrEmpty(_externalCatalogPath) ? location : _externalCatalogPath;
        try
        {
            if (!File.Exists(path))
            {
                VLDebug.Log($"CustomContentCatalogProvider can not find path {path}, use original provide function");
                return ContentCatalog.Load(Path.Combine(ContentFolder.Find(), ContentCatalog.FileName));
            }
            var hash = Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(path)));
            VLDebug.Log($"CustomContentCatalogProvider read from {path}, hash: {hash}");
            return ContentCatalog.Load(path);
        }
        catch (Exception e)
        {
            VLDebug.LogError($"CustomContentCatalogProvider-Provide:{e.Message}");
            return null;
        }
    }
}
