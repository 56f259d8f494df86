namespace Engine;

/// <summary>
/// A named node of a scene: a transform and the components that give it behaviour.
/// Outside every scene it is a template: its hooks never run, and it waits to be copied.
/// </summary>
public sealed class SceneObject : EngineObject
{
    internal Component[] components; // the transform first; a removal makes a new array, so walks may hold the old one
    internal int componentCount;
    internal Scene? scene; // of a root; null for a template's
    internal bool activeSelf = true, activeInHierarchy, tearingDown;
    internal int showings; // how often it became active in the hierarchy
    internal SceneObject? sameNameNext, sameNamePrevious; // the index of active objects by name
    internal string? copyName;
    string name = "", tag = "";
    int layer;

    public SceneObject(string name = "", Transform? parent = null, bool layout = false)
        : this(name, layout, 4)
    {
        if (parent == null) World.Current.Scenes.Current.AddRoot(this);
        else Transform.SetParent(parent, false);
        Lifecycle.Refresh(this);
    }

    SceneObject(string name, bool layout, int capacity)
    {
        this.name = name ?? ""; // scripts leave it out
        components = new Component[capacity];
        Transform = layout ? new LayoutRect() : new Transform();
        Attach(Transform);
    }

    /// <summary>An object outside every scene: the root or a node of a template.</summary>
    public static SceneObject CreateTemplate(string name, Transform? parent = null, bool layout = false, int components = 3)
    {
        SceneObject o = new(name, layout, components + 1);
        if (parent is not null) o.Transform.SetParent(parent, false);
        return o;
    }

    public Transform Transform { get; private set; }

    /// <summary>The transform of a user-interface element; null for other objects.</summary>
    public LayoutRect? Layout => Transform as LayoutRect;

    public bool IsTemplate => Transform.Root.SceneObject is { scene: null, dead: false };
    public Scene? Scene => Transform.Root.SceneObject.scene;

    public override string Name
    {
        get => name;
        set
        {
            copyName = null;
            if (activeInHierarchy) World.Current.Names.Remove(this);
            name = value ?? "";
            if (activeInHierarchy) World.Current.Names.Add(this);
        }
    }

    /// <summary>A word that groups objects for searches; empty for none.</summary>
    public string Tag
    {
        get => tag;
        set
        {
            if (activeInHierarchy) World.Current.Names.RemoveTag(this);
            tag = value ?? "";
            if (activeInHierarchy) World.Current.Names.AddTag(this);
        }
    }

    /// <summary>0 to 31: what cameras see, rays hit and bodies collide with.</summary>
    public int Layer
    {
        get => layer;
        set
        {
            layer = value is >= 0 and < 32 ? value : throw new ArgumentOutOfRangeException(nameof(value), value, "a layer is 0 to 31");
            if (Transform.watched) Transform.TellPhysics();
        }
    }

    /// <summary>The object's own flag; under an inactive parent it is hidden all the same.</summary>
    public bool Active
    {
        get => activeSelf;
        set
        {
            if (activeSelf == value || dead) return;
            activeSelf = value;
            Lifecycle.Refresh(this);
        }
    }

    public void SetActive(bool value) => Active = value;
    public bool ActiveInHierarchy => activeInHierarchy;

    public ReadOnlySpan<Component> Components => components.AsSpan(0, componentCount);

    // ---- components ----

    public T Add<T>() where T : Component => (T)Add(typeof(T));

    public Component Add(Type type)
    {
        if (dead) throw new InvalidOperationException($"'{name}' is destroyed and takes no component {type.Name}");
        Component c = TypeModel.Of(type).CreateComponent();
        if (c is INeedsLayout && Transform is not LayoutRect) TurnIntoLayoutRect();
        Attach(c);
        if (activeInHierarchy) Lifecycle.Start(c);
        return c;
    }

    public T? Get<T>() where T : class
    {
        foreach (Component c in Components)
            if (c is T t) return t;
        return null;
    }

    public Component? Get(Type type)
    {
        foreach (Component c in Components)
            if (type.IsInstanceOfType(c)) return c;
        return null;
    }

    public T GetOrAdd<T>() where T : Component => Get<T>() ?? Add<T>();

    public T[] GetAll<T>() where T : class
    {
        List<T> found = [];
        GetAll(found);
        return [.. found];
    }

    /// <summary>Appends to a list that the caller keeps, for code that asks often.</summary>
    public void GetAll<T>(List<T> into) where T : class
    {
        foreach (Component c in Components)
            if (c is T t) into.Add(t);
    }

    // ---- searches along the tree: depth first, self first ----

    public T? GetInChildren<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !activeInHierarchy && !IsTemplate) return null;
        if (Get<T>() is { } own) return own;
        foreach (Transform child in Transform.Children)
            if ((includeInactive || child.SceneObject.activeSelf) && child.SceneObject.GetInChildren<T>(includeInactive) is { } found)
                return found;
        return null;
    }

    public T[] GetAllInChildren<T>(bool includeInactive = false) where T : class
    {
        List<T> found = [];
        GetAllInChildren(found, includeInactive);
        return [.. found];
    }

    public void GetAllInChildren<T>(List<T> into, bool includeInactive = false) where T : class
    {
        if (!includeInactive && !activeInHierarchy && !IsTemplate) return;
        GetAll(into);
        foreach (Transform child in Transform.Children)
            if (includeInactive || child.SceneObject.activeSelf) child.SceneObject.GetAllInChildren(into, includeInactive);
    }

    /// <summary>The nearest one among this object and its ancestors.</summary>
    public T? GetInParents<T>(bool includeInactive = false) where T : class
    {
        for (Transform? t = Transform; t is not null; t = t.parent)
            if ((includeInactive || t.SceneObject.activeInHierarchy || IsTemplate) && t.SceneObject.Get<T>() is { } found) return found;
        return null;
    }

    /// <summary>An active object by name, or by path when the text starts with "/" ("/Root/Child").</summary>
    public static SceneObject? Find(string nameOrPath) => World.Current.Names.Find(nameOrPath);

    public static SceneObject? FindWithTag(string tag) => World.Current.Names.FindWithTag(tag);
    public static SceneObject[] FindAllWithTag(string tag) => World.Current.Names.FindAllWithTag(tag);

    /// <summary>The first component of a type among the objects of all scenes.</summary>
    public static T? FindFirst<T>(bool includeInactive = false) where T : class
    {
        foreach (Scene s in World.Current.Scenes.All)
            foreach (SceneObject root in s.Roots)
                if (root.GetInChildren<T>(includeInactive) is { } found) return found;
        return null;
    }

    public static T[] FindAll<T>(bool includeInactive = false) where T : class
    {
        List<T> found = [];
        foreach (Scene s in World.Current.Scenes.All)
            foreach (SceneObject root in s.Roots) root.GetAllInChildren(found, includeInactive);
        return [.. found];
    }

    /// <summary>Moves the object (its root, if it has parents) where no scene load destroys it.</summary>
    public void KeepAcrossScenes() => World.Current.Scenes.Kept.AddRoot(Transform.Root.SceneObject);

    /// <summary>Undoes <see cref="KeepAcrossScenes"/>: the object (its root, if it has parents) belongs to the scene of now.</summary>
    public void MoveToCurrentScene() => World.Current.Scenes.Current.AddRoot(Transform.Root.SceneObject);

    /// <summary>"/Root/Child", for people who read messages.</summary>
    public string Path => Transform.parent is null ? "/" + name : Transform.parent.SceneObject.Path + "/" + name;

    internal string CopyName => copyName ??= name + "(Clone)";

    internal void Attach(Component c)
    {
        c.SceneObject = this;
        c.Transform = Transform;
        if (componentCount == components.Length) Array.Resize(ref components, componentCount * 2);
        components[componentCount++] = c;
    }

    internal void Detach(Component c)
    {
        int i = Array.IndexOf(components, c, 0, componentCount);
        if (i < 0) return;
        Component[] rest = new Component[components.Length];
        components.AsSpan(0, i).CopyTo(rest);
        components.AsSpan(i + 1, componentCount - i - 1).CopyTo(rest.AsSpan(i));
        components = rest;
        componentCount--;
    }

    /// <summary>An element of the user interface was added to a plain object: its transform becomes a <see cref="LayoutRect"/>.</summary>
    internal void TurnIntoLayoutRect()
    {
        if (Transform is LayoutRect) return;
        Transform old = Transform;
        LayoutRect rect = new() { SceneObject = this };
        components[0] = rect;
        Transform = rect;
        foreach (Component c in Components) c.Transform = rect;
        old.HandOverTo(rect);
    }

    internal void SetFromCopy(SceneObject source)
    {
        tag = source.tag;
        layer = source.layer;
        activeSelf = source.activeSelf;
    }

    internal static SceneObject CreateForCopy(SceneObject source, string name) =>
        new(name, source.Transform is LayoutRect, Math.Max(source.componentCount, 1));

    internal override void TearDown() => Lifecycle.TearDown(this);
}
