namespace Ostra.Base;

public class QueueNode<T>
{
    public T? item;
    public volatile QueueNode<T>? next;
}

/// <summary>
/// A queue without locks for exactly one thread that pushes and one that pops. Items travel from node to node: the node
/// that <see cref="Pop"/> gives is free to go into another queue, item and all.
/// </summary>
public class ThreadQueue<T>
{
    // The waiting items are those from the head up to, but not in, the tail. The link to a new tail is written after the
    // item before it, and read before that item.
    QueueNode<T> m_oHeadNode = null!;
    QueueNode<T> m_oTailNode = null!;
    volatile int m_nPushCount;
    volatile int m_nPopCount;

    /// <summary>Before the first use.</summary>
    public bool Create()
    {
        m_oHeadNode = m_oTailNode = new();
        return true;
    }

    /// <summary>Takes the node, which the caller must not touch any more.</summary>
    public void Push(QueueNode<T> node)
    {
        QueueNode<T> tail = m_oTailNode;
        tail.item = node.item;
        node.next = null;
        m_oTailNode = node;
        m_nPushCount++;
        tail.next = node;
    }

    public QueueNode<T>? Pop()
    {
        QueueNode<T> head = m_oHeadNode;
        if (head.next is not { } next) return null;
        m_nPopCount++;
        m_oHeadNode = next;
        head.next = null;
        return head;
    }

    public bool IsEmpty() => m_oHeadNode.next is null;

    /// <summary>Exact on either thread only while the other rests.</summary>
    public int Size() => m_nPushCount - m_nPopCount;

    public void Release()
    {
        while (Pop() is not null)
        {
        }
    }
}

/// <summary>The same for plain items; the nodes go back and forth between the two threads.</summary>
public class ThreadQueueEx<T>
{
    readonly ThreadQueue<T> m_queueNormal = new();
    readonly ThreadQueue<T> m_queueRecyle = new();
    readonly T? m_defT = default;

    public bool Create() => m_queueNormal.Create() && m_queueRecyle.Create();

    public void Release()
    {
        m_queueNormal.Release();
        m_queueRecyle.Release();
    }

    public void Push(T item)
    {
        QueueNode<T> node = m_queueRecyle.Pop() ?? new();
        node.item = item;
        m_queueNormal.Push(node);
    }

    /// <summary>The default value when nothing waits.</summary>
    public T? Pop()
    {
        if (m_queueNormal.Pop() is not { } node) return m_defT;
        T? item = node.item;
        node.item = m_defT;
        m_queueRecyle.Push(node);
        return item;
    }

    public bool IsEmpty() => m_queueNormal.IsEmpty();
    public int Size() => m_queueNormal.Size();
}
