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
            if (Inputs.Read(file) is not { } root || Read(file.FilePath, root) is not { } draft) return null;
            if (draft.Source?.Type == typeof(TextureSource)) // one that has its picture is no asset
                problems.Add(draft.Source.Fields.Place, $"it stands beside no picture: {Inputs.Missing(file.FilePath[..^".xml".Length])}");
            else done = new(draft.IsScene ? AssetKind.Scene : AssetKind.Tree, DraftPacker.Pack(draft, out string[] needs), needs);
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
        Draft draft = new MarkupReader(Inputs, types, problems, new(Inputs, types, problems)).Read(path, root);
        return problems.Count == 0 ? draft : null;
    }

    /// <summary>The packed form of a side file that holds a single record; nothing, with the problems noted, if it is wrong.</summary>
    internal byte[] PackRecord(Source file, Type type, Action<FieldValues> check)
    {
        if (Inputs.Read(file) is not { } root || Read(file.FilePath, root) is not { } draft) return [];
        if (draft.Source?.Type == type)
        {
            check(draft.Source.Fields);
            return DraftPacker.Pack(draft.Source);
        }
        string wanted = TypeCatalog.NameOf(type);
        problems.Add(new(file.FilePath, root.Line, root.Column), $"the file beside a picture begins with <{wanted}>, not <{root.Name}>");
        return [];
    }
}
