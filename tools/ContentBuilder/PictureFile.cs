using SkiaSharp;

namespace ContentBuilder;

/// <summary>Pictures, with the side file that cuts sprites out of them.</summary>
static class PictureFile
{
    /// <summary>"art/button.png.xml" belongs to "art/button.png" and is no asset itself.</summary>
    public static string SideFileOf(string path) => path + ".xml";

    public static bool IsSideFile(Source file, Sources all) =>
        file.IsMarkup && all.Find(file.Path[..^4]) is { IsMarkup: false } picture && Importer.Of(picture).Kind == AssetKind.Texture;

    public static string[] Sprites(Source file, Inputs inputs) =>
        inputs.Find(SideFileOf(file.Path)) is { } side && inputs.Read(side) is { } root
            ? [.. root.Concat(root.SelectMany(c => c)).Select(c => c["name"]).OfType<string>()]
            : [Path.GetFileNameWithoutExtension(file.Path)];

    public static byte[] Head(Source file, Compilation compilation)
    {
        using (SKCodec? codec = SKCodec.Create(file.File))
            if (codec?.EncodedFormat is not (SKEncodedImageFormat.Png or SKEncodedImageFormat.Jpeg or SKEncodedImageFormat.Webp))
                compilation.Problems.Add(new(file.FilePath), "this is no PNG, JPEG or WebP picture");
        byte[] settings = compilation.Inputs.Find(SideFileOf(file.Path)) is { } side ? compilation.PackRecord(side, typeof(TextureSource))
            : [];
        PackedWriter head = new();
        head.Int(settings.Length);
        return [.. head.Written, .. settings];
    }
}
