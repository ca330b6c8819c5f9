namespace Vellaro.Match3.Managers;

/// <summary>Configuration files received from the server, kept between runs of the same program version.</summary>
public partial class ConfigResourceLoader
{
    private string _baseConfigVersionDir = "";

    /// <summary>The stored text if its bytes match the digest (32 lowercase hex digits), otherwise empty.</summary>
    public string GetConfigFile(string name, string md5) =>
        FindConfigFile(name) is { } path && VLEncryption.GetMD5HashFromFile(path) == md5 ? File.ReadAllText(path) : "";

    public string GetConfigFile(string name) => FindConfigFile(name) is { } path ? File.ReadAllText(path) : "";

    public void SaveConfigFile(string name, string content) => SafeFile.Write(ConfigFilePath(name)
        ?? throw new InvalidOperationException($"The configuration {name} cannot be kept: its name leads elsewhere, or it is too early"), content);

    /// <summary>Deletes the files of other versions.</summary>
    private void CheckCreateConfigDir()
    {
        var (folder, version) = (Folders.Data + "/vlconfigs", Match3Util.GetAppVersion());
        _baseConfigVersionDir = $"{folder}/{version}";
        Directory.CreateDirectory(_baseConfigVersionDir);
        foreach (var other in Directory.EnumerateDirectories(folder).Where(f => !f.EndsWith(version, StringComparison.Ordinal)))
            Directory.Delete(other, true);
    }

    private string? FindConfigFile(string name) => ConfigFilePath(name) is { } path && File.Exists(path) ? path : null;

    /// <summary>Names come from the server, so they must not lead out of the folder.</summary>
    private string? ConfigFilePath(string name) =>
        _baseConfigVersionDir == "" ? null : Folders.Within(_baseConfigVersionDir, name + ".json");
}
