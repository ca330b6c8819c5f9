namespace ZEPHEngine.Extensions;

/// <summary>Tests whether an engine object still exists. Scripts can call it as a method on every such object.</summary>
public static class UObjectExtension
{
    public static bool IsNull(EngineObject? obj) => !obj.Alive();
    public static bool IsValid(EngineObject? obj) => obj.Alive();
}
