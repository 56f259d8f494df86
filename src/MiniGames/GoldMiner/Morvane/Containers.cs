namespace Morvane;

public interface IIndexContainer<T>
{
    IEnumerator<T> GetEnumerator();
    void Add(T item);
    void Remove(T item);
}

/// <summary>
/// Numbered slots. Each item keeps the number of its own, so adding and removing never search. Both are allowed while somebody goes
/// through the items: what comes into a later slot is still met, what left is not.
/// </summary>
public abstract class IndexContainer<T>(int capacity) : IIndexContainer<T> where T : class
{
    int m_curCapacity = capacity, m_count;
    T?[] m_array = new T?[capacity];
    readonly Stack<int> m_stack = new(Enumerable.Range(0, capacity).Reverse());

    public int Count => m_count;

    protected abstract void SetInnerIndex(T item, int index);
    protected abstract int GetInnerIndex(T item);

    public void Add(T item)
    {
        if (m_stack.Count == 0) Expand();
        int index = m_stack.Pop();
        m_array[index] = item;
        SetInnerIndex(item, index);
        m_count++;
    }

    public void Remove(T item)
    {
        int index = GetInnerIndex(item);
        m_array[index] = null;
        m_stack.Push(index);
        m_count--;
    }

    void Expand()
    {
        int capacity = m_curCapacity * 2;
        MorvaneFrameworkLog.Info("{0} Expand, Now Capacity : {1}", GetType().Name, capacity);
        Array.Resize(ref m_array, capacity);
        for (int i = capacity - 1; i >= m_curCapacity; i--) m_stack.Push(i);
        m_curCapacity = capacity;
    }

    public IEnumerator<T> GetEnumerator()
    {
        for (int i = 0; i < m_array.Length; i++)
            if (m_array[i] is { } item) yield return item;
    }
}

public class LinkNode<T>
{
    public LinkNode<T>? prev, next;
    public required T val;
}

/// <summary>
/// Items in the order in which they came, each of which keeps its own node. The one that somebody stands at may be removed meanwhile.
/// </summary>
public abstract class LinkContainer<T> where T : class
{
    LinkNode<T>? head, tail;

    protected abstract void SetInnerLinkNode(T item, LinkNode<T> node);
    protected abstract LinkNode<T> GetInnerLinkNode(T item);

    public void Add(T item)
    {
        LinkNode<T> node = new() { val = item, prev = tail };
        if (tail is null) head = node;
        else tail.next = node;
        tail = node;
        SetInnerLinkNode(item, node);
    }

    public void Remove(T item)
    {
        LinkNode<T> node = GetInnerLinkNode(item); // it keeps its own links, for whoever stands there
        if (node.prev is null) head = node.next;
        else node.prev.next = node.next;
        if (node.next is null) tail = node.prev;
        else node.next.prev = node.prev;
    }

    public IEnumerator<T> GetEnumerator()
    {
        for (LinkNode<T>? node = head; node is not null; node = node.next) yield return node.val;
    }
}

/// <summary>The objects of a scene that are updated in each frame.</summary>
class UpdateContainer() : IndexContainer<SceneObject>(64)
{
    protected override void SetInnerIndex(SceneObject item, int index) => item.m_innerUpdateIndex = index;
    protected override int GetInnerIndex(SceneObject item) => item.m_innerUpdateIndex;
}

class ObserverContainer() : IndexContainer<SceneObject>(64)
{
    protected override void SetInnerIndex(SceneObject item, int index) => item.m_innerObserverIndex = index;
    protected override int GetInnerIndex(SceneObject item) => item.m_innerObserverIndex;
}

class ChainContainer : LinkContainer<SceneObject>
{
    protected override void SetInnerLinkNode(SceneObject item, LinkNode<SceneObject> node) => item.m_node = node;
    protected override LinkNode<SceneObject> GetInnerLinkNode(SceneObject item) => item.m_node!;
}
