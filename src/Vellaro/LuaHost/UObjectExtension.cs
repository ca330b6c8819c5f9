namespace ZEPHEngine.Extensions;

/// The test whether an engine object still is there. Scripts have it as methods of every such object.
public static class UObjectExtension
{
    public static bool IsNull(EngineObject? obj) => !obj.Alive();
    public static bool IsValid(EngineObject? obj) => obj.Alive();
}
