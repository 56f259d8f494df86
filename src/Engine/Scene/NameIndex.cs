namespace Engine;

/// <summary>Active objects by name and by tag, kept up to date because scripts ask every frame.</summary>
sealed class NameIndex
{
    // Objects of one name form a chain through themselves, the oldest first: an entry costs no memory of its own.
    // The oldest one's link backwards leads to the newest.
    readonly Dictionary<string, SceneObject> byName = [];
    readonly Dictionary<string, List<SceneObject>> byTag = [];

    public void Add(SceneObject o)
    {
        ref SceneObject? oldest = ref System.Runtime.InteropServices.CollectionsMarshal.GetValueRefOrAddDefault(byName, o.Name, out _);
        o.sameNameNext = null;
        if (oldest is null)
        {
            oldest = o.sameNamePrevious = o;
            return;
        }
        o.sameNamePrevious = oldest.sameNamePrevious;
        oldest.sameNamePrevious!.sameNameNext = o;
        oldest.sameNamePrevious = o;
    }

    public void Remove(SceneObject o)
    {
        SceneObject oldest = byName[o.Name];
        if (o == oldest)
        {
            if (o.sameNameNext is { } next)
            {
                next.sameNamePrevious = o.sameNamePrevious;
                byName[o.Name] = next;
            }
            else byName.Remove(o.Name);
        }
        else
        {
            o.sameNamePrevious!.sameNameNext = o.sameNameNext;
            (o.sameNameNext ?? oldest).sameNamePrevious = o.sameNamePrevious;
        }
        o.sameNameNext = o.sameNamePrevious = null;
    }

    public void AddTag(SceneObject o)
    {
        if (o.Tag.Length == 0) return;
        if (!byTag.TryGetValue(o.Tag, out List<SceneObject>? list)) byTag[o.Tag] = list = [];
        list.Add(o);
    }

    public void RemoveTag(SceneObject o)
    {
        if (o.Tag.Length == 0) return;
        List<SceneObject> list = byTag[o.Tag];
        list.Remove(o);
        if (list.Count == 0) byTag.Remove(o.Tag);
    }

    public SceneObject? FindWithTag(string tag) => byTag.TryGetValue(tag, out List<SceneObject>? list) && list.Count > 0 ? list[0] : null;
    public SceneObject[] FindAllWithTag(string tag) => byTag.TryGetValue(tag, out List<SceneObject>? list) ? [.. list] : [];

    public SceneObject? Find(string nameOrPath)
    {
        string path = nameOrPath.Length > 1 && nameOrPath.EndsWith('/') ? nameOrPath[..^1] : nameOrPath;
        if (byName.TryGetValue(path, out SceneObject? named)) return named; // names may hold slashes, so the whole text is tried first
        bool fromRoot = path.StartsWith('/');
        if (fromRoot) path = path[1..];
        else if (!path.Contains('/')) return null;
        return FromRoot(path);
    }

    /// <summary>"Root/Child": every start of the path may be the root's name.</summary>
    SceneObject? FromRoot(string path)
    {
        for (int slash = path.IndexOf('/'); ; slash = path.IndexOf('/', slash + 1))
        {
            string first = slash < 0 ? path : path[..slash];
            for (SceneObject? o = byName.GetValueOrDefault(first); o is not null; o = o.sameNameNext)
                if (o.Transform.parent is null
                    && (slash < 0 ? o : o.Transform.Find(path[(slash + 1)..])?.SceneObject) is { activeInHierarchy: true } found)
                    return found;
            if (slash < 0) return null;
        }
    }
}
