using Scripting.Replacement;

[Replaceable(false)]
public static class ConfigUti
{
    /// <summary>Makes the folder of a file path, with all that are missing above it.</summary>
    public static void CheckDir(string path) => GameFiles.CreateFolder(Path.GetDirectoryName(path)!);
}
