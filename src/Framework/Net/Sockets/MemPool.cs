namespace Ostra.Base;

/// <summary>A buffer, of which the first bytes are in use.</summary>
public class ByteData
{
    public byte[]? data;
    public int nLen;
}

public interface IMemPool
{
    bool Create();
    void Release();
    QueueNode<ByteData> Aloc(int nSize);
    void Recycle(ref QueueNode<ByteData>? node);
    void SetMaxQueueSize(int nSize);
}

/// <summary>Small buffers for reuse, by size. One thread may take from it while one other gives back.</summary>
public class MemPool : IMemPool
{
    const int MIN_SIZE = 8;
    const int MAX_SIZE = 1024;

    static readonly int[] m_aryPowerBounds = [MIN_SIZE, 16, 32, 64, 128, 256, 512, MAX_SIZE];

    Dictionary<int, ThreadQueue<ByteData>>? m_dicMemPool;
    int m_nQueueMaxSize = 30;

    /// <summary>Before the first use.</summary>
    public bool Create()
    {
        m_dicMemPool = [];
        foreach (int size in m_aryPowerBounds)
        {
            m_dicMemPool[size] = new();
            m_dicMemPool[size].Create();
        }
        return true;
    }

    public void Release()
    {
        if (m_dicMemPool is null) return;
        foreach (ThreadQueue<ByteData> free in m_dicMemPool.Values) free.Release();
        m_dicMemPool = null;
    }

    /// <summary>An empty buffer with room for that many bytes.</summary>
    public QueueNode<ByteData> Aloc(int nSize)
    {
        int bound = GetBoundSize(nSize);
        if (bound > 0 && m_dicMemPool![bound].Pop() is { } free)
        {
            free.item!.nLen = 0;
            return free;
        }
        return new() { item = new() { data = new byte[bound > 0 ? bound : nSize] } };
    }

    /// <summary>The kept size above this one; 0 when there is none.</summary>
    public int GetBoundSize(int nSize)
    {
        foreach (int bound in m_aryPowerBounds)
            if (bound > nSize) return bound;
        return 0;
    }

    /// <summary>Takes the buffer back, or drops it when its size isn't kept or there are enough.</summary>
    public void Recycle(ref QueueNode<ByteData>? node)
    {
        if (node?.item?.data is { } data && m_dicMemPool!.TryGetValue(data.Length, out ThreadQueue<ByteData>? free)
            && free.Size() < m_nQueueMaxSize) free.Push(node);
        node = null;
    }

    public void SetMaxQueueSize(int nSize) => m_nQueueMaxSize = nSize;
}
