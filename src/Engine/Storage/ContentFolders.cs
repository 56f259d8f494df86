using System.ComponentModel;

namespace Engine;

/// <summary>
/// The folders that content is read from and saved to, with slashes and without one at the end. The player's program
/// sets them before anything else starts.
/// </summary>
/// <param name="Program">The program's own folder.</param>
/// <param name="StreamingAssets">What the program came with; never written.</param>
/// <param name="Persistent">What it downloads and saves.</param>
/// <param name="Platform">The bundles' platform; one content set serves every desktop.</param>
public sealed record ContentFolders(string Program, string StreamingAssets, string Persistent, string Platform = "Android")
{
    /// <summary>Between <see cref="StreamingAssets"/> or <see cref="Persistent"/> and the platform's name.</summary>
    public const string BundlesPath = "/AssetBundles/";

    public static ContentFolders Current { get; [Browsable(false)] set; } = Below(AppContext.BaseDirectory);

    /// <summary>The bundles that the program came with. This folder and those below end in a slash.</summary>
    public string BuiltInBundles => $"{StreamingAssets}{BundlesPath}{Platform}/";

    public string SavedBundles => $"{Persistent}{BundlesPath}{Platform}/";

    /// <summary>Bundles that were downloaded in the background.</summary>
    public string DownloadCache => Persistent + "/NewCaching/";

    /// <summary>Bundles that a web request brought.</summary>
    public string WebCache => Persistent + "/Caching/";

    public static ContentFolders Below(string root)
    {
        root = root.Replace('\\', '/').TrimEnd('/');
        return new(root, root + "/package", root + "/persistent");
    }
}
