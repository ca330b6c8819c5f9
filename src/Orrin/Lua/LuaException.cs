namespace Orrin.Lua;

/// An error of a script, with file and line in front when the script raised it.
public sealed class LuaException(string message, string scriptTrace = "", Exception? inner = null) : Exception(message, inner)
{
    /// Where the script stood.
    public string ScriptTrace { get; } = scriptTrace;

    public override string ToString() => ScriptTrace.Length == 0 ? base.ToString() : $"{Message}\n{ScriptTrace}\n{base.ToString()}";
}
