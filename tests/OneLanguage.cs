using System.Runtime.CompilerServices;

/// Tests compare texts, so they read English on every system.
internal static class OneLanguage
{
    [ModuleInitializer]
    internal static void Speak() => Orrin.App.Language = "en-US";
}
