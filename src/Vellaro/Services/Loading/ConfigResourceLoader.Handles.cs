namespace Vellaro.Match3.Managers;

/// <summary>An asset loaded by name, with the handle that keeps it loaded.</summary>
public class ResHandle
{
    public string ResName = "";
    public AssetHandle? Handle;
    public object? Res;
}

/// <summary>Assets of any kind by name, each loaded once until the lobby's pages are released.</summary>
public partial class ConfigResourceLoader
{
    public List<ResHandle> ResHandles = [];

    public void ReleaseResHandles()
    {
        ResHandles.ForEach(Release);
        ResHandles.Clear();
    }

    public void ReleaseObject(object obj)
    {
        if (ResHandles.Find(record => record.Res == obj) is { } record)
            Release(record);
        else
            ResourceTools.UnloadAsset(obj);
    }

    private static void Release(ResHandle record)
    {
        ResourceTools.UnloadAsset(record.Res);
        record.Handle?.Release();
        (record.ResName, record.Handle, record.Res) = ("", null, null);
    }

    /// <summary>The name is inserted into the format; without a format the name is the address.</summary>
    private T? GetIntimeRes<T>(string objName, string objPathFormat) where T : class
    {
        if (ResHandles.Find(record => record.ResName == objName && record.Res != null) is { } known)
            return known.Res as T;
        var load = Assets.LoadAsync<T>(string.IsNullOrEmpty(objPathFormat) ? objName : string.Format(objPathFormat, objName));
        load.WaitForCompletion();
        if (load.Result is { } result)
        {
            ResHandles.Add(new ResHandle { ResName = objName, Handle = load, Res = result });
            return result;
        }
        VLDebug.LogWarning($"can't load res {objName}, reason:{load.Error}");
        load.Release();
        return null;
    }
}
