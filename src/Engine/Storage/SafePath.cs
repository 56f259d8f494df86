namespace Engine;

/// <summary>Places of files whose names come from outside: archives, servers, lists.</summary>
public static class SafePath
{
    /// <summary>The full path of a name below the folder; none when the name is empty, absolute or leads out of the folder.</summary>
    public static string? Inside(string folder, string name)
    {
        name = name.Replace('\\', '/');
        if (name.Length == 0 || name[0] == '/' || name.Contains('\0') || Path.IsPathRooted(name)) return null;
        string root = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder)) + Path.DirectorySeparatorChar;
        string path = Path.GetFullPath(name, root);
        return path.Length > root.Length && path.StartsWith(root, StringComparison.Ordinal) ? path : null;
    }
}
