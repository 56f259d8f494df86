using System.Diagnostics;
using System.Reflection;

namespace ContentBuilder;

/// <summary>
/// Builds all content: runs the generators, compiles the files that changed, writes the bundles whose assets changed.
/// The order of <see cref="Run"/> is the whole story.
/// </summary>
/// <param name="content">The folder of the sources.</param>
/// <param name="output">The program's folder.</param>
/// <param name="cache">For what is worth keeping between two runs.</param>
/// <param name="program">Changes whenever the program's types may have changed.</param>
public sealed class Builder(string content, string output, string cache, long program, Func<TypeCatalog> types)
{
    readonly BuildCache known = new(cache, output, CodeOf(typeof(Builder)));
    readonly Lazy<TypeCatalog> catalog = new(types);

    /// <summary>The generators that are part of the builder.</summary>
    public static IReadOnlyList<Generator> Own { get; } = [new Tables.SheetImporter()];

    public const string PlainConfig = "update.json";

    public IReadOnlyList<Generator> Generators { get; init; } = Own;
    /// <summary>For the keys of encrypted bundles, unless the content names another.</summary>
    public string Passphrase { get; init; } = "";
    /// <summary>The name under which the update configuration is stored; any other than its own has it encrypted.</summary>
    public (string Name, string Passphrase) UpdateConfig { get; init; } = (PlainConfig, "");
    public Problems Problems { get; } = new();
    public int CompiledFiles { get; private set; }
    public int WrittenFiles { get; private set; }

    /// <summary>False if something is wrong with the content; then nothing is written.</summary>
    public bool Run()
    {
        if (!Generate(new(content))) return false;
        FindDoubles();
        Sources sources = new([.. Generators.Select(FolderOf), content]);
        BundleRules rules = new(sources, Problems, Passphrase);
        Source[] assets = [.. sources.All.Where(f => IsAsset(f, sources, rules))];

        rules.CheckNames(assets, Problems);
        Compile(assets, sources);
        if (known.Program != program) OutputFile.Write(Path.Combine(content, ".schema", "content.xsd"), new Schema(catalog.Value).Write());
        if (Problems.Count == 0) WrittenFiles = new ProgramFolder(output, rules, UpdateConfig, known, Problems).Write(assets);
        known.Program = program;
        known.Save();
        return Problems.Count == 0;
    }

    bool IsAsset(Source file, Sources sources, BundleRules rules) =>
        rules.Of(file) is not null && !PictureFile.IsSideFile(file, sources) && !Generators.Any(g => g.WorksOn(file));

    /// <summary>Another one when the code of a type's assembly changed, or what generators and the builder share.</summary>
    static long CodeOf(Type type) => Hash.Of($"{type.Module.ModuleVersionId} {typeof(Generator).Module.ModuleVersionId}");

    /// <summary>Where a file of the content lies: among the authored ones, or where a generator wrote it.</summary>
    public string FileOf(string path) =>
        Generators.Select(FolderOf).Prepend(content).Select(folder => Path.Combine(folder, path)).FirstOrDefault(File.Exists)
        ?? Path.Combine(content, path);

    string FolderOf(Generator g) => Path.Combine(cache, "generated", g.Name);

    /// <summary>False if there is nothing to go on with, because a generator failed that never ran well.</summary>
    bool Generate(Sources written)
    {
        bool complete = true;
        Parallel.ForEach(Generators, g =>
        {
            Source[] sources = [.. written.All.Where(g.WorksOn)];
            long stamp = CodeOf(g.GetType()) ^ Hash.Of(string.Join('|', sources.Select(f => $"{f.FilePath}:{f.Stamp}")));
            Problems problems = new();
            GeneratorOutput made = new(FolderOf(g), sources, problems);
            long last = made.Stamp;
            if (last == stamp) return;

            made.Drop(); // what a run left that was ended
            try { g.Run(made); }
            catch (Exception e) { AddMistake(problems, g, e); }
            if (problems.Count == 0) made.Keep(stamp);
            else made.Drop();
            Problems.Add(problems);
            if (problems.Count > 0 && last == 0) complete = false;
        });
        return complete;
    }

    /// <summary>Names the line of the generator's own code at which it failed.</summary>
    static void AddMistake(Problems problems, Generator g, Exception e)
    {
        while (e is TypeInitializationException or TargetInvocationException or AggregateException && e.InnerException is { } reason)
            e = reason;
        StackFrame? line = new StackTrace(e, fNeedFileInfo: true).GetFrames()
            .FirstOrDefault(frame => frame.GetFileName() is not null && frame.GetMethod()?.Module == g.GetType().Module);
        if (line is null) problems.Add(new(g.Name), $"the generator failed: {e}");
        else problems.Add(new(line.GetFileName()!, line.GetFileLineNumber(), line.GetFileColumnNumber()), $"{e.GetType().Name}: {e.Message}");
    }

    /// <summary>What two generators make under one name, only one of them would show.</summary>
    void FindDoubles()
    {
        Dictionary<string, string> makers = [];
        foreach (Generator g in Generators)
            foreach (Source made in new Sources(FolderOf(g)).All)
                if (!makers.TryAdd(made.FilePath, g.Name))
                    Problems.Add(new(made.FilePath), $"both '{makers[made.FilePath]}' and '{g.Name}' make it");
    }

    void Compile(Source[] assets, Sources sources)
    {
        foreach (string gone in known.Files.Keys.Except(assets.Select(f => f.FilePath)).ToArray()) known.Files.Remove(gone);
        Source[] changed = [.. assets.Where(f => !UpToDate(f))];
        if (changed.Length > 0) _ = catalog.Value; // loads the program's types, once
        Parallel.ForEach(changed, file =>
        {
            Dictionary<string, long> typesSeen = [];
            Compilation compilation = new(sources, catalog.Value.Noting(typesSeen));
            Compiled? done = null;
            try { done = compilation.Run(file); }
            catch (Exception e) { compilation.Problems.Add(new(file.FilePath), $"the builder failed on it: {e}"); }
            Problems.Add(compilation.Problems);
            lock (known)
            {
                known.Files.Remove(file.FilePath);
                if (done is null) return;
                known.Files[file.FilePath] = new(file.Stamp, done, compilation.Inputs.Seen, typesSeen);
                CompiledFiles++;
            }
        });

        bool UpToDate(Source file) => known.Files.TryGetValue(file.FilePath, out BuildCache.Entry? e)
            && e.Stamp == file.Stamp && e.Inputs.All(i => sources.StampOf(i.Key) == i.Value)
            && (known.Program == program || e.Types.All(t => catalog.Value.StampOf(t.Key) == t.Value));
    }
}
