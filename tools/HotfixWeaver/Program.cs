using Mono.Cecil;
using Mono.Cecil.Cil;

namespace HotfixWeaver;

/// Gives every method of the game's classes a slot that a script's function can take. Runs after the compiler:
///     HotfixWeaver ASSEMBLY RUNTIME REFERENCES
/// with the assembly to change in place, the engine's assembly, and a file that lists all references.
internal static class Program
{
    private static int Main(string[] args)
    {
        if (args.Length != 3)
        {
            Console.Error.WriteLine("usage: HotfixWeaver ASSEMBLY ENGINE REFERENCES");
            return 2;
        }
        using var resolver = new DefaultAssemblyResolver();
        foreach (var folder in File.ReadLines(args[2]).Select(Path.GetDirectoryName).Distinct())
            resolver.AddSearchDirectory(folder);
        using var engine = ModuleDefinition.ReadModule(args[1], new ReaderParameters { AssemblyResolver = resolver });
        var written = args[0] + ".woven";
        using (var module = ModuleDefinition.ReadModule(args[0], new ReaderParameters
               {
                   AssemblyResolver = resolver,
                   ReadSymbols = true,
                   InMemory = true,
                   SymbolReaderProvider = new PortablePdbReaderProvider(),
               }))
        {
            if (module.GetType(Weaver.SlotsName) != null)
                return 0;
            new Weaver(module, engine).Run();
            module.Write(written, new WriterParameters { WriteSymbols = true, SymbolWriterProvider = new PortablePdbWriterProvider() });
        }
        File.Move(Path.ChangeExtension(written, ".pdb"), Path.ChangeExtension(args[0], ".pdb"), true);
        File.Move(written, args[0], true);
        return 0;
    }
}
