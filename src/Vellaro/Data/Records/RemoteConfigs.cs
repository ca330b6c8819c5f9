namespace Vellaro.Match3.Datas;

// Configuration files that the server hands out.

public class SRemoteConfigParam : SCommonParam
{
    public int configType, id;
}

public class SConfigResult : SBaseResult
{
    public List<SConfigItem>? items;
    public string? root, version;
}

public class SConfigItem
{
    public string? name, md5, path;
}
