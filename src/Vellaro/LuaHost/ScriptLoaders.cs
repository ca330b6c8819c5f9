namespace ZEPHEngine.Lua;

/// <summary>Gives the Lua machine the text of a module. Until the content update has finished, each module is read on demand; after
/// the switch to the game stage, all of them are in memory.</summary>
public abstract class ALuaScriptLoader
{
    protected bool _IsUpdateStage = true;

    public abstract byte[]? ReadScriptBytes(string path, ref string fullPath);

    public virtual void SwitchToGameStage(Action? onComplete, Action<string>? onFailed = null)
    {
        _IsUpdateStage = false;
        Routines.Start(InNextStep(onComplete));
    }

    public byte[]? LoadScript(ref string scriptPath)
    {
        var bytes = ReadScriptBytes(scriptPath, ref scriptPath);
        if (bytes is { Length: > 0 })
            return bytes;
        Log.Error("load luaScript failed.scriptPath = " + scriptPath);
        return null;
    }

    protected static System.Collections.IEnumerator InNextStep(Action? action)
    {
        yield return null;
        action?.Invoke();
    }
}

/// <summary>Reads the scripts of the downloaded content.</summary>
public class CatalogScriptLoader : ALuaScriptLoader
{
    private const string Label = "LuaScripts";
    private const string Folder = "Assets/_Project/LuaScripts/";
    private const string e_bytes = ".bytes";

    /// <summary>Held as assets, so that the next `require` finds scripts that were repacked while the program runs.</summary>
    private Dictionary<string, TextAsset> _AllLuaScript = [];

    public override byte[]? ReadScriptBytes(string path, ref string fullPath)
    {
        fullPath = path + e_bytes;
        return !_IsUpdateStage && _AllLuaScript.TryGetValue(fullPath, out var script) ? script.Bytes
            : Assets.Exists(fullPath) ? Assets.Load<TextAsset>(fullPath)?.Bytes : null;
    }

    public override void SwitchToGameStage(Action? onComplete, Action<string>? onFailed = null)
    {
        _IsUpdateStage = false;
        _AllLuaScript = [];
        VLDebug.Log("Start loading LuaScripts");
        var locations = Assets.Locate(Label);
        if (locations.Count == 0)
        {
            Fail("CatalogScriptLoader-Load LuaScripts Locations Failed!", onFailed);
            return;
        }
        Assets.LoadAllAsync<TextAsset>(Label).Completed += batch =>
        {
            if (batch.Result is not { Count: > 0 })
            {
                Fail("CatalogScriptLoader-Load LuaScripts Assets Failed!", onFailed);
                return;
            }
            foreach (var location in locations)
                if (Assets.Load<TextAsset>(location.Address) is { } script)
                    _AllLuaScript[location.Path.Replace(Folder, "")] = script;
            Preparation.Begin(typeof(CatalogScriptLoader).Assembly, JsonSamples.Prepare);
            Routines.Start(InNextStep(onComplete));
        };
    }

    private static void Fail(string why, Action<string>? onFailed)
    {
        Log.Error(why);
        Routines.Start(InNextStep(() => onFailed?.Invoke(why)));
    }
}

/// <summary>Reads modules from plain files: for tests and tools.</summary>
[HiddenFromScripts]
public class FileScriptLoader(string scriptDir, string extension = ".txt") : ALuaScriptLoader
{
    public override byte[]? ReadScriptBytes(string path, ref string fullPath)
    {
        fullPath = path;
        if (string.IsNullOrEmpty(path) || string.IsNullOrEmpty(scriptDir))
            return null;
        fullPath = $"{scriptDir}/{path}{extension}";
        return System.IO.File.Exists(fullPath) ? System.IO.File.ReadAllBytes(fullPath) : null;
    }
}
