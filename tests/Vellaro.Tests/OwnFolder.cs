using System.Runtime.CompilerServices;

namespace Vellaro.Tests;

/// A place of their own for what tests and benches keep as a player: never that of whoever runs them, nor of another run beside this one.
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
