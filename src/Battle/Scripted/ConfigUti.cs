namespace Ostra.Hotfix;

public class ConfigUti
{
    /// <summary>Makes the folder of a file that is about to be written.</summary>
    public static void CheckDir(string path) => GameFiles.CreateFolder(Path.GetDirectoryName(path)!);
}
