using System.Diagnostics.CodeAnalysis;

namespace Ostra.Common;

/// <summary>A map shared between threads: every operation takes its one lock.</summary>
public class SafeDictionary<TKey, TValue>(int capacity) where TKey : notnull
{
    readonly Lock _Padlock = new();
    readonly Dictionary<TKey, TValue> _Dictionary = new(Math.Max(capacity, 0));

    public TValue this[TKey key]
    {
        get { lock (_Padlock) return _Dictionary[key]; }
        set { lock (_Padlock) _Dictionary[key] = value; }
    }

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        lock (_Padlock) return _Dictionary.TryGetValue(key, out value);
    }

    public bool ContainsKey(TKey key)
    {
        lock (_Padlock) return _Dictionary.ContainsKey(key);
    }

    public void Remove(TKey key)
    {
        lock (_Padlock) _Dictionary.Remove(key);
    }

    public void Clear()
    {
        lock (_Padlock) _Dictionary.Clear();
    }

    /// <summary>Holds the lock during the whole walk; the action must not add or remove entries of this map.</summary>
    public void IterExe(Action<TKey, TValue> action)
    {
        lock (_Padlock)
        {
            foreach ((TKey key, TValue value) in _Dictionary)
                action(key, value);
        }
    }
}
