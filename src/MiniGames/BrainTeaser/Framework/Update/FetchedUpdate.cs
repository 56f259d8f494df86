using Ostra.Base;

namespace ryxTessolin.Plugins.Corvane.VemCore.Update;

/// <summary>
/// What an update fetches lies beside the content until all of it is there. Then its record is written, and from that moment on it takes
/// the content's place: at once or at the next start, and whatever ends the program meanwhile.
/// </summary>
sealed class FetchedUpdate
{
    /// <summary>As it will be.</summary>
    public AssetTotalInfo content = new();
    /// <summary>None if a part of the server's content has to wait.</summary>
    public string? assetTotalHash;

    static string Content => ResourceLoad.GetUpdateResPath();
    static string Folder => Content + "/incoming";
    static string Record => Folder + ".json";

    /// <summary>Names come from the server, and lead into one of three folders. The game's own records lie beside these.</summary>
    static string? TargetOf(string name)
    {
        int end = name.IndexOf('/') + 1;
        bool known = name[..end] is PathConst.AB_DIR_NAME + "/" or "Lua/" or "Release/";
        return known ? SafePath.Inside($"{Content}/{name[..end]}", name[end..]) : null;
    }

    /// <summary>Where a file waits; none if it is no content. Another release may have one of the same name.</summary>
    public static string? PlaceOf(AssetInfo file) =>
        TargetOf(file.bundleName) is null ? null : SafePath.Inside(Folder, $"{file.hash}/{file.bundleName}");

    public static bool Has(AssetInfo file) =>
        PlaceOf(file) is { } path && new FileInfo(path) is { Exists: true } known && known.Length == file.fileSize;

    public void Save()
    {
        if (ResourceLoad.Guard is { IsOn: true, Newest: { } release }) ResourceLoad.SaveFile(release.Bytes, $"{Folder}/{ResourceLoad.SignedList}");
        ResourceLoad.SaveJson(this, Record);
    }

    /// <summary>Does nothing if there is no whole update.</summary>
    /// <returns>False if the disk refuses. Then the next start tries again.</returns>
    public static bool TakeOver()
    {
        if (!File.Exists(Record) || ResourceLoad.ReadRecord<FetchedUpdate>(Record) is not { content.IsSound: true } update) return true;
        try
        {
            foreach (AssetInfo file in update.content.All)
                if (Has(file)) GameFiles.Move(PlaceOf(file)!, TargetOf(file.bundleName)!);
            if (GameFiles.Exists($"{Folder}/{ResourceLoad.SignedList}"))
                GameFiles.Move($"{Folder}/{ResourceLoad.SignedList}", $"{Content}/{ResourceLoad.SignedList}");
            ResourceLoad.OpenGuard();
            ResourceLoad.SaveJson(update.content, $"{Content}/{PathConst.ASSET_INFO_FILE_NAME}");
            AppInfo own = ResourceLoad.GetLocalAppInfo();
            own.assetTotalHash = update.assetTotalHash ?? own.assetTotalHash;
            if (!ResourceLoad.SaveLocalAppInfo(own)) return false;
            GameFiles.Delete(Record); // last: until then all of this can be done once more
            GameFiles.DeleteFolder(Folder);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The update can't be put in its place: {e.Message}");
            return false;
        }
        finally { FileUtils.Instance.PurgeCachedEntries(); }
    }
}
