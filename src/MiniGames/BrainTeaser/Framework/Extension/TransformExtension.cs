/*
 * Searches a transform's tree, manages components and sets placement through static methods that
 * keep no state of their own. The searches by name and tag that run on BFSVisit or DFSVisit hand
 * each node to a visit function and stop at the first result; the list and path collectors recurse
 * instead and add to collections the caller supplies. Component methods go to the scene object,
 * partly by way of GameObjectExtension. Setters for one axis read the whole vector, change it and
 * write it back, and the methods that take a parent attach first and place afterwards.
 */
namespace ryxTessolin.Plugins.Corvane.VemCore.Extension;

/// <summary>
/// Searches below a transform, and its placement one number at a time. Plain methods, not extensions: scripts would find those on every
/// transform, the host's too.
/// </summary>
public static class TransformExtension
{
    // ---- searches ----

    /// <summary>Level by level, the root first, until a visit has a result.</summary>
    public static R? BFSVisit<P, R>(Transform root, Func<Transform, P, R?> visit, P parameter, R? failReturnValue = default)
    {
        Queue<Transform> queue = new([root]);
        while (queue.TryDequeue(out Transform? node))
        {
            if (Found(visit(node, parameter), failReturnValue, out R? result)) return result;
            foreach (Transform child in node.Children) queue.Enqueue(child);
        }
        return failReturnValue;
    }

    /// <summary>Each node before its children, until a visit has a result.</summary>
    public static R? DFSVisit<P, R>(Transform root, Func<Transform, P, R?> visit, P parameter, R? failReturnValue = default)
    {
        Stack<Transform> stack = new([root]);
        while (stack.TryPop(out Transform? node))
        {
            if (Found(visit(node, parameter), failReturnValue, out R? result)) return result;
            // Pushed last to first, so that the first child is popped next: with children A and B,
            // A and its whole branch are visited before B.
            for (int i = node.ChildCount - 1; i >= 0; i--) stack.Push(node.Child(i));
        }
        return failReturnValue;
    }

    /// <summary>
    /// A null or a value equal to the fail value means "go on". R may be a number: with the default
    /// fail value 0 a visit that returns 0 doesn't stop the search, but 5 does.
    /// </summary>
    static bool Found<R>(R? value, R? fail, out R? result)
    {
        result = value;
        return value is not null && !value.Equals(fail);
    }

    /// <summary>
    /// Fits the visit functions: the node itself is the result, null lets the search go on. The
    /// comparison is exact, case included.
    /// </summary>
    static Transform? HasName(Transform node, string name) => node.SceneObject.Name == name ? node : null;
    static Transform? HasTag(Transform node, string tag) => node.SceneObject.Tag == tag ? node : null;

    /// <summary>
    /// The first node of that name decides: if it lacks the component, the search doesn't go on to
    /// a namesake, but logs an error and returns null.
    /// </summary>
    public static T? FindComponent_BFS<T>(Transform trans, string childName) where T : Component =>
        Component<T>(BFSVisit(trans, HasName, childName), trans, childName);

    /// <summary>
    /// Differs from the search by levels only where a name occurs twice: a deep node in the first
    /// branch wins over a shallow one in a later branch.
    /// </summary>
    public static T? FindComponent_DFS<T>(Transform trans, string childName) where T : Component =>
        Component<T>(DFSVisit(trans, HasName, childName), trans, childName);

    static T? Component<T>(Transform? node, Transform root, string name) where T : Component
    {
        if (!node) Log.Error($"cann't find child transform {name} in {root.SceneObject.Name}");
        else if (node!.Get<T>() is var component && component) return component;
        else Log.Error($"Component is null, type = {typeof(T).Name}");
        return null;
    }

    public static Transform? FindChild_ByTag(Transform trans, string tagName) => BFSVisit(trans, HasTag, tagName);

    /// <param name="name">A path below the transform; empty is the transform itself.</param>
    public static T? FindComponent<T>(Transform trans, string? name = null, bool reportError = true) where T : Component
    {
        Transform? node = string.IsNullOrEmpty(name) ? trans : trans.Find(name);
        if (node && node!.Get<T>() is var component && component) return component;
        if (reportError) Log.Error(node ? $"Component is null, type = {typeof(T).Name}" : $"Transform is null, name = {name}");
        return null;
    }

    /// <param name="recursive">Without effect: it always looks below the children, too.</param>
    /// <param name="includeInactive">Without it nothing is found below a transform that is switched off itself.</param>
    public static Transform? GetChildByName(Transform transform, string name, bool recursive = true, bool includeInactive = true)
    {
        if (!includeInactive && !transform.SceneObject.Active) return null;
        foreach (Transform child in transform.Children)
        {
            // Checked before its own branch is entered, so an outer match wins over one further
            // down in the same branch; the start itself isn't compared.
            if (child.SceneObject.Name == name) return child;
            if (GetChildByName(child, name) is var found && found) return found;
        }
        return null;
    }

    /// <summary>
    /// Appends every descendant, each before its own children, and neither clears the list nor adds
    /// the parent. A null parent leaves the list as it was.
    /// </summary>
    public static void GetAllChildren(Transform? parent, List<Transform> list)
    {
        if (!parent) return;
        foreach (Transform child in parent!.Children)
        {
            list.Add(child);
            GetAllChildren(child, list);
        }
    }

    /// <summary>
    /// Collects into a table keyed by transform first, so siblings with equal names each keep their
    /// line in the list.
    /// </summary>
    public static void GetAllChildrenPath(Transform? parent, List<string> list, string parentPath = "")
    {
        Dictionary<Transform, string> paths = [];
        GetAllChildrenWithPath(parent, paths, parentPath);
        list.AddRange(paths.Values);
    }

    /// <summary>
    /// The prefix is joined as it stands and needs its own slash: with "UI/", a child A and its
    /// child B get "UI/A" and "UI/A/B". The parent's own name isn't added.
    /// </summary>
    public static void GetAllChildrenWithPath(Transform? parent, Dictionary<Transform, string> table, string parentPath = "")
    {
        if (!parent) return;
        foreach (Transform child in parent!.Children)
        {
            table[child] = parentPath + child.SceneObject.Name;
            GetAllChildrenWithPath(child, table, table[child] + "/");
        }
    }

    /// <param name="recursive">Children before their parents, and nothing below what is switched off; else in the engine's order.</param>
    public static T[] FindComponentsInChildren<T>(Transform transform, bool recursive, bool includeInactive) where T : Component
    {
        if (!recursive) return transform.GetAllInChildren<T>(includeInactive);
        List<T> found = [];
        Gather(transform, includeInactive, found);
        return [.. found];
    }

    /// <summary>
    /// Adds the node after its children, so the starting node comes last. When inactive ones aren't
    /// wanted, a node switched off ends its branch, and active objects below it are left out as
    /// well.
    /// </summary>
    static void Gather<T>(Transform node, bool includeInactive, List<T> found) where T : Component
    {
        if (!includeInactive && !node.SceneObject.Active) return;
        foreach (Transform child in node.Children) Gather(child, includeInactive, found);
        if (node.Get<T>() is var component && component) found.Add(component!);
    }

    /// <summary>The nearest one, its own first.</summary>
    public static T? GetComponentsInParent<T>(Transform? transform) where T : Component
    {
        if (!transform) return null;
        if (transform!.Get<T>() is var own && own) return own;
        return transform.Parent is var parent && parent ? parent!.GetInParents<T>() : null;
    }

    // ---- components ----

    public static Component AddComponent(Transform t, Type type) => t.SceneObject.Add(type);
    public static T AddComponent<T>(Transform t) where T : Component => t.SceneObject.Add<T>();
    public static Component AddCompIfNull(Transform t, Type type) => GameObjectExtension.AddCompIfNull(t.SceneObject, type);
    public static T AddCompIfNull<T>(Transform t) where T : Component => t.SceneObject.GetOrAdd<T>();
    public static void RemoveComp(Transform t, Type type) => GameObjectExtension.RemoveComp(t.SceneObject, type);
    public static void RemoveComp<T>(Transform t) where T : Component => GameObjectExtension.RemoveComp<T>(t.SceneObject);
    public static void SetCompEnable(Transform t, Type type, bool enabled) =>
        GameObjectExtension.SetCompEnable(t.SceneObject, type, enabled);

    /// <summary>
    /// Goes through the overload by type, where a missing component is passed over silently.
    /// </summary>
    public static void SetCompEnable<T>(Transform t, bool enabled) where T : Component => SetCompEnable(t, typeof(T), enabled);

    // ---- placement ----

    static Vector3 With(Vector3 v, int axis, float value)
    {
        // The vector is a value, so only the parameter's copy changes; the caller has to assign
        // the result. Axis 0 is x, 1 is y and 2 is z.
        v[axis] = value;
        return v;
    }

    public static void SetPositionX(Transform t, float v) => t.Position = With(t.Position, 0, v);
    public static void SetPositionY(Transform t, float v) => t.Position = With(t.Position, 1, v);
    public static void SetPositionZ(Transform t, float v) => t.Position = With(t.Position, 2, v);

    public static void SetLocalPosX(Transform t, float v) => t.LocalPosition = With(t.LocalPosition, 0, v);
    public static void SetLocalPosY(Transform t, float v) => t.LocalPosition = With(t.LocalPosition, 1, v);
    public static void SetLocalPosZ(Transform t, float v) => t.LocalPosition = With(t.LocalPosition, 2, v);
    public static void SetLocalPos(Transform t, float x, float y, float z) => t.LocalPosition = new(x, y, z);
    public static void SetLocalPositionYAdd(Transform t, float dy) => t.LocalPosition += new Vector3(0, dy, 0);

    /// <summary>
    /// Replaces one of the three angles, in degrees, and assigns all three again.
    /// </summary>
    public static void SetLocalRotX(Transform t, float deg) => t.LocalAngles = With(t.LocalAngles, 0, deg);
    public static void SetLocalRotY(Transform t, float deg) => t.LocalAngles = With(t.LocalAngles, 1, deg);
    public static void SetLocalRotZ(Transform t, float deg) => t.LocalAngles = With(t.LocalAngles, 2, deg);
    public static void SetLocalRot(Transform t, float x, float y, float z) => t.LocalAngles = new(x, y, z);

    public static void SetLocalScaleX(Transform t, float v) => t.LocalScale = With(t.LocalScale, 0, v);
    public static void SetLocalScaleY(Transform t, float v) => t.LocalScale = With(t.LocalScale, 1, v);
    public static void SetLocalScaleZ(Transform t, float v) => t.LocalScale = With(t.LocalScale, 2, v);
    public static void SetLocalScale(Transform t, float x, float y, float z) => t.LocalScale = new(x, y, z);
    public static void SetLocalScaleZero(Transform t) => t.LocalScale = default;

    /// <summary>
    /// Multiplies what is there, unlike the setters: from a scale of (2, 3, 4) a factor of 0.5
    /// gives (1, 3, 4), and a second call (0.5, 3, 4).
    /// </summary>
    public static void ZomeLocalScaleX(Transform t, float f) => ZomeLocalScale(t, f, 1, 1);
    public static void ZomeLocalScaleY(Transform t, float f) => ZomeLocalScale(t, 1, f, 1);
    public static void ZomeLocalScaleZ(Transform t, float f) => ZomeLocalScale(t, 1, 1, f);
    public static void ZomeLocalScale(Transform t, float x, float y, float z) => t.LocalScale *= new Vector3(x, y, z);
    public static void ZomeLocalScale(Transform t, float f) => t.LocalScale *= f;

    public static void InitTransformLocal(Transform t) =>
        (t.LocalPosition, t.LocalRotation, t.LocalScale) = (default, Quaternion.Identity, Vector3.One);

    /// <summary>
    /// Position and rotation are taken in world space, but the scale is the local one: under
    /// parents of different scale the two can differ in size.
    /// </summary>
    public static void CopyWorldTo(Transform t, Transform dest) =>
        (dest.Position, dest.Rotation, dest.LocalScale) = (t.Position, t.Rotation, t.LocalScale);

    /// <summary>Without a parent it stays where it is.</summary>
    public static void SetParentAndTrans(Transform t, Transform? parent)
    {
        if (parent) t.Parent = parent;
    }

    /// <summary>
    /// The parent comes first because the local position counts from it. With a null parent the
    /// present one stays, and the position counts from that.
    /// </summary>
    public static void SetParentAndPos(Transform t, Vector3 localPosition, Transform? parent)
    {
        SetParentAndTrans(t, parent);
        t.LocalPosition = localPosition;
    }

    public static void SetParentAndRot(Transform t, Vector3 localAngles, Transform? parent)
    {
        SetParentAndTrans(t, parent);
        t.LocalAngles = localAngles;
    }

    /// <summary>
    /// Set last, so that the scale given is what stands in the end.
    /// </summary>
    public static void SetParentAndScale(Transform t, Vector3 localScale, Transform? parent)
    {
        SetParentAndTrans(t, parent);
        t.LocalScale = localScale;
    }

    /// <summary>Without a parent it moves to the top.</summary>
    public static void SetParentAndTrans(Transform t, Transform? parent, Vector3 localPosition, Vector3 localAngles, Vector3 localScale)
    {
        // Assigned even when null, unlike in the overload without placement, and before the local
        // values, which are relative to it.
        t.Parent = parent;
        (t.LocalPosition, t.LocalAngles, t.LocalScale) = (localPosition, localAngles, localScale);
    }

    public static void SetParentAndReset(Transform t, Transform? parent)
    {
        t.Parent = parent;
        InitTransformLocal(t);
    }

    // ---- the object ----

    public static void SetActive(Transform t, bool flag) => t.SceneObject.Active = flag;
    public static bool IsActive(Transform t) => t.SceneObject.Active;
    public static int GetGOInstanceID(Transform t) => t.SceneObject.Id;
    public static int GetLayer(Transform t) => t.SceneObject.Layer;

    public static void SetLayerRecursively(Transform t, int layer)
    {
        t.SceneObject.Layer = layer;
        foreach (Transform child in t.Children) SetLayerRecursively(child, layer);
    }

    public static void PlayAllParticle(Transform t) => Each<Particles>(t, static p => p.Play());
    /// <summary>
    /// False makes every body dynamic; what kind it was before isn't kept.
    /// </summary>
    public static void SetAllRigidbodyKinematic(Transform t, bool flag) =>
        Each<Body3D>(t, body => body.Kind = flag ? BodyKind.Kinematic : BodyKind.Dynamic);

    public static void ClearAllTrail(Transform t) => Each<TrailRenderer>(t, static trail => trail.Clear());

    static void Each<T>(Transform t, Action<T> act) where T : Component
    {
        // Borrowed from a pool and given back after the loop, so that a call needn't leave a new
        // list behind; the action sees only the items.
        List<T> list = ListPoolStatic<T>.Get();
        t.SceneObject.GetAllInChildren(list, includeInactive: true);
        foreach (T each in list) act(each);
        ListPoolStatic<T>.Recycle(list);
    }
}
