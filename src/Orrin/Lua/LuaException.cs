namespace Orrin.Lua;

/// <summary>An error in a script, prefixed with file and line if the script raised it.</summary>
public sealed class LuaException(string message, string scriptTrace = "", Exception? inner = null) : Exception(message, inner)
{
    /// <summary>The call stack of the script.</summary>
    public string ScriptTrace { get; } = scriptTrace;

    public override string ToString() => ScriptTrace.Length == 0 ? base.ToString() : $"{Message}\n{ScriptTrace}\n{base.ToString()}";
}
