namespace ryxTessolin.Plugins.Corvane.VemCore.Utils;

/// <summary>The game's places on the disk.</summary>
public static class PathUtil
{
    /// <summary>What it saves and downloads.</summary>
    public static string DataPath => $"{ContentFolders.Current.Persistent}/{GameManager.GameName}/CasualGame/Tessolin";

    /// <summary>What it came with; ends in a slash.</summary>
    public static string AppContentPath => ContentFolders.Current.BuiltInBundles;

    /// <summary>Paths that aren't full are below the player's folder.</summary>
    internal static string InPersistent(string path)
    {
        path = path.Replace('\\', '/');
        string persistent = ContentFolders.Current.Persistent;
        return path.StartsWith(persistent, StringComparison.Ordinal) ? path : $"{persistent}/{path}";
    }
}
