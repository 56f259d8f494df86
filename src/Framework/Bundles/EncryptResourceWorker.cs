using System.Diagnostics;
using System.Security.Cryptography;
using Ostra.Common;

namespace Ostra.Base;

/// <summary>
/// Reads bundles on a thread of its own and undoes their encryption, in the order asked for. Bundles that came with the
/// program may besides be scrambled by a stride and stored under other names.
/// </summary>
public class EncryptResourceWorker
{
    public delegate byte[] DecryptorHandler(byte[] content, string assetBundleName);

    static DecryptorHandler? ms_Decryptor;

    /// <summary>The stored names; none when files keep their own.</summary>
    public ABPathKey? ins;

    readonly Queue<EncryptResourceLoader> m_QueueToLoad = []; // also the lock that guards it
    readonly int m_intBitX;
    readonly string m_StreamingAssetsPath = BaseLoader.GetStreamAssetRelativePath();
    readonly string bundleFolder = BaseLoader.GetStreamingAssetsPath();
    volatile bool m_Abort;

    /// <param name="bitX">Every so many bytes of a file of the program are inverted; none below 1.</param>
    public EncryptResourceWorker(int bitX)
    {
        m_intBitX = bitX;
        Background.Start("Bundle reader", () => ResourceLoad(null));
    }

    /// <summary>Called on the worker's thread: it must not touch engine objects.</summary>
    public static DecryptorHandler Decryptor
    {
        set => ms_Decryptor = value;
    }

    public void RequestLoad(EncryptResourceLoader node)
    {
        lock (m_QueueToLoad)
        {
            m_QueueToLoad.Enqueue(node);
            Monitor.Pulse(m_QueueToLoad);
        }
    }

    /// <summary>Drops what waits; the bundle in hand is finished.</summary>
    public void Close()
    {
        m_Abort = true;
        lock (m_QueueToLoad)
        {
            m_QueueToLoad.Clear();
            Monitor.Pulse(m_QueueToLoad);
        }
    }

    public void ResourceLoad(object? state)
    {
        while (Next() is { } node)
        {
            try
            {
                Load(node);
            }
            catch (Exception e)
            {
                node.error = e.Message;
                Log.Error($"decrypt asset bundle {node.assetBundleName} error! {node.assetBundlePath} |{m_StreamingAssetsPath} " +
                    $"|{e.Message} |{e.StackTrace}");
            }
        }
    }

    EncryptResourceLoader? Next()
    {
        lock (m_QueueToLoad)
        {
            while (m_QueueToLoad.Count == 0 && !m_Abort) Monitor.Wait(m_QueueToLoad);
            return m_Abort ? null : m_QueueToLoad.Dequeue();
        }
    }

    void Load(EncryptResourceLoader node)
    {
        byte[]? content = node.bytes;
        if (content == null)
        {
            Stopwatch watch = Stopwatch.StartNew();
            if (node.isEncry) Log.Warning("cost time,开始加载文本数据");
            try
            {
                content = Read(node);
            }
            catch (Exception e)
            {
                Log.Error($"Loading asset bundle at path[{node.assetBundlePath}] error! {e.Message}");
                if (node.isEncry) node.error = e.Message;
                else node.isDone = true; // without bytes: the manager then downloads the bundle
                return;
            }
            if (node.Test?.Invoke(content) == false) throw new InvalidDataException("it isn't the file that was meant");
            if (node.isEncry) Log.Warning($"cost time,文本数据加载完成:{watch.ElapsedMilliseconds} ms");
        }

        if (node.isEncry)
        {
            Log.Warning("cost time,开始解文本数据");
            Stopwatch watch = Stopwatch.StartNew();
            DecryptorHandler decryptor = ms_Decryptor ?? throw new InvalidOperationException("no decryptor is installed");
            try
            {
                content = decryptor(content, node.assetBundleName);
            }
            catch (CryptographicException e)
            {
                throw new InvalidDataException($"it is damaged, or was encrypted with another passphrase: {e.Message}", e);
            }
            Log.Warning($"cost time,解文本数据完成{watch.ElapsedMilliseconds} ms");
        }
        node.bytes = content;
        node.isDone = true;
    }

    byte[] Read(EncryptResourceLoader node)
    {
        string path = node.assetBundlePath!;
        if (!path.StartsWith(m_StreamingAssetsPath + "/", StringComparison.Ordinal)) return GameFiles.Read(path);

        // The table knows bundles by their path in the bundles' folder, or by their bare name.
        if (path.StartsWith(bundleFolder, StringComparison.Ordinal) && ins != null
            && ins.Get(path[bundleFolder.Length..]) is { Length: > 0 } stored) path = bundleFolder + stored;
        if (ins != null && ins.Get(node.assetBundleName) is { Length: > 0 } file) path = m_StreamingAssetsPath + "/" + file;
        byte[] content = GameFiles.Read(path);
        ResKey.CalContent(content, content.Length, m_intBitX);
        return content;
    }
}
