namespace ryxTessolin.Plugins.Corvane.VemCore.Utils;

/// <summary>Finds files by their names in a list of folders, the first one that has them.</summary>
public class FileUtils : SingletonBase<FileUtils>
{
    readonly List<string> m_searchPathArray = [];
    readonly Dictionary<string, string> m_cachedEntries = [];

    /// <summary>Whether the package has an archive beside it.</summary>
    public bool IsUseObb { get; set; }

    public List<string> SearchPathArray => m_searchPathArray;

    public void AddSearchPath(string path, bool front) => m_searchPathArray.Insert(front ? 0 : m_searchPathArray.Count, path);

    /// <summary>Empty if no folder has it. A full path stands for itself.</summary>
    public string FullPathForFilename(string? name)
    {
        if (name is null) return "";
        name = name.Replace('\\', '/');
        if (Path.IsPathRooted(name)) return IsFileInSearchPath(name) ? name : "";
        if (m_cachedEntries.TryGetValue(name, out string? known) && IsFileInSearchPath(known)) return known;
        foreach (string folder in m_searchPathArray)
        {
            if (SafePath.Inside(folder, name) is not { } path || !IsFileInSearchPath(path)) continue;
            m_cachedEntries[name] = path;
            return path;
        }
        return "";
    }

    public byte[]? GetDataFromFile(string name) => FullPathForFilename(name) is { Length: > 0 } path ? GameFiles.Read(path) : null;

    public bool IsFileInSearchPath(string fullPath) => GameFiles.CanRead(fullPath) && File.Exists(fullPath);
    public bool IsFileExit(string name) => FullPathForFilename(name).Length > 0;
    public bool IsDirectoryExit(string path) => GameFiles.CanRead(path) && Directory.Exists(path);

    /// <summary>After files came or went that may hide others.</summary>
    public void PurgeCachedEntries() => m_cachedEntries.Clear();

    /// <summary>From the player's folder or, if it isn't there, from what the game came with.</summary>
    public static void Copy(string? src, string? dest)
    {
        if (src is null || dest is null)
        {
            DebugLog.Write("Source path or destination path can not null when copy");
            return;
        }
        if (src == dest)
        {
            DebugLog.Write($"Source path and destination path can not same when copy : {src}");
            return;
        }
        bool saved = src.StartsWith(ContentFolders.Current.Persistent, StringComparison.Ordinal);
        if (saved && !File.Exists(src))
        {
            DebugLog.Write($"Source file not exists persistentDataPath : {src}");
            return;
        }
        using Stream? content = saved ? GameFiles.Open(src) : ApkReader.Instance.GetInputStream(src);
        if (content is not null) WholeFile.Write(PathUtil.InPersistent(dest), content);
    }

    /// <summary>The folder itself stays.</summary>
    public static void ClearFolder(string dir)
    {
        try
        {
            foreach (string folder in GameFiles.ListFolders(dir)) GameFiles.DeleteFolder(folder);
            foreach (string file in GameFiles.List(dir)) GameFiles.Delete(file);
        }
        catch (Exception e)
        {
            DebugLog.Write($"{dir}  delete error  :{e.Message}");
        }
    }

    /// <summary>What follows the folder of what the game came with.</summary>
    public static string SubAndroidAssetsPath(string path) => path[Math.Min(PathUtil.AppContentPath.Length, path.Length)..];
}
