/*
 * Runs one build from the command line and returns 0 if the content is good, 1 if it has problems
 * and 2 for wrong arguments. Look compares the files with the note of the last good run, which
 * ends the program early if nothing changed. Otherwise Turn waits for other builds, Look is asked
 * again, and Build runs only if there is still something to do.
 */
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
string output = Path.GetFullPath(Setting("CONTENT_OUTPUT", folder)), passphrase = Setting("BUNDLE_PASSPHRASE", "");
(string Name, string Passphrase) config = (Setting("UPDATE_CONFIG_NAME", Builder.PlainConfig), Setting("UPDATE_PASSPHRASE", ""));
if (Look().Holds) return 0;
using FileStream? turn = Turn(); // what others write in their turn was perhaps all that there was to do
// Taken before the build, so that a source changed meanwhile doesn't match the note and leads to
// another run.
Settled settled = Look();
return settled.Holds || Build() ? 0 : 1;

Settled Look()
{
    // The code counts as a source, too: new importers, component types or generators can change
    // what is made from the same content.
    string[] code = [.. Directory.GetFiles(folder, "*.dll"), .. Directory.GetFiles(AppContext.BaseDirectory, "*.dll"), .. art];
    // The note's name depends on the output folder, so that outputs sharing a cache don't
    // overwrite each other's notes.
    return new(Path.Combine(cache, $"settled{Hash.Of(output):x}"), $"{passphrase}|{config}", [content, .. code],
        [Path.Combine(cache, "generated"), Path.Combine(output, "package"), Path.Combine(output, "resources")]);
}

// One build at a time: all of them write the schema, most of them the same cache.
FileStream? Turn()
{
    string place = Path.Combine(content, ".schema", "build");
    // Tries without waiting first, so that the message appears only if another build holds the
    // turn.
    if (GameFiles.TryTurn(place, TimeSpan.Zero) is { } mine) return mine;
    Console.WriteLine("content: another build packs it; this one waits");
    return GameFiles.TryTurn(place, TimeSpan.FromHours(1));
}

bool Build()
{
    Stopwatch clock = Stopwatch.StartNew();
    // The old note goes before anything is written, so that a build that breaks off isn't taken
    // for done. Without the cache folder there is no note, and File.Delete would throw.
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
    // After a bad run no note is left, so the next one builds again and repeats the problems.
    if (good) settled.Note();
    return good;
}

static string Setting(string name, string otherwise) => Environment.GetEnvironmentVariable(name) ?? otherwise;

// A generator needs a public constructor without parameters, or CreateInstance throws.
static IEnumerable<Generator> GeneratorsOf(string file) => Assembly.LoadFrom(Path.GetFullPath(file)).GetTypes()
    .Where(static t => t.IsSubclassOf(typeof(Generator)) && !t.IsAbstract).Select(static t => (Generator)Activator.CreateInstance(t)!);
