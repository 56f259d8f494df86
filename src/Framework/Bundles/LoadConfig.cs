using Ostra.Base;

/// <summary>A caller who waits for something out of a bundle.</summary>
public struct LoadConfig(Action<object?>? callback, int loadType)
{
    /// <summary>All assets, the first one, or a scene: for this nothing is loaded from the bundle.</summary>
    public const int ALL = 0, SINGLE = 1, LEVEL = 2;

    /// <summary>The answer to who waits for a scene.</summary>
    public static readonly object LEVEL_OBJ = new();

    public Action<object?>? callback = callback;
    public int loadType = loadType;

    public readonly AssetOperation? Load(Bundle abundle, string aName) => loadType switch
    {
        ALL => abundle.LoadAllAsync(),
        SINGLE => abundle.LoadAsync(aName),
        _ => null,
    };

    public readonly void Call(object? o) => callback?.Invoke(o);

    /// <summary>None before it is loaded, and when somebody has destroyed it since.</summary>
    public readonly object? GetAsset(AssetOperation? abr)
    {
        if (loadType == LEVEL) return LEVEL_OBJ;
        if (abr is not { Done: true }) return null;
        if (loadType == ALL) return Array.TrueForAll(abr.Assets, static asset => asset.Alive) ? abr.Assets : null;
        return loadType != SINGLE || abr.Asset == null ? null : abr.Asset;
    }
}

/// <summary>An answer on its way to who asked for it.</summary>
public struct CallBackConfig(Action<object?>? callback, object? obj)
{
    public Action<object?>? callback = callback;
    public object? obj = obj;
}
