/*
 * Forwards to the static AssetBundleManager and keeps no state, so answers follow whichever lists
 * it holds at that moment.
 */
namespace Ostra.Base;

/// <summary>The bundle manager's lists as the downloader asks for them.</summary>
sealed class BundleIndex : IBundleIndex
{
    /// <summary>
    /// Null while there is no remote list.
    /// </summary>
    public IReadOnlyCollection<string>? RemoteNames => AssetBundleManager.hashRemote?.list?.Keys;
    public bool CachingIsDirty => AssetBundleManager.hashCaching is { isDirty: true };

    /// <summary>
    /// The manager drops its handlers when it runs them, so a later run needs a new subscription.
    /// </summary>
    public event Action OnDestroyAction
    {
        add => AssetBundleManager.OnDestroyAction += value;
        remove => AssetBundleManager.OnDestroyAction -= value;
    }

    public BundleFile Remote(string name) => Read(AssetBundleManager.hashRemote, name);
    public BundleFile Cached(string name) => Read(AssetBundleManager.hashCaching, name);
    public bool IsLocalFile(string name) => AssetBundleManager.IsLocalFile(name);
    public string? GetResUrlOffset(string name) => AssetBundleManager.GetResUrlOffset(name);
    public void SaveCachingHash(string name) => AssetBundleManager.SaveCachingHash(name);
    public void UpdateCachingFileTxt() => AssetBundleManager.UpdateCachingFileTxt();

    /// <summary>
    /// Without a list the answer is the default value. The name is handed over as it stands,
    /// whereas SaveCachingHash converts it first.
    /// </summary>
    static BundleFile Read(hashCheck? list, string name) =>
        list == null ? default : new(list[name], list.GetSize(name), list.GetCheckSum(name));
}
