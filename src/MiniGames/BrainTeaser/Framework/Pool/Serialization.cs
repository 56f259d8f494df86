namespace ryxTessolin.Plugins.Corvane.VemCore.Pool;

/// <summary>Carries a list through what stores fields alone.</summary>
public class Serialization<T>(List<T> target)
{
    public List<T> target = target;

    public List<T> ToList() => target;
}

/// <summary>Carries a table through what stores fields alone, as two lists.</summary>
public class Serialization<K, V>(Dictionary<K, V> target) where K : notnull
{
    public List<K> keys = [];
    public List<V> values = [];
    Dictionary<K, V> target = target;

    public Dictionary<K, V> ToDictionary() => target;

    public void OnBeforeSerialize() => (keys, values) = ([.. target.Keys], [.. target.Values]);
    public void OnAfterDeserialize() => target = keys.Zip(values).ToDictionary(pair => pair.First, pair => pair.Second);
}
