namespace Engine;

/// <summary>
/// The order in which components are created, shown, hidden and destroyed. Hooks may change anything, their own object included,
/// so every walk runs over a snapshot and asks again before each call.
/// </summary>
static class Lifecycle
{
    static readonly Stack<List<SceneObject>> walks = new();

    /// <summary>Brings a subtree in line after the flag, the parent or the scene of its root changed.</summary>
    internal static void Refresh(SceneObject root)
    {
        bool active = root.activeSelf && !root.tearingDown
            && (root.Transform.parent is { } parent ? parent.SceneObject.activeInHierarchy : root.scene is not null);
        if (active == root.activeInHierarchy) return;

        List<SceneObject> walk = walks.Count > 0 ? walks.Pop() : [];
        if (active)
        {
            Show(root, walk);
            StartAll(walk);
        }
        else
        {
            Hide(root, walk);
            StopAll(walk);
        }
        walk.Clear();
        walks.Push(walk);
    }

    /// <summary>Shows the roots of a new scene: all are there before the first hook runs.</summary>
    internal static void Show(ReadOnlySpan<SceneObject> roots)
    {
        List<SceneObject> walk = [];
        foreach (SceneObject root in roots)
            if (root.activeSelf) Show(root, walk);
        StartAll(walk);
    }

    static void StartAll(List<SceneObject> walk)
    {
        for (int n = 0; n < walk.Count; n++)
        {
            Component[] components = walk[n].components;
            int count = walk[n].componentCount;
            for (int i = 1; i < count; i++) Start(components[i]);
        }
    }

    static void StopAll(List<SceneObject> walk)
    {
        for (int n = 0; n < walk.Count; n++)
        {
            Component[] components = walk[n].components;
            int count = walk[n].componentCount;
            for (int i = 1; i < count && !walk[n].activeInHierarchy; i++) // a hook may have shown it again
            {
                if (components[i].routines is not null) World.Current.Routines.StopAll(components[i]);
                Stop(components[i]);
            }
        }
    }

    static void Show(SceneObject o, List<SceneObject> walk)
    {
        o.activeInHierarchy = true;
        o.showings++;
        if (StepMotions.Watching) World.Current.Motions.Appear(o.Transform);
        World.Current.Names.Add(o);
        if (o.Tag.Length > 0) World.Current.Names.AddTag(o);
        walk.Add(o);
        foreach (Transform child in o.Transform.Children)
            if (child.SceneObject.activeSelf && !child.SceneObject.activeInHierarchy) Show(child.SceneObject, walk);
    }

    static void Hide(SceneObject o, List<SceneObject> walk)
    {
        o.activeInHierarchy = false;
        World.Current.Names.Remove(o);
        if (o.Tag.Length > 0) World.Current.Names.RemoveTag(o);
        walk.Add(o);
        foreach (Transform child in o.Transform.Children)
            if (child.SceneObject.activeInHierarchy) Hide(child.SceneObject, walk);
    }

    /// <summary>Creates a component if that has not happened yet, and enables it. Does nothing where either has no place.</summary>
    internal static void Start(Component c)
    {
        if (c.dead || !c.SceneObject.activeInHierarchy) return;
        Hooks hooks = c.model.Hooks;
        if ((c.state & ComponentState.Created) == 0)
        {
            c.state |= ComponentState.Created;
            if ((hooks & Hooks.Created) != 0) Nesting.Guard(c, c, static c => c.OnCreated());
        }
        if (!c.ActiveAndEnabled || (c.state & (ComponentState.Running | ComponentState.TearingDown)) != 0) return;
        c.state |= ComponentState.Running;
        if ((hooks & Hooks.Enabled) != 0) Nesting.Guard(c, c, static c => c.OnEnabled());
        if ((hooks & Hooks.NeedStart) != 0 && (c.state & ComponentState.Running) != 0) World.Current.Enlist(c);
    }

    internal static void Stop(Component c)
    {
        if ((c.state & ComponentState.Running) == 0) return;
        c.state &= ~ComponentState.Running;
        World.Current.Delist(c);
        if ((c.model.Hooks & Hooks.Disabled) != 0) Nesting.Guard(c, c, static c => c.OnDisabled());
    }

    internal static void TearDown(Component c)
    {
        if (Ending(c)) return;
        c.state |= ComponentState.TearingDown;
        End(c);
        Destroyed(c);
        c.SceneObject.Detach(c);
        c.dead = true;
    }

    internal static void TearDown(SceneObject root)
    {
        if (Ending(root.Transform)) return;
        List<SceneObject> tree = [];
        Collect(root, tree);
        foreach (SceneObject o in tree) o.tearingDown = true;

        // Everything is hidden first, then destroyed: a hook still finds its neighbours alive, and may take them out of the tree.
        root.activeSelf = false;
        root.Transform.state |= ComponentState.TearingDown;
        Refresh(root);
        for (bool more = true; more;) // hooks may have hung others into the dying tree; they go with it
        {
            more = false;
            tree.Clear();
            Collect(root, tree);
            foreach (SceneObject o in tree)
            {
                if (!o.Transform.IsChildOf(root.Transform)) continue;
                o.Transform.state |= ComponentState.TearingDown;
                Component[] components = o.components;
                int count = o.componentCount;
                for (int i = 1; i < count; i++)
                {
                    if (Ending(components[i])) continue;
                    components[i].state |= ComponentState.TearingDown;
                    End(components[i]);
                    Destroyed(components[i]);
                    more = true;
                }
            }
        }

        if (root.dead) return; // a hook destroyed what it hung under
        root.Transform.Unlink();
        foreach (SceneObject o in tree)
        {
            foreach (Component c in o.Components) c.dead = true;
            o.dead = true;
            o.Transform.LetGo();
        }
    }

    static bool Ending(Component c) => (c.state & ComponentState.TearingDown) != 0;

    /// <summary>
    /// Whether an object may still move. One whose end has begun may not; one that merely hangs under such a one is saved by it.
    /// </summary>
    internal static bool CanMove(Transform t)
    {
        if (Ending(t)) return false;
        if (t.SceneObject.tearingDown) Save(t);
        return true;

        static void Save(Transform t)
        {
            t.SceneObject.tearingDown = false;
            foreach (Transform child in t.Children) Save(child);
        }
    }

    static void End(Component c)
    {
        Stop(c);
        if (c.routines is not null) World.Current.Routines.StopAll(c);
        World.Current.DelayedCalls.Cancel(c, null);
    }

    static void Destroyed(Component c)
    {
        if ((c.state & ComponentState.Created) == 0) return;
        if ((c.model.Hooks & Hooks.Destroyed) != 0) Nesting.Guard(c, c, static c => c.OnDestroyed());
    }

    static void Collect(SceneObject o, List<SceneObject> into)
    {
        into.Add(o);
        foreach (Transform child in o.Transform.Children) Collect(child.SceneObject, into);
    }
}
