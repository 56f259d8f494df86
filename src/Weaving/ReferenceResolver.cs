/*
 * Answers assembly lookups from a fixed list of files, by file name without extension and
 * regardless of case. Resolve opens an assembly when it is first asked for and keeps it, so that
 * later requests get the same definition until Dispose closes them all.
 */
using Mono.Cecil;

namespace Weaving;

/// <summary>Finds referenced assemblies among the very files that the compiler was given.</summary>
sealed class ReferenceResolver(IEnumerable<string> files) : IAssemblyResolver
{
    /// <summary>
    /// Two files of the same simple name make ToDictionary throw.
    /// </summary>
    readonly Dictionary<string, string> paths =
        files.ToDictionary(file => Path.GetFileNameWithoutExtension(file), StringComparer.OrdinalIgnoreCase);
    readonly Dictionary<string, AssemblyDefinition> opened = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>The name by which a module refers to an assembly among the files.</summary>
    public AssemblyNameReference Name(string assembly) => paths.ContainsKey(assembly)
        ? Resolve(new AssemblyNameReference(assembly, null)).Name
        : throw new WeavingException($"woven code calls the assembly {assembly}, to which the project doesn't refer");

    public AssemblyDefinition Resolve(AssemblyNameReference name) => Resolve(name, new ReaderParameters());

    public AssemblyDefinition Resolve(AssemblyNameReference name, ReaderParameters parameters)
    {
        if (opened.TryGetValue(name.Name, out AssemblyDefinition? assembly)) return assembly;
        if (!paths.TryGetValue(name.Name, out string? path)) throw new AssemblyResolutionException(name);
        // Passing itself on makes the opened assembly look up its own references here too. Only
        // the simple name counts; versions aren't compared.
        return opened[name.Name] = AssemblyDefinition.ReadAssembly(path, new ReaderParameters { AssemblyResolver = this });
    }

    /// <summary>
    /// Definitions read their files on demand, so the resolver must outlive their use.
    /// </summary>
    public void Dispose()
    {
        foreach (AssemblyDefinition assembly in opened.Values) assembly.Dispose();
    }
}
