namespace Ostra.UI;

static class AssetNames
{
    /// <summary>Of several with one name the first is found; that, and empty places, are errors in the log.</summary>
    public static Dictionary<string, T> Map<T>(List<T>? assets, Func<string> empty, Func<string, string> twice) where T : EngineObject
    {
        Dictionary<string, T> map = new(assets?.Count ?? 0);
        foreach (T asset in assets ?? [])
            if (!asset) Log.Error(empty());
            else if (!map.TryAdd(asset.Name, asset)) Log.Error(twice(asset.Name));
        return map;
    }
}
