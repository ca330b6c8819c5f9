namespace Orrin.Lua;

/// The methods of this class, or this one, cannot be replaced by scripts.
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Method | AttributeTargets.Constructor)]
public sealed class NoHotfixAttribute : Attribute;
