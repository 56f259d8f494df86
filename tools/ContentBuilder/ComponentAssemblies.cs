using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.PortableExecutable;
using System.Runtime.Loader;

namespace ContentBuilder;

/// <summary>
/// The program's assemblies that may hold components: its own, all that it uses and all that it names as its parts, as far as these use
/// the engine.
/// </summary>
sealed class ComponentAssemblies
{
    readonly string folder;
    readonly SortedDictionary<string, Guid> found = new(StringComparer.Ordinal);
    readonly Dictionary<string, bool> visited = new() { ["Engine"] = true }; // each, with whether it uses the engine

    /// <param name="program">The file of the program's main assembly; the others lie beside it.</param>
    public ComponentAssemblies(string program)
    {
        folder = Path.GetDirectoryName(Path.GetFullPath(program))!;
        Visit(Path.GetFileNameWithoutExtension(program));
    }

    bool Visit(string name)
    {
        if (visited.TryGetValue(name, out bool usesEngine)) return usesEngine;
        visited[name] = false;
        string path = Path.Combine(folder, name + ".dll");
        if (!File.Exists(path)) return false;
        using PEReader file = new(File.OpenRead(path));
        if (!file.HasMetadata) return false;
        MetadataReader metadata = file.GetMetadataReader();
        foreach (AssemblyReferenceHandle h in metadata.AssemblyReferences)
            usesEngine |= Visit(metadata.GetString(metadata.GetAssemblyReference(h).Name));
        foreach (string part in PartsIn(metadata)) usesEngine |= Visit(part);
        if (usesEngine) found[name] = metadata.GetGuid(metadata.GetModuleDefinition().Mvid);
        return visited[name] = usesEngine;
    }

    /// <summary>A program that only loads an assembly by its name doesn't refer to it: it says AssemblyMetadata(name, "part").</summary>
    static IEnumerable<string> PartsIn(MetadataReader metadata)
    {
        foreach (CustomAttributeHandle h in metadata.GetAssemblyDefinition().GetCustomAttributes())
        {
            CustomAttribute attribute = metadata.GetCustomAttribute(h);
            if (attribute.Constructor.Kind != HandleKind.MemberReference) continue;
            EntityHandle type = metadata.GetMemberReference((MemberReferenceHandle)attribute.Constructor).Parent;
            if (type.Kind != HandleKind.TypeReference) continue;
            string typeName = metadata.GetString(metadata.GetTypeReference((TypeReferenceHandle)type).Name);
            if (typeName != nameof(AssemblyMetadataAttribute)) continue;
            BlobReader values = metadata.GetBlobReader(attribute.Value);
            values.ReadUInt16(); // the format's mark
            if (values.ReadSerializedString() is { } name && values.ReadSerializedString() == "part") yield return name;
        }
    }

    public IEnumerable<string> Names => found.Keys;

    /// <summary>Another one whenever code changed.</summary>
    public long Stamp => Hash.Of(string.Join('|', [typeof(Component).Module.ModuleVersionId, .. found.Values]));

    public IEnumerable<Assembly> Load()
    {
        AssemblyLoadContext.Default.Resolving += (context, name) =>
            Path.Combine(folder, name.Name + ".dll") is var path && File.Exists(path) ? context.LoadFromAssemblyPath(path) : null;
        return Names.Select(name => AssemblyLoadContext.Default.LoadFromAssemblyPath(Path.Combine(folder, name + ".dll")));
    }
}
