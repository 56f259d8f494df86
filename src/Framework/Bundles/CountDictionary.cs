/// <summary>A set that counts its members; who leaves it stays in <see cref="dic"/> as false.</summary>
public class CountDictionary<T>(int capacity) where T : notnull
{
    public readonly Dictionary<T, bool> dic = new(capacity);

    public CountDictionary() : this(0)
    {
    }

    /// <summary>The number of members.</summary>
    public int initCount { get; private set; }

    public bool this[T key]
    {
        get => dic.GetValueOrDefault(key);
        set
        {
            initCount += (value ? 1 : 0) - (this[key] ? 1 : 0);
            dic[key] = value;
        }
    }

    public void Add(T key, bool value) => this[key] = value;
    public void Remove(T key) => this[key] = false;

    public void Clear()
    {
        dic.Clear();
        initCount = 0;
    }
}
