namespace Ostra.Base;

/// <summary>
/// What the downloader asks of the bundle manager, which sets itself as <see cref="BgDownloadMgr.Bundles"/> at its start.
/// Lists are read and changed from any thread.
/// </summary>
public interface IBundleIndex
{
    /// <summary>The files that the current version needs; none before the remote list has been read.</summary>
    IReadOnlyCollection<string>? RemoteNames { get; }

    /// <summary>A file as the remote list has it; empty when it has none of that name.</summary>
    BundleFile Remote(string name);

    /// <summary>A file as the list of the download cache has it.</summary>
    BundleFile Cached(string name);

    bool IsLocalFile(string name);
    string? GetResUrlOffset(string name);

    /// <summary>Notes in the list of the download cache that the file is there as the remote list wants it.</summary>
    void SaveCachingHash(string name);

    /// <summary>The list of the download cache has changes that <see cref="UpdateCachingFileTxt"/> would write.</summary>
    bool CachingIsDirty { get; }
    void UpdateCachingFileTxt();

    /// <summary>Run when the manager is destroyed.</summary>
    event Action OnDestroyAction;
}

/// <param name="Crc">CRC-32; 0 where none is known.</param>
public readonly record struct BundleFile(string? Hash, long Size, long Crc);
