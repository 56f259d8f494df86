namespace ContentBuilder;

/// <summary>What a file becomes in a bundle.</summary>
/// <param name="Data">The packed form of markup; of other files what stands before their own bytes.</param>
/// <param name="Needs">The paths of the assets that it refers to.</param>
public sealed record Compiled(string Kind, byte[] Data, string[] Needs);

/// <summary>Turns one file into its packed form, checking it on the way.</summary>
public sealed class Compilation(Sources sources, TypeCatalog types)
{
    readonly Problems problems = new();

    public Inputs Inputs => field ??= new(sources, problems);
    public Problems Problems => problems;

    /// <summary>None if something is wrong; the problems tell what.</summary>
    public Compiled? Run(Source file)
    {
        Compiled? done = null;
        if (file.IsMarkup)
        {
            if (Inputs.Read(file) is { } root && Read(file.FilePath, root) is { } draft)
                done = new(draft.IsScene ? AssetKind.Scene : AssetKind.Tree, DraftPacker.Pack(draft, out string[] needs), needs);
        }
        else
        {
            Importer importer = Importer.Of(file);
            done = new(importer.Kind, importer.Head?.Invoke(file, this) ?? [], []);
        }
        return problems.Count == 0 ? done : null;
    }

    Draft? Read(string path, Element root)
    {
        Draft draft = new MarkupReader(Inputs, types, problems).Read(path, root);
        return problems.Count == 0 ? draft : null;
    }

    /// <summary>The packed form of a side file that holds a single record; nothing, with the problems noted, if it is wrong.</summary>
    internal byte[] PackRecord(Source file, Type type)
    {
        if (Inputs.Read(file) is not { } root || Read(file.FilePath, root) is not { } draft) return [];
        if (draft.Source?.Type == type) return DraftPacker.Pack(draft.Source);
        string wanted = TypeCatalog.NameOf(type);
        problems.Add(new(file.FilePath, root.Line, root.Column), $"the file beside a picture begins with <{wanted}>, not <{root.Name}>");
        return [];
    }
}
