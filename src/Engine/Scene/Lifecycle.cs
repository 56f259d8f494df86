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
        bool active = root.activeSelf && !root.dead
            && (root.Transform.parent is { } parent ? parent.SceneObject.activeInHierarchy : root.scene is not null);
        if (active == root.activeInHierarchy) return;

        List<SceneObject> walk = walks.Count > 0 ? walks.Pop() : [];
        if (active)
        {
            Show(root, walk);
            for (int n = 0; n < walk.Count; n++)
            {
                Component[] components = walk[n].components;
                int count = walk[n].componentCount;
                for (int i = 1; i < count; i++) Start(components[i]);
            }
        }
        else
        {
            Hide(root, walk);
            for (int n = 0; n < walk.Count; n++)
            {
                Component[] components = walk[n].components;
                int count = walk[n].componentCount;
                for (int i = 1; i < count; i++)
                {
                    if (components[i].routines is not null) World.Current.Routines.StopAll(components[i]);
                    Stop(components[i]);
                }
            }
        }
        walk.Clear();
        walks.Push(walk);
    }

    static void Show(SceneObject o, List<SceneObject> walk)
    {
        o.activeInHierarchy = true;
        o.showings++;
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
            if ((hooks & Hooks.Created) != 0) Guard(c, c, static c => c.OnCreated());
        }
        if (!c.ActiveAndEnabled || (c.state & (ComponentState.Running | ComponentState.TearingDown)) != 0) return;
        c.state |= ComponentState.Running;
        if ((hooks & Hooks.Enabled) != 0) Guard(c, c, static c => c.OnEnabled());
        if ((hooks & Hooks.NeedStart) != 0 && (c.state & ComponentState.Running) != 0) World.Current.Enlist(c);
    }

    internal static void Stop(Component c)
    {
        if ((c.state & ComponentState.Running) == 0) return;
        c.state &= ~ComponentState.Running;
        World.Current.Delist(c);
        if ((c.model.Hooks & Hooks.Disabled) != 0) Guard(c, c, static c => c.OnDisabled());
    }

    internal static void TearDown(Component c)
    {
        if ((c.state & ComponentState.TearingDown) != 0) return;
        if (c is Transform) throw new InvalidOperationException($"the transform of {c.SceneObject.Path} can't be destroyed: destroy the object");
        c.state |= ComponentState.TearingDown;
        End(c);
        Destroyed(c);
        c.SceneObject.Detach(c);
        c.dead = true;
    }

    internal static void TearDown(SceneObject root)
    {
        if (root.tearingDown) return;
        List<SceneObject> tree = [];
        Collect(root, tree);
        foreach (SceneObject o in tree) o.tearingDown = true;

        // Everything is hidden first, then destroyed: a hook still finds its neighbours alive.
        root.activeSelf = false;
        Refresh(root);
        for (int i = 0; i < tree.Count; i++)
            foreach (Component c in tree[i].components.AsSpan(0, tree[i].componentCount).ToArray())
                if ((c.state & ComponentState.TearingDown) == 0)
                {
                    c.state |= ComponentState.TearingDown;
                    End(c);
                    Destroyed(c);
                }

        // Hooks may have hung new objects into the dying tree; they go with it.
        tree.Clear();
        Collect(root, tree);
        root.Transform.Unlink();
        foreach (SceneObject o in tree)
        {
            foreach (Component c in o.Components) c.dead = true;
            o.dead = true;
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
        if ((c.state & ComponentState.Created) != 0 && (c.model.Hooks & Hooks.Destroyed) != 0) Guard(c, c, static c => c.OnDestroyed());
    }

    static void Collect(SceneObject o, List<SceneObject> into)
    {
        into.Add(o);
        foreach (Transform child in o.Transform.Children) Collect(child.SceneObject, into);
    }

    /// <summary>Runs a hook; its error is logged with the object's path and stops nobody else.</summary>
    internal static void Guard<T>(EngineObject owner, T argument, Action<T> hook)
    {
        try { hook(argument); }
        catch (Exception e) { Log.Exception(e, owner); }
    }
}
