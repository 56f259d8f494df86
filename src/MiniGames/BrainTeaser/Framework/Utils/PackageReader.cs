namespace ryxTessolin.Plugins.Corvane.VemCore.Utils;

/// <summary>A file or folder of a package; names of folders end in a slash.</summary>
public record PackageEntry(string Name, string Path)
{
    public bool IsDirectory => Name.EndsWith('/');
}

/// <summary>Reads what the game came with. On phones that is one archive; here it is a folder, read under the same names.</summary>
public abstract class PackageReader<T> : SingletonBase<T> where T : PackageReader<T>, new()
{
    /// <summary>None if there is no such package.</summary>
    protected abstract string? Folder { get; }

    /// <summary>Before the names of all that can be read.</summary>
    public string AssetsPath => Folder is null ? "" : "assets/";

    /// <summary>The entry's name for a path in the package, relative or full.</summary>
    public virtual string PathTransform(string pathOrName)
    {
        string name = pathOrName.Replace('\\', '/');
        if (Folder is { } folder && name.StartsWith(folder, StringComparison.Ordinal)) name = name[folder.Length..];
        return AssetsPath + name;
    }

    public PackageEntry? GetEntry(string pathOrName)
    {
        if (Folder is not { } folder || SafePath.Inside(folder, PathTransform(pathOrName)[AssetsPath.Length..]) is not { } path)
            return null;
        string name = AssetsPath + Path.GetRelativePath(folder, path).Replace('\\', '/');
        return File.Exists(path) ? new(name, path) : Directory.Exists(path) ? new(name + "/", path) : null;
    }

    public bool Contains(string pathOrName) => GetEntry(pathOrName) is not null;

    public Stream? GetInputStream(string pathOrName) =>
        GetEntry(pathOrName) is { IsDirectory: false } entry ? GameFiles.Open(entry.Path) : null;

    public byte[]? ReadAll(string pathOrName) => GetEntry(pathOrName) is { IsDirectory: false } entry ? GameFiles.Read(entry.Path) : null;

    /// <summary>Into the player's folder; false if there is no such file.</summary>
    public bool CopyFile(string srcName, string dest)
    {
        using Stream? content = GetInputStream(srcName);
        if (content is null) return false;
        WholeFile.Write(PathUtil.InPersistent(dest), content);
        return true;
    }

    /// <summary>A folder with all that is in it, under the names of its entries.</summary>
    public bool CopyDirectory(string subPath, string dest)
    {
        if (subPath.Length == 0 || GetEntry(subPath) is not { IsDirectory: true } folder) return false;
        dest = PathUtil.InPersistent(dest);
        foreach (string file in GameFiles.List(folder.Path, "*", SearchOption.AllDirectories))
        {
            string name = folder.Name + Path.GetRelativePath(folder.Path, file);
            if (SafePath.Inside(dest, name) is not { } target) return false;
            using FileStream content = GameFiles.Open(file);
            WholeFile.Write(target, content);
        }
        return true;
    }
}

/// <summary>The game's own package.</summary>
public class ApkReader : PackageReader<ApkReader>
{
    protected override string? Folder => PathUtil.AppContentPath;
}

/// <summary>An archive beside the package, which this game has none of.</summary>
public class ObbReader : PackageReader<ObbReader>
{
    protected override string? Folder => null;
    public string ObbPath => "";
}
