namespace Ostra.Base;

/// <summary>
/// Any thread pushes; one consumer switches the two sides and then empties its own without a lock. What it leaves comes
/// after the items of the next switch.
/// </summary>
public class SwitchQueue<T>(int capacity = 16)
{
    readonly Lock gate = new();
    Queue<T> mConsumeQueue = new(capacity);
    Queue<T> mProduceQueue = new(capacity);

    public void Push(T item)
    {
        lock (gate) mProduceQueue.Enqueue(item);
    }

    public void Switch()
    {
        lock (gate) (mConsumeQueue, mProduceQueue) = (mProduceQueue, mConsumeQueue);
    }

    public bool Empty() => mConsumeQueue.Count == 0;
    public T Pop() => mConsumeQueue.Dequeue();

    public void Clear()
    {
        lock (gate)
        {
            mConsumeQueue.Clear();
            mProduceQueue.Clear();
        }
    }
}
