using Ostra.Base;
using Ostra.Common;

namespace Ostra.Script;

// Files of the player's folder.
public partial class Utility
{
    public static string GetPersistentDataPath() => ContentFolders.Current.Persistent;

    public static bool FileIsExist(string? path) => GameFiles.Exists(path);

    public static byte[]? ReadAllBytes(string? path) => FileIsExist(path) ? GameFiles.Read(path!) : null;

    public static string ReadTextFile(string? path) => FileIsExist(path) ? FileEd.ReadAllText(path!) ?? "" : "";

    public static bool WriteTextFile(string? path, string szData)
    {
        if (string.IsNullOrEmpty(path)) return false;
        try
        {
            WholeFile.Write(path, szData);
            return true;
        }
        catch (Exception e)
        {
            GameObjectPool.PrintError(e.ToString());
            return false;
        }
    }

    /// <summary>Looks below the program's folder, whose path is put directly before <paramref name="path"/>.</summary>
    public static void SearchFiles(string path, string pattern, out string[] files) =>
        files = GameFiles.List(ContentFolders.Current.Program + path, pattern, SearchOption.AllDirectories);

    public static string[] GetFiles(string path) => GameFiles.List(path);

    /// <summary>Lists the folder part of the path: only a path that ends in a slash means the folder that it names.</summary>
    public static string[] GetFiles(string path, string searchPattern, SearchOption searchOption) =>
        Path.GetDirectoryName(path) is { Length: > 0 } folder ? GameFiles.List(folder, searchPattern, searchOption) : [];
}
