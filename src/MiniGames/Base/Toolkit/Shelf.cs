namespace ryx.MiniGameBase;

/// <summary>A switcher's assets by place and by name. The names are taken from the list once; each must be another one.</summary>
sealed class Shelf<T>(string missing) where T : EngineObject
{
    Dictionary<string, T>? byName;

    public T? At(List<T> list, int index)
    {
        if (index >= 0 && index < list.Count) return list[index];
        Log.Error($"索引值不正确: {index}");
        return null;
    }

    public T? Named(List<T> list, string name)
    {
        byName ??= list.ToDictionary(each => each.Name);
        if (byName.TryGetValue(name, out T? found)) return found;
        Log.Error(missing + name);
        return null;
    }
}
