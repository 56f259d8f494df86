using Mono.Cecil;
using Mono.Cecil.Cil;
using Weaving;

// Called by Weaving.targets with one file of arguments: the assembly, the namespaces, then every assembly it refers to.
string[] lines = File.ReadAllLines(args[0]);
(string path, string[] namespaces, string[] references) =
    (lines[0], lines[1].Split(' ', StringSplitOptions.RemoveEmptyEntries), lines[2..]);
try
{
    using ReferenceResolver resolver = new(references);
    using ModuleDefinition module = ModuleDefinition.ReadModule(path, new ReaderParameters
    {
        AssemblyResolver = resolver,
        InMemory = true,
        ReadSymbols = true,
        SymbolReaderProvider = new DefaultSymbolReaderProvider(throwIfNoSymbol: false),
    });
    Weaver weaver = new(module, namespaces, resolver.Name("Scripting"));
    if (weaver.AlreadyWoven) return 0;
    weaver.Weave();

    // Written aside and moved, so that a build that is broken off never leaves half an assembly that looks up to date.
    string aside = Path.Combine(Path.GetDirectoryName(path)!, "weaving");
    Directory.CreateDirectory(aside);
    string written = Path.Combine(aside, Path.GetFileName(path));
    module.Write(written, new WriterParameters { WriteSymbols = module.HasSymbols, DeterministicMvid = true });
    File.Move(written, path, overwrite: true);
    string symbols = Path.ChangeExtension(written, ".pdb");
    if (File.Exists(symbols)) File.Move(symbols, Path.ChangeExtension(path, ".pdb"), overwrite: true);
    Directory.Delete(aside, recursive: true);
    return 0;
}
catch (WeavingException e)
{
    Console.Error.WriteLine($"{Path.GetFileName(path)} : error WEAVE1: {e.Message}");
    return 1;
}
