namespace Engine;

/// <summary>A set of root objects that are loaded and unloaded together.</summary>
public sealed class Scene(string name)
{
    readonly List<SceneObject?> roots = []; // behind the places of those that left at its start, so that many can go one after the other
    int first;
    List<SceneObject>? listed; // as long as nothing changes

    public string Name { get; } = name;
    public IReadOnlyList<SceneObject> Roots => listed ??= roots.GetRange(first, roots.Count - first)!;

    internal void AddRoot(SceneObject o)
    {
        if (o.dead || ReferenceEquals(o.scene, this)) return;
        o.scene?.UnlinkRoot(o);
        LinkRoot(o);
    }

    internal void LinkRoot(SceneObject o)
    {
        o.scene = this;
        roots.Add(o);
        Renumber(roots.Count - 1);
    }

    internal void UnlinkRoot(SceneObject o)
    {
        int place = first + o.Transform.SiblingIndex;
        o.scene = null;
        if (place - first > roots.Count - place)
        {
            roots.RemoveAt(place);
            Renumber(place);
            return;
        }
        listed = null;
        for (; place > first; place--) // there are fewer before it than behind it
        {
            roots[place] = roots[place - 1];
            roots[place]!.Transform.SetRootPlace(place);
        }
        roots[first++] = null;
        if (first * 2 <= roots.Count) return;
        roots.RemoveRange(0, first);
        first = 0;
        Renumber(0);
    }

    internal void MoveRoot(SceneObject o, int index)
    {
        int from = first + o.Transform.SiblingIndex, to = first + Math.Clamp(index, 0, roots.Count - first - 1);
        roots.RemoveAt(from);
        roots.Insert(to, o);
        Renumber(Math.Min(from, to));
    }

    /// <summary>Among those that are left.</summary>
    internal int IndexOf(int place) => place - first;

    void Renumber(int from)
    {
        listed = null;
        for (int i = from; i < roots.Count; i++) roots[i]!.Transform.SetRootPlace(i);
    }
}

/// <summary>The scenes of a world: the current one, any that were added to it, and the one whose objects survive every load.</summary>
public sealed class Scenes
{
    const int MostRounds = 10;

    readonly List<Scene> all;
    readonly List<(string Name, Func<IReadOnlyList<SceneObject>> Roots, bool Add, Operation Done, SceneOperation? Load)> wanted = [];

    internal Scenes() => all = [Kept, Current];

    public Scene Current { get; private set; } = new("");
    internal Scene Kept { get; } = new("Kept");
    public IReadOnlyList<Scene> All => all;

    /// <summary>Raised after a scene's objects were made, with its name.</summary>
    public event Action<Scene>? Loaded;

    /// <summary>Raised after a scene's objects were destroyed because another took its place, before that one's are made.</summary>
    public event Action<Scene>? Unloaded;

    /// <summary>
    /// Puts a scene in place of all others, or beside them, at the end of this frame.
    /// <paramref name="roots"/> gives the templates of its root objects when that moment comes.
    /// </summary>
    public Operation Load(string name, Func<IReadOnlyList<SceneObject>> roots, bool add = false) => Load(name, roots, add, null);

    /// <param name="load">May hold it back.</param>
    internal Operation Load(string name, Func<IReadOnlyList<SceneObject>> roots, bool add, SceneOperation? load)
    {
        Operation done = new();
        wanted.Add((name, roots, add, done, load));
        return done;
    }

    /// <summary>
    /// Loads a scene of an open bundle, or one of the program's own, by name or content path; its assets are read beforehand. It can be
    /// held back until it shall be seen (<see cref="SceneOperation.Held"/>).
    /// </summary>
    public SceneOperation Load(string name, bool add = false)
    {
        if (World.Current.Bundles.FindScene(name) is { } scene) return World.Current.Bundles.Start(new SceneOperation(scene, add));
        SceneOperation failed = new(null, add);
        failed.Fail($"no open bundle holds a scene '{name}'");
        Log.Error(failed.Error!);
        return failed;
    }

    /// <summary>Whether an open bundle or the program itself holds a scene of that name.</summary>
    public bool Has(string name) => World.Current.Bundles.FindScene(name) is not null;

    internal void Apply()
    {
        while (wanted.FindIndex(static w => w.Load is not { Held: true }) is >= 0 and var next)
        {
            (string name, Func<IReadOnlyList<SceneObject>> roots, bool add, Operation done, _) = wanted[next];
            wanted.RemoveAt(next);
            IReadOnlyList<SceneObject> templates;
            try { templates = roots(); }
            catch (Exception e)
            {
                Log.Error($"scene '{name}' can't be loaded: {e.Message}");
                done.Fail(e.Message);
                continue;
            }
            if (!add)
                foreach (Scene old in all.ToArray())
                {
                    if (old == Kept) continue;
                    Unload(old);
                    Tell(Unloaded, old);
                }
            Scene scene = new(name);
            all.Add(scene);
            Current = scene;
            Copier.CopyScene(templates, scene);
            done.Complete();
            Tell(Loaded, scene);
            return; // one a frame: a creation hook may have asked for the next
        }

        static void Tell(Action<Scene>? listeners, Scene scene)
        {
            foreach (Action<Scene> listener in Delegate.EnumerateInvocationList(listeners))
                try { listener(scene); }
                catch (Exception e) { Log.Exception(e, listener.Target as EngineObject); }
        }
    }

    internal void Unload(Scene scene)
    {
        for (int round = 0; scene.Roots.Count > 0; round++) // teardown hooks may leave new objects behind
        {
            if (round == MostRounds)
            {
                Log.Error($"scene '{scene.Name}' has no end: {scene.Roots[0].Path} comes back each time that it is destroyed");
                break;
            }
            foreach (SceneObject root in scene.Roots.Reverse().ToArray()) EngineObject.DestroyNow(root); // what others stand on came first
        }
        all.Remove(scene);
    }
}
