using System.Text;
using System.Text.Json.Nodes;
using Vellaro.Extensions;
using ZEPHEngine;
using Version = ZEPHEngine.Version;

namespace Vellaro.Match3.Controllers;

// Which content is in use, and whether it, or the program, is too old.
public partial class MainLoadingController
{
    private const string _localResouceSavedFile = "resource.json";
    private const string ResourceVersion = "resource_version";

    private Version? _localResVersion;

    public Version AppVersion => new(VLBuildSettings.Text("app_version"));

    /// <summary>The version of the content that came with the program.</summary>
    public Version AppResVersion => new(VLBuildSettings.Text(ResourceVersion));

    /// <summary>The version of the content downloaded since; null when there is none.</summary>
    public Version? LocalResVersion
    {
        get
        {
            var path = GetLocalResFilePath();
            if (_localResVersion != null || !File.Exists(path))
                return _localResVersion;
            try
            {
                _localResVersion = new Version(JsonNode.Parse(File.ReadAllText(path))![ResourceVersion]!.ToString());
            }
            catch (Exception e)
            {
                VLDebug.LogError($" LocalResVersion Get Failed, reason:JToken Parse Failed, delete file:{path}, msg:{e.Message}");
                RemoveFile(path);
            }
            return _localResVersion;
        }
    }

    private Version RemoteResVersion => new(_entryData!.resource!.version ?? "");

    public string GetLocalResFilePath() => Path.Combine(Folders.Data, _localResouceSavedFile);

    public bool IsAppNeedUpdate()
    {
        var remote = new Version(_entryData!.servers!.min_version ?? "");
        VLDebug.Log($"App版本号remoteVer:{remote}----appVer:{AppVersion}");
        var needs = VersionUtility.Compare(remote, AppVersion) == 1;
        VLDebug.Log(needs ? "App需要更新" : "App不需要更新");
        return needs;
    }

    public bool IsResNeedUpdate()
    {
        var local = LocalResVersion ?? AppResVersion;
        VLDebug.Log($"Res版本号remoteVer:{RemoteResVersion}----resVer:{local}");
        var needs = VersionUtility.Compare(RemoteResVersion, local) == 1;
        VLDebug.Log(needs ? "Res需要更新" : "Res不需要更新");
        return needs;
    }

    /// <summary>Content for an older program, or for another main version, is deleted before the update.</summary>
    public bool IsLocalResNeedClear()
    {
        if (LocalResVersion is not { } local)
        {
            VLDebug.Log("LocalRes不需要清理, LocalResVersion = null");
            return false;
        }
        var why = VersionUtility.Compare(AppResVersion, local) == 1 ? $"Compare, AppResVersion:{AppResVersion}"
            : VersionUtility.CompareMajor(RemoteResVersion, local) == 1 ? $"CompareMajor, remoteResVersion:{RemoteResVersion}"
            : VersionUtility.CompareMinor(RemoteResVersion, local) == 1 ? $"CompareMinor, remoteResVersion:{RemoteResVersion}"
            : null;
        VLDebug.Log(why == null ? "LocalRes不需要清理" : $"LocalRes需要清理, {why}----LocalResVersion:{local}");
        return why != null;
    }

    /// <summary>The newer of the two.</summary>
    public string GetResFinalVersion() =>
        (LocalResVersion is { } local && VersionUtility.Compare(local, AppResVersion) == 1 ? local : AppResVersion).ToString();

    public void SaveRemoteResVersion()
    {
        try
        {
            var version = _entryData!.resource!.version ?? "";
            _localResVersion = new Version(version);
            SaveFile(GetLocalResFilePath(), new JsonObject { [ResourceVersion] = version }.ToString());
        }
        catch (Exception e)
        {
            VLDebug.LogWarning($"ResVersionFile Saved Failed:{e}");
        }
    }

    /// <summary>Only within the player's folder.</summary>
    public void SaveFile(string filePath, string content)
    {
        VLDebug.Log($"SaveFile----path:{filePath}----content:{content}");
        SafeFile.Write(Folders.Writable(filePath), [.. Encoding.UTF8.GetPreamble(), .. Encoding.UTF8.GetBytes(content)]);
    }

    public void RemoveFile(string filePath) => File.Delete(Folders.Writable(filePath));
}
