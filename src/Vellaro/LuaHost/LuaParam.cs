namespace ZEPHEngine.Lua;

public enum LuaParamType
{
    Integer,
    Float,
    String,
    UObject,
    UAsset,
    Boolean,
}

/// <summary>A value set in a template and passed to a script under its name.</summary>
[Serializable]
public class LuaParam
{
    public string? name;
    public LuaParamType paramType;
    public int intValue;
    public float floatValue;
    public string? strValue;
    public bool boolValue;

    /// <summary>A scene object, a component or an asset.</summary>
    public object? uObject;

    public static LuaParam Of(string name, object? value) => value switch
    {
        int n => new() { name = name, paramType = LuaParamType.Integer, intValue = n },
        float n => new() { name = name, paramType = LuaParamType.Float, floatValue = n },
        string text => new() { name = name, paramType = LuaParamType.String, strValue = text },
        bool flag => new() { name = name, paramType = LuaParamType.Boolean, boolValue = flag },
        EngineObject => new() { name = name, paramType = LuaParamType.UObject, uObject = value },
        _ => new() { name = name, paramType = LuaParamType.UAsset, uObject = value },
    };

    public string? GetName() => name;

    public object? GetValue() => paramType switch
    {
        LuaParamType.Integer => intValue,
        LuaParamType.Float => floatValue,
        LuaParamType.String => strValue,
        LuaParamType.UObject or LuaParamType.UAsset => uObject is EngineObject { Exists: false } ? null : uObject,
        LuaParamType.Boolean => boolValue,
        _ => null,
    };
}

[Serializable]
public class LuaParamGroup
{
    public string? name;
    public List<LuaParam> paramList = [];
}

/// <summary>A reference to a row of a configuration table.</summary>
[Serializable]
public class LuaConfigParam
{
    public string? Path;
    public LuaParam? IDInfo;
}
