using Scripting.Replacement;

[Replaceable(false)]
public static class ConfigUti
{
    /// <summary>Makes the folder of a file path, with all that are missing above it.</summary>
    public static void CheckDir(string path)
    {
        string? folder = Path.GetDirectoryName(path);
        if (!Directory.Exists(folder)) Directory.CreateDirectory(folder!);
    }
}
