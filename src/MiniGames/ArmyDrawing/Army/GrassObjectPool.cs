namespace Kestrin;

/// <summary>Copies of templates that wait, far away, to be used again; by the templates' names.</summary>
public class GrassObjectPool : Component
{
    sealed class Idle
    {
        public readonly Queue<SceneObject> Waiting = [];
        public readonly HashSet<SceneObject> Known = []; // the same ones
    }

    static readonly Vector3 idlePlace = new(9999999);
    static GrassObjectPool? me;

    readonly Dictionary<string, SceneObject> templates = [];
    readonly Dictionary<string, Idle> idle = [];

    public int InitSpawnCount = 50;

    public static GrassObjectPool Me
    {
        get
        {
            if (me == null)
            {
                SceneObject home = new(nameof(GrassObjectPool));
                home.KeepAcrossScenes();
                me = home.Add<GrassObjectPool>();
            }
            return me!;
        }
    }

    /// <summary>Copies don't outlive the game: the host may unload their pictures with it.</summary>
    internal static void Clear()
    {
        if (me != null) DestroyNow(me.SceneObject);
    }

    /// <summary>Sees to it that so many copies wait; the usual number if the count is below 1.</summary>
    public void InitPrefabPool(SceneObject? template, int count)
    {
        if (template is not { Alive: true }) return;
        if (count < 1) count = InitSpawnCount;
        string name = template!.Name;
        if (!templates.TryGetValue(name, out SceneObject? known) || known == null) templates[name] = template;
        if (IdleOf(name).Waiting.Count >= count) return;
        for (int i = 0; i < count; i++)
        {
            SceneObject copy = MakeCopy(template, name);
            copy.Transform.Position = idlePlace;
            Rest(name, copy);
        }
    }

    /// <summary>The one that has waited longest, or a new one, which is hidden. The caller shows it.</summary>
    public SceneObject? GetObj(string name)
    {
        Idle of = IdleOf(name);
        while (of.Waiting.TryDequeue(out SceneObject? waiting))
        {
            of.Known.Remove(waiting);
            if (waiting == null) continue; // died with what it hung on
            if (waiting.Get<GrassRecycleObj>() is { Alive: true } recycled) recycled.PreRecycle();
            return waiting;
        }
        return InstantiateGo(name);
    }

    public void SetObj(string name, SceneObject? used)
    {
        if (used is not { Alive: true } || IdleOf(name).Known.Contains(used)) return;
        used.Transform.SetParent(Transform, false);
        used.Transform.Position = idlePlace;
        Rest(name, used);
    }

    /// <summary>A new copy, and a supply of others.</summary>
    public SceneObject? InstantiateGo(string name)
    {
        if (!templates.TryGetValue(name, out SceneObject? template))
        {
            Log.Error("prefab not cache: " + name);
            return null;
        }
        if (template == null)
        {
            Log.Error("resources not exist: " + name);
            return null;
        }
        for (int i = 0; i < InitSpawnCount; i++) Rest(name, MakeHidden());
        return MakeHidden();

        SceneObject MakeHidden()
        {
            SceneObject copy = MakeCopy(template, name);
            copy.Active = false;
            return copy;
        }
    }

    SceneObject MakeCopy(SceneObject template, string name)
    {
        SceneObject copy = Copy(template, Transform);
        if (copy.Get<GrassRecycleObj>() is { Alive: true } recycled) recycled.Name = name;
        return copy;
    }

    void Rest(string name, SceneObject copy)
    {
        IdleOf(name).Waiting.Enqueue(copy);
        IdleOf(name).Known.Add(copy);
    }

    Idle IdleOf(string name)
    {
        if (!idle.TryGetValue(name, out Idle? of)) idle[name] = of = new();
        return of;
    }
}
