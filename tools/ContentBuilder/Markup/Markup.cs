using System.Text;

namespace ContentBuilder;

/// <summary>Makes things of markup without a build, for tests and tools. What it refers to must be in open bundles.</summary>
/// <remarks>Names that only a build can know to be wrong, as in clips, are taken as they are.</remarks>
public static class Markup
{
    /// <summary>The template, the data asset or other asset that the text describes.</summary>
    /// <param name="types">With those of a game, plain names mean its own first.</param>
    /// <exception cref="InvalidDataException">Lists all that is wrong with the text.</exception>
    public static T Make<T>(string text, TypeCatalog? types = null) where T : EngineObject
    {
        Problems problems = new();
        Inputs inputs = new(new(), problems);
        string file = types?.All.Select(types.GameOf).FirstOrDefault(static game => game is not null) + "text.xml";
        types ??= new(AppDomain.CurrentDomain.GetAssemblies().Where(a => !a.IsDynamic));
        Draft? draft = null;
        if (inputs.Read(file, new MemoryStream(Encoding.UTF8.GetBytes(text))) is { } root)
            draft = new MarkupReader(inputs, types, problems).Read(file, root);
        if (problems.Count > 0) throw new InvalidDataException(string.Join('\n', problems.Lines()));
        PackedTree tree = new(DraftPacker.Pack(draft!, out _), file);
        return (T)tree.Make(static (_, _) => null, static _ => { })[0];
    }
}
