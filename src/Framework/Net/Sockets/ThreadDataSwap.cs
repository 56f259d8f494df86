namespace Ostra.Base;

/// <summary>Buffers that go from one thread to another and come back for their next use.</summary>
public class ThreadDataSwap
{
    MemPool? m_oMemPool;
    ThreadQueue<ByteData>? m_oDataQueue, m_oRecycleQueue;

    /// <summary>Before the first use.</summary>
    public bool Create()
    {
        (m_oMemPool, m_oDataQueue, m_oRecycleQueue) = (new(), new(), new());
        return m_oMemPool.Create() && m_oDataQueue.Create() && m_oRecycleQueue.Create();
    }

    public void Release()
    {
        m_oMemPool?.Release();
        m_oDataQueue?.Release();
        m_oRecycleQueue?.Release();
        (m_oMemPool, m_oDataQueue, m_oRecycleQueue) = (null, null, null);
    }

    // ---- the side that fills them ----

    public QueueNode<ByteData> Aloc(int nSize) => m_oMemPool!.Aloc(nSize);
    public void Push(QueueNode<ByteData> node) => m_oDataQueue!.Push(node);

    /// <summary>Takes back what the other side has finished with.</summary>
    public void Update()
    {
        while (m_oRecycleQueue!.Pop() is { } node) m_oMemPool!.Recycle(ref node!);
    }

    // ---- the side that empties them ----

    public QueueNode<ByteData>? Pop() => m_oDataQueue!.Pop();
    public int DataCount() => m_oDataQueue!.Size();

    public void Recycle(ref QueueNode<ByteData>? node)
    {
        if (node is not null) m_oRecycleQueue?.Push(node);
        node = null;
    }
}
