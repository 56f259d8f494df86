namespace Engine;

/// <summary>One asset of an open bundle, and what was made of it for as long as that lives.</summary>
sealed class BundleEntry(Bundle bundle, string path, AssetKind kind, long start, int length)
{
    EngineObject[]? assets; // the main one first, then its parts: a texture's sprites, the assets written inside another
    Lazy<object>? prepared;

    public readonly Bundle Bundle = bundle;
    public readonly string Path = path;

    /// <summary>The file name without folder and last extension.</summary>
    public readonly string Name = System.IO.Path.GetFileNameWithoutExtension(path);

    /// <summary>The asset of the same path in a bundle that was opened earlier.</summary>
    public BundleEntry? Older;

    public bool IsScene => kind.Name == AssetKind.Scene;
    public bool Loaded => assets is { } a && a[0].Alive;

    /// <summary>Reads and decodes on the calling thread, whichever it is; whoever comes meanwhile waits for the same result.</summary>
    public object Prepare()
    {
        Lazy<object>? now = Volatile.Read(ref prepared);
        if (now is null)
        {
            Lazy<object> mine = new(() => kind.Prepare(Bundle.Read(start, length), this));
            now = Interlocked.CompareExchange(ref prepared, mine, null) ?? mine;
        }
        return now.Value;
    }

    /// <summary>The asset and its parts; none, with the reason in the log, when it can't be made.</summary>
    public EngineObject[] Load()
    {
        if (!Loaded)
        {
            try
            {
                Publish(kind.Finish(Prepare(), this));
            }
            catch (Exception e)
            {
                assets = null;
                Log.Error($"{Path} in bundle '{Bundle.Name}' can't be loaded: {e.Message}");
            }
        }
        prepared = null;
        return assets ?? [];
    }

    /// <summary>From here on others find the asset, although it may not be filled yet: two files may refer to each other.</summary>
    public void Publish(EngineObject[] made)
    {
        assets = made;
        if (made[0].Name.Length == 0) made[0].Name = Name;
    }

    /// <summary>
    /// The asset or the part of it that has this type and, unless that is empty, this name; of a template also a component of its root.
    /// </summary>
    public EngineObject? Get(Type? type, string part = "")
    {
        foreach (EngineObject asset in Load())
        {
            if (part.Length > 0 && asset.Name != part) continue;
            if (type is null || type.IsInstanceOfType(asset)) return asset;
            if (asset is SceneObject o && o.Get(type) is { Alive: true } component) return component;
        }
        return null;
    }

    /// <summary>An asset that this one refers to.</summary>
    public EngineObject? Resolve(string path, string part, Type? type)
    {
        if (type == typeof(Shader) && !path.Contains('/')) return Shader.Find(path); // one of the engine's own
        BundleEntry? other = World.Current.Bundles.Find(path, Bundle);
        if (other?.Get(type, part) is { Alive: true } found) return found;
        string name = part.Length > 0 ? $"{path}#{part}" : path;
        Log.Error(
            $"{Path} in bundle '{Bundle.Name}' refers to {name}, which is {(other is null ? "in no open bundle" : $"no {type?.Name}")}");
        return null;
    }

    /// <summary>Lets go of what was made; with <paramref name="destroy"/> it is destroyed.</summary>
    public void Forget(bool destroy)
    {
        EngineObject[]? made = assets;
        assets = null;
        if (!destroy || made is null) return;
        foreach (EngineObject asset in made) EngineObject.DestroyNow(asset);
    }
}
