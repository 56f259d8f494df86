namespace ContentBuilder;

/// <summary>
/// How files that are no markup get into bundles, one row for each kind. The program's side of a kind is its row in <see cref="AssetKind"/>.
/// </summary>
/// <param name="Gives">What the program makes of it, the main type first.</param>
/// <param name="Parts">The names by which parts of it can be referred to, as "art/hero.png#walk1".</param>
/// <param name="Head">Checks the file, and gives what the bundle holds before it; null to take it as it is.</param>
sealed record Importer(string Kind, string[] Extensions, Type[] Gives, Func<Source, Inputs, string[]> Parts, Func<Source, Compilation, byte[]>? Head = null)
{
    static readonly Importer[] all =
    [
        new(AssetKind.Texture, [".png", ".jpg", ".jpeg", ".webp"], [typeof(Texture), typeof(Sprite)], PictureFile.Sprites, PictureFile.Head),
    ];

    /// <summary>Scripts, tables and all else that the engine only hands over.</summary>
    static readonly Importer bytes = new(AssetKind.Text, [], [typeof(TextAsset)], static (_, _) => []);

    static readonly Dictionary<string, Importer> byExtension = all.SelectMany(i => i.Extensions, (i, e) => (i, e)).ToDictionary(p => p.e, p => p.i);

    public static Importer Of(Source file) => byExtension.GetValueOrDefault(file.Extension, bytes);
}
