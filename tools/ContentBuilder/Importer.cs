using Scripting;

namespace ContentBuilder;

/// <summary>
/// How files that are no markup get into bundles, one row for each kind. The program's side of a kind is its row in
/// <see cref="AssetKind"/>.
/// </summary>
/// <param name="Gives">What the program makes of it, the main type first.</param>
/// <param name="Parts">The names by which parts of it can be referred to, as "art/hero.png#walk1".</param>
/// <param name="Head">Checks the file, and gives what the bundle holds before it; null to take it as it is.</param>
sealed record Importer(
    string Kind,
    string[] Extensions,
    Type[] Gives,
    Func<Source, Inputs, string[]> Parts,
    Func<Source, Compilation, byte[]>? Head = null)
{
    static readonly Importer[] all =
    [
        new(AssetKind.Texture, [".png", ".jpg", ".jpeg", ".webp"], [typeof(Texture), typeof(Sprite)], PictureFile.Sprites,
        PictureFile.Head),
        new(AssetKind.Shader, [".glsl"], [typeof(Shader)], NoParts, CheckShader),
        new(AssetKind.Text, [".lua"], [typeof(TextAsset)], NoParts, CheckScript),
        new(AssetKind.Font, [".ttf", ".otf"], [typeof(Font)], NoParts),
        new(AssetKind.Sound, [".wav", ".ogg", ".mp3"], [typeof(SoundClip)], NoParts, Check(static file => SoundReader.Open(file))),
        new(AssetKind.Video, [".gif", ".video"], [typeof(VideoClip)], NoParts, Check(static file => new VideoClip(file))),
    ];

    /// <summary>Tables and all else that the engine only hands over.</summary>
    static readonly Importer bytes = new(AssetKind.Text, [], [typeof(TextAsset)], NoParts);

    public static Importer Of(Source file) => Array.Find(all, i => i.Extensions.Contains(file.Extension)) ?? bytes;

    static string[] NoParts(Source file, Inputs inputs) => [];

    static byte[] CheckShader(Source file, Compilation compilation)
    {
        try { _ = new ShaderSource("", System.IO.File.ReadAllText(file.File)); }
        catch (InvalidDataException e) // "(line): what is wrong"
        {
            int end = e.Message.IndexOf("): ", StringComparison.Ordinal);
            compilation.Problems.Add(new(file.FilePath, int.Parse(e.Message.AsSpan(1, end - 1)), 1), e.Message[(end + 3)..]);
        }
        return [];
    }

    static byte[] CheckScript(Source file, Compilation compilation)
    {
        using Lua lua = new();
        try { lua.Load(System.IO.File.ReadAllText(file.File), "script").Release(); }
        catch (LuaException e) // "script:line: what is wrong"
        {
            string[] parts = e.Message.Split(':', 3);
            compilation.Problems.Add(new(file.FilePath, int.Parse(parts[1]), 1), parts[2].Trim());
        }
        return [];
    }

    static Func<Source, Compilation, byte[]> Check(Action<byte[]> open) => (file, compilation) =>
    {
        try { open(System.IO.File.ReadAllBytes(file.File)); }
        catch (InvalidDataException e) { compilation.Problems.Add(new(file.FilePath), e.Message); }
        return [];
    };
}
