/*
 * Checks pictures and makes the head that is packed before their bytes. Head opens the picture for
 * its format and size, packs the side file if there is one and has CheckSprites compare the
 * sprites with that size. Sprites gives the names by which others can refer to parts of a picture.
 */
using SkiaSharp;

namespace ContentBuilder;

/// <summary>Pictures, with the side file that cuts sprites out of them.</summary>
static class PictureFile
{
    /// <summary>"art/button.png.xml" belongs to "art/button.png" and is no asset itself.</summary>
    public static string SideFileOf(string path) => path + ".xml";

    /// <summary>
    /// Cuts ".xml" off; what remains must be the path of a file that is imported as a texture.
    /// </summary>
    public static bool IsSideFile(Source file, Sources all) =>
        file.IsMarkup && all.Find(file.Path[..^4]) is { IsMarkup: false } picture && Importer.Of(picture).Kind == AssetKind.Texture;

    /// <summary>
    /// Takes names from two levels below the root and skips elements without one. With no readable
    /// side file the whole picture is one sprite, called like the file.
    /// </summary>
    public static string[] Sprites(Source file, Inputs inputs) =>
        inputs.Find(SideFileOf(file.Path)) is { } side && inputs.Read(side) is { } root
            ? [.. root.Concat(root.SelectMany(c => c)).Select(c => c["name"]).OfType<string>()]
            : [Path.GetFileNameWithoutExtension(file.Path)];

    public static byte[] Head(Source file, Compilation compilation)
    {
        using SKCodec? codec = SKCodec.Create(file.File);
        if (codec?.EncodedFormat is not (SKEncodedImageFormat.Png or SKEncodedImageFormat.Jpeg or SKEncodedImageFormat.Webp))
        {
            compilation.Problems.Add(new(file.FilePath), "this is no PNG, JPEG or WebP picture");
            return [];
        }
        byte[] settings = compilation.Inputs.Find(SideFileOf(file.Path)) is { } side
            ? compilation.PackRecord(side, typeof(TextureSource), texture => CheckSprites(texture, codec.Info.Size, compilation.Problems))
            : [];
        // The length tells a reader where the settings end and the picture begins; it is 0 without
        // a side file.
        PackedWriter head = new();
        head.Int(settings.Length);
        return [.. head.Written, .. settings];
    }

    static void CheckSprites(FieldValues texture, SKSizeI size, Problems problems)
    {
        HashSet<string> names = [];
        bool repeats = texture[nameof(TextureSource.wrap)] is (long)TextureWrap.Repeat; // then there is something beyond the picture, too
        foreach (FieldValues sprite in texture.Records(nameof(TextureSource.sprites)))
        {
            string name = sprite.Text(nameof(SpriteSource.name));
            if (!names.Add(name)) problems.Add(sprite.PlaceOf(nameof(SpriteSource.name)), $"two sprites of the picture are called '{name}'");
            Rect area = sprite[nameof(SpriteSource.area)] is float[] a ? new(a[0], a[1], a[2], a[3]) : default;
            // A sprite without an area covers the whole picture.
            if (area == default) area = new(0, 0, size.Width, size.Height);
            bool leaves = area.MinX < 0 || area.MinY < 0 || area.MaxX > size.Width || area.MaxY > size.Height;
            // In a picture 64 pixels wide, x 48 with width 32 ends at 80 and is a problem unless
            // the texture repeats. An empty area is one in either case.
            if (area.Width <= 0 || area.Height <= 0 || leaves && !repeats)
                problems.Add(sprite.PlaceOf(nameof(SpriteSource.area)),
                    $"x, y, width and height leave the picture, which has {size.Width} x {size.Height} pixels");
            else if (sprite[nameof(SpriteSource.border)] is float[] b && (b[0] + b[2] > area.Width || b[1] + b[3] > area.Height))
                problems.Add(sprite.PlaceOf(nameof(SpriteSource.border)),
                    $"left and right, or bottom and top, are more than the sprite's {area.Width} x {area.Height} pixels");
        }
    }
}
