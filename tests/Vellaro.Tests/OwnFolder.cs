using System.Runtime.CompilerServices;

namespace Vellaro.Tests;

/// The tests' own place for what a player keeps: never that of whoever runs them, nor of another run beside this one.
internal static class OwnFolder
{
    [ModuleInitializer]
    internal static void Take()
    {
        // What a measurement takes instead is not this one's to delete: the next start goes on with it.
        var own = Folders.Shared = Directory.CreateTempSubdirectory("vellaro-tests-").FullName;
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            try
            {
                Directory.Delete(own, true);
            }
            catch (IOException)
            {
                // Something is still being written; the system clears its temporary files.
            }
        };
    }
}
