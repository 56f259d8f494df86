using System.Text.RegularExpressions;

namespace ContentBuilder;

/// <summary>A file of the content: written by somebody, or made by a generator.</summary>
/// <param name="FilePath">From the content folder, with slashes.</param>
/// <param name="File">Where it lies.</param>
/// <param name="Stamp">Another one when the file changed.</param>
public sealed partial record Source(string FilePath, string File, long Stamp)
{
    /// <summary>
    /// By which others refer to it. A folder "hero.hd" holds a variant of what the folder "hero.sd" holds:
    /// its files have the same path, "hero/...".
    /// </summary>
    public string Path { get; } = PathOf(FilePath);

    public static string PathOf(string filePath) => Variant.Replace(filePath, "");

    [GeneratedRegex(@"\.[^/]*(?=/)")]
    private static partial Regex Variant { get; }

    public string Extension => System.IO.Path.GetExtension(Path).ToLowerInvariant();
    public bool IsMarkup => Extension == ".xml";
    public FileStream Open() => System.IO.File.OpenRead(File);
}
