using System.ComponentModel;

namespace Engine;

/// <summary>
/// The folder below which this program writes. Many paths come from scripts, and these over the network: elsewhere they could change
/// other programs.
/// </summary>
[Browsable(false)] // not for scripts to choose
public static class SaveFolder
{
    static string? root;

    /// <summary>Until then, as in tests and tools, files are written anywhere. Null lets go again.</summary>
    public static void Confine(string? folder) =>
        root = folder is null ? null : Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder)) + Path.DirectorySeparatorChar;

    /// <summary>Gives the path back, for whoever is about to write there.</summary>
    /// <exception cref="UnauthorizedAccessException">It lies elsewhere.</exception>
    public static string Check(string path) =>
        Holds(path) ? path : throw new UnauthorizedAccessException($"{path} can't be written: the game keeps its files below {root}");

    public static bool Holds(string path) => root is null || Path.GetFullPath(path).StartsWith(root, StringComparison.Ordinal);
}
