using System.Collections.Frozen;
using System.Text;

namespace Engine;

/// <summary>
/// One kind of asset in a bundle and how the program makes it. A new kind is a row in the table here and one among the importers of
/// the content builder.
/// </summary>
/// <param name="Prepare">Decodes the bytes; runs on any thread.</param>
/// <param name="Finish">Makes the asset of that on the main thread, with its parts behind it: a texture's sprites.</param>
sealed record AssetKind(
    string Name,
    Func<ReadOnlyMemory<byte>, BundleEntry, object> Prepare,
    Func<object, BundleEntry, EngineObject[]> Finish)
{
    public const string Tree = "tree", Scene = "scene", Text = "text", Texture = "texture", Shader = "shader", Font = "font",
        Sound = "sound",
        Video = "video";

    static readonly FrozenDictionary<string, AssetKind> all = new AssetKind[]
    {
        new(Tree, PrepareTree, FinishTree), // templates, data assets, materials: all that is written as markup
        new(Scene, PrepareTree, FinishTree),
        new(Text, static (bytes, _) => new EngineObject[] { new TextAsset(bytes) }, Done),
        new(Texture, TextureSource.Prepare, Done),
        new(Shader, static (bytes, _) => Encoding.UTF8.GetString(bytes.Span),
            static (text, e) => [new Engine.Shader(e.Name, (string)text)]),
        new(Sound, static (bytes, e) => new EngineObject[] { new SoundClip(bytes, e.Name) }, Done),
        new(Video, static (bytes, e) => new EngineObject[] { new VideoClip(bytes, e.Name) }, Done),
        new(Font, static (bytes, e) => new EngineObject[] { Engine.Font.FromFile(bytes.ToArray(), e.Name) }, Done),
    }.ToFrozenDictionary(k => k.Name);

    public static AssetKind Find(string name) =>
        all.TryGetValue(name, out AssetKind? kind)
            ? kind
            : throw new InvalidDataException($"this program knows no assets of kind '{name}'");

    static EngineObject[] Done(object prepared, BundleEntry _) => (EngineObject[])prepared;

    static object PrepareTree(ReadOnlyMemory<byte> bytes, BundleEntry entry) => new PackedTree(bytes, entry.Path);

    static EngineObject[] FinishTree(object prepared, BundleEntry entry)
    {
        PackedTree tree = (PackedTree)prepared;
        return tree.Make((i, type) => entry.Resolve(tree.Assets[i].Path, tree.Assets[i].Part, type), entry.Publish);
    }
}
