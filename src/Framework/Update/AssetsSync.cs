using Ostra.Base;

/// <summary>Keeps the list of saved bundles written while the start-up screen is open.</summary>
public class AssetsSync
{
    static AssetsSync? instance;

    public string m_BaseDownloadingPath = "";
    public List<string> sAssetEncrptSets = [];

    public static AssetsSync Instance => instance ??= new();

    /// <inheritdoc cref="AssetBundleManager.UpdateFileTxt"/>
    public void UpdateFileTxt(hashCheck? hashLocal, bool wait = true)
    {
        if (hashLocal is { isDirty: true }) AssetBundleManager.SaveList(hashLocal, m_BaseDownloadingPath + "files.txt", SaveFile, wait);
    }

    /// <param name="bytes">A text or a byte array.</param>
    public static void SaveFile(string path, object bytes) => AssetBundleManager.SaveFile(path, bytes, "");

    public static void CheckDir(string path) => AssetBundleManager.CheckDir(path);
    public static void print(object? message) => Log.Info($"{message}");
    public static string ToJson(object? o) => Json.Write(o, JsonModule.Compact);
    public static T? ToObj<T>(string s) => Json.Read<T>(s);

    // Other names than those of the bundle manager: the start-up's own files follow them.

    public void SetEncryptSets() => sAssetEncrptSets = ["luascript", "configs", "art/characters"];
    public bool IsEncryptType(string fileName) => sAssetEncrptSets.Exists(set => fileName.StartsWith(set, StringComparison.Ordinal));
    public string GetEncryPath(string path, bool isManifest, string fileName) =>
        !isManifest && IsEncryptType(fileName) ? path + ".zip" : path;
}
