using System.Runtime.CompilerServices;

/// <summary>Tests compare texts, so they read English on every system.</summary>
internal static class OneLanguage
{
    [ModuleInitializer]
    internal static void Speak() => Orrin.App.Language = "en-US";
}
