namespace Orrin.Lua;

/// <summary>Scripts cannot replace this method, or any method of this class.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Method | AttributeTargets.Constructor)]
public sealed class NoHotfixAttribute : Attribute;
