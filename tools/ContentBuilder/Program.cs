using System.Diagnostics;
using System.Reflection;
using ContentBuilder;

if (args is not [var content, var program, var cache, .. var art])
{
    Console.Error.WriteLine("""
        Checks the content and packs what changed into bundles beside the program.
        Encrypted ones get their key from the environment variable BUNDLE_PASSPHRASE; CONTENT_OUTPUT names another folder for all.
        With UPDATE_CONFIG_NAME "update.json" is stored under that name, encrypted by UPDATE_PASSPHRASE.
        usage: ContentBuilder CONTENT-FOLDER PROGRAM.dll CACHE-FOLDER [ART.dll...]
        The last ones hold generators: classes that make content by code.
        """);
    return 2;
}

Stopwatch clock = Stopwatch.StartNew();
if (!Directory.Exists(cache)) Console.WriteLine("content: all pictures, sounds and levels are made for the first time; that takes some minutes");
ComponentAssemblies assemblies = new(program);
string output = Environment.GetEnvironmentVariable("CONTENT_OUTPUT") ?? Path.GetDirectoryName(Path.GetFullPath(program))!;
Builder builder = new(content, output, cache, assemblies.Stamp, () => new TypeCatalog(assemblies.Load()))
{
    Generators = [.. Builder.Own, .. art.SelectMany(GeneratorsOf)],
    Passphrase = Environment.GetEnvironmentVariable("BUNDLE_PASSPHRASE") ?? "",
    UpdateConfig = (Environment.GetEnvironmentVariable("UPDATE_CONFIG_NAME") ?? Builder.PlainConfig,
        Environment.GetEnvironmentVariable("UPDATE_PASSPHRASE") ?? ""),
};
bool good = builder.Run();
foreach (string line in builder.Problems.Lines(builder.FileOf)) Console.WriteLine(line);
if (builder.CompiledFiles + builder.WrittenFiles > 0)
    Console.WriteLine($"content: {builder.CompiledFiles} files compiled, {builder.WrittenFiles} written in {clock.ElapsedMilliseconds} ms");
return good ? 0 : 1;

static IEnumerable<Generator> GeneratorsOf(string file) => Assembly.LoadFrom(Path.GetFullPath(file)).GetTypes()
    .Where(static t => t.IsSubclassOf(typeof(Generator)) && !t.IsAbstract).Select(static t => (Generator)Activator.CreateInstance(t)!);
