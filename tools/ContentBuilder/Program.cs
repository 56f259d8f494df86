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

string folder = Path.GetDirectoryName(Path.GetFullPath(program))!;
string output = Setting("CONTENT_OUTPUT", folder), passphrase = Setting("BUNDLE_PASSPHRASE", "");
(string Name, string Passphrase) config = (Setting("UPDATE_CONFIG_NAME", Builder.PlainConfig), Setting("UPDATE_PASSPHRASE", ""));
string[] code = [.. Directory.GetFiles(folder, "*.dll"), .. Directory.GetFiles(AppContext.BaseDirectory, "*.dll"), .. art];
Settled settled = new(Path.Combine(cache, "settled"), $"{passphrase}|{config}", [content, .. code],
    [Path.Combine(cache, "generated"), Path.Combine(output, "package"), Path.Combine(output, "resources")]);
return settled.Holds || Build() ? 0 : 1;

bool Build()
{
    Stopwatch clock = Stopwatch.StartNew();
    if (!Directory.Exists(cache)) Console.WriteLine("content: all pictures, sounds and levels are made for the first time; that takes some minutes");
    else settled.Forget();
    ComponentAssemblies assemblies = new(program);
    Builder builder = new(content, output, cache, assemblies.Stamp, () => new TypeCatalog(assemblies.Load()))
    {
        Generators = [.. Builder.Own, .. art.SelectMany(GeneratorsOf)],
        Passphrase = passphrase,
        UpdateConfig = config,
    };
    bool good = builder.Run();
    foreach (string line in builder.Problems.Lines(builder.FileOf)) Console.WriteLine(line);
    if (builder.CompiledFiles + builder.WrittenFiles > 0)
        Console.WriteLine($"content: {builder.CompiledFiles} files compiled, {builder.WrittenFiles} written in {clock.ElapsedMilliseconds} ms");
    if (good) settled.Note();
    return good;
}

static string Setting(string name, string otherwise) => Environment.GetEnvironmentVariable(name) ?? otherwise;

static IEnumerable<Generator> GeneratorsOf(string file) => Assembly.LoadFrom(Path.GetFullPath(file)).GetTypes()
    .Where(static t => t.IsSubclassOf(typeof(Generator)) && !t.IsAbstract).Select(static t => (Generator)Activator.CreateInstance(t)!);
