namespace Ostra.Base;

/// <summary>
/// One bundle to read beside the game. The worker sets either <see cref="error"/> or, after the bytes, <see cref="isDone"/>:
/// ask for them in that order.
/// </summary>
public class EncryptResourceLoader(string _assetBundleName, string? _assetBundlePath, bool isEncry)
{
    public volatile bool isDone;
    public bool isEncry = isEncry;
    public volatile string? error;

    /// <summary>Already there when the bundle was downloaded; the result afterwards.</summary>
    public byte[]? bytes;

    /// <summary>Whether a file that is read is the one that was meant.</summary>
    internal Predicate<ReadOnlyMemory<byte>>? Test;

    public string assetBundleName = _assetBundleName;
    public string? assetBundlePath = _assetBundlePath;

    public void Dispose()
    {
        isDone = false;
        assetBundlePath = null;
        error = null;
        bytes = null;
    }
}
