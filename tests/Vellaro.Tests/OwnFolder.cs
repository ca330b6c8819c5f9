using System.Runtime.CompilerServices;

namespace Vellaro.Tests;

/// A place of their own for what tests and benches keep as a player: never that of whoever runs them, nor of another run beside this one.
internal static class OwnFolder
{
    [ModuleInitializer]
    internal static void Take()
    {
        Folders.Shared = Directory.CreateTempSubdirectory("vellaro-tests-").FullName;
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            try
            {
                Directory.Delete(Folders.Shared, true);
            }
            catch (IOException)
            {
                // Something is still being written; the system clears its temporary files.
            }
        };
    }
}
