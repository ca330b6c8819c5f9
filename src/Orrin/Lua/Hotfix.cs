namespace Orrin.Lua;

internal static class Hotfix
{
    public static void RemoveAll(LuaEnv env) { }
    public static int Set(nint l, LuaEnv env) => throw new LuaException("methods cannot be replaced yet");
    public static int PushOriginal(nint l, LuaEnv env) => throw new LuaException("methods cannot be replaced yet");
    public static int PushBase(nint l, LuaEnv env) => throw new LuaException("methods cannot be replaced yet");
}
