using System.Runtime.CompilerServices;

namespace Vellaro.Tests;

/// <summary>The tests' own folder for player data, separate from that of the user and of other test runs.</summary>
internal static class OwnFolder
{
    [ModuleInitializer]
    internal static void Take()
    {
        // Only this folder is deleted. A measurement that sets another one continues from it at its next start.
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
