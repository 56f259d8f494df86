namespace Engine;

/// <summary>
/// Placement of a scene object and its place in the tree. World values are computed when asked and kept until an ancestor moves.
/// Invariant: below a node whose world matrix is stale every node's is stale, so marking stops at the first stale one.
/// </summary>
public class Transform : Component
{
    internal Transform? parent;
    Transform[] children = [];
    int firstChild, childCount; // in the array: those that left at either end keep their places until the frame is over
    bool holdsLeavers;
    int place; // in the parent's array, or in the scene's list

    private protected Vector3 localPosition;
    Quaternion localRotation = Quaternion.Identity;
    Vector3 localScale = Vector3.One;
    Matrix4x4 toWorld = Matrix4x4.Identity;
    bool stale = true;
    int height; // levels of objects that hang below, or did once
    internal bool watched; // the worlds of physics are told when this object moves
    internal bool told; // since they last looked
    internal StepMotion? motion; // while fixed steps move it

    internal Transform() => model = TypeModel.Bare;

    /// <summary>Differs from an earlier value when the world placement changed since it was last read.</summary>
    public int Version { get; private set; }

    // ---- the tree ----

    public Transform? Parent { get => parent; set => SetParent(value); }
    public ReadOnlySpan<Transform> Children => children.AsSpan(firstChild, childCount);
    public int ChildCount => childCount;
    public Transform Child(int index) => (uint)index < childCount ? Children[index] : throw new ArgumentOutOfRangeException(nameof(index),
        $"{SceneObject.Path} has {childCount} children, not child {index}");

    public Transform Root => parent is null ? this : parent.Root;

    /// <summary>The place among the siblings; in the user interface also the drawing order.</summary>
    public int SiblingIndex
    {
        get => parent is not null ? place - parent.firstChild : SceneObject.scene?.IndexOf(place) ?? 0;
        set
        {
            if (dead) return;
            if (parent is null) SceneObject.scene?.MoveRoot(SceneObject, value);
            else
            {
                Transform[] all = parent.children;
                int to = parent.firstChild + Math.Clamp(value, 0, parent.childCount - 1), from = place;
                if (from < to) Array.Copy(all, from + 1, all, from, to - from);
                else Array.Copy(all, to, all, to + 1, from - to);
                all[to] = this;
                for (int i = Math.Min(from, to); i <= Math.Max(from, to); i++) all[i].place = i;
                parent.ChildrenChanged();
            }
        }
    }

    internal void SetRootPlace(int number) => place = number;
    public void MoveToFront() => SiblingIndex = 0;
    public void MoveToEnd() => SiblingIndex = int.MaxValue;

    public bool IsChildOf(Transform other)
    {
        for (Transform? t = this; t is not null; t = t.parent)
            if (ReferenceEquals(t, other)) return true;
        return false;
    }

    /// <summary>Hangs the object elsewhere: it stays where it is in the world, or keeps its local values.</summary>
    public void SetParent(Transform? newParent, bool keepWorldPlacement = true)
    {
        if (newParent is { dead: true }) newParent = null;
        if (ReferenceEquals(newParent, parent) || !dead && !Lifecycle.CanMove(this)) return;
        if (dead || newParent is not null && newParent.IsChildOf(this))
        {
            Log.Error($"{SceneObject.Path} can't hang under {newParent?.SceneObject.Path ?? "the scene"}: it is "
                + (dead ? "destroyed" : "its ancestor"));
            return;
        }
        newParent?.CheckRoom(this);
        Vector3 position = default, scale = default;
        Quaternion rotation = default;
        if (keepWorldPlacement) (position, rotation, scale) = (Position, Rotation, WorldScale);

        Scene? scene = SceneObject.Scene;
        Unlink();
        if (newParent is null) (scene ?? World.Current.Scenes.Current).LinkRoot(SceneObject);
        else newParent.Link(this);
        if (motion is not null || StepMotions.Watching) World.Current.Motions.Appear(this);
        ParentMoved();

        if (keepWorldPlacement) PlaceInWorld(position, rotation, scale);
        Lifecycle.Refresh(SceneObject);
    }

    internal void PlaceInWorld(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        Vector3 above = parent?.WorldScale ?? Vector3.One;
        Rotation = rotation;
        LocalScale = new(Ratio(scale.X, above.X), Ratio(scale.Y, above.Y), Ratio(scale.Z, above.Z));
        Position = position;

        static float Ratio(float a, float b) => b == 0 ? a : a / b;
    }

    /// <summary>Work on a whole tree goes down level by level, as far as there is stack.</summary>
    internal void CheckRoom(Transform child)
    {
        const int most = 1000;
        int levels = child.height + 1;
        for (Transform? t = this; t is not null; t = t.parent) levels++;
        if (levels > most) throw new InvalidOperationException($"{child.Name} can't hang there: {most} objects in one another are the most");
    }

    internal void Link(Transform child)
    {
        int below = child.height + 1;
        for (Transform? t = this; t is not null && t.height < below; t = t.parent) t.height = below++;
        if (firstChild + childCount == children.Length)
        {
            Transform[] larger = new Transform[Math.Max(childCount * 2, 2)];
            Children.CopyTo(larger);
            MoveChildren(larger, childCount, childCount);
        }
        child.parent = this;
        child.place = firstChild + childCount++;
        children[child.place] = child;
        ChildrenChanged();
    }

    internal void ReserveChildren(int count)
    {
        if (count > children.Length) Array.Resize(ref children, count);
    }

    /// <summary>Its tree is destroyed: whoever still holds one object of it doesn't hold all others.</summary>
    internal void LetGo() => (parent, children, firstChild, childCount) = (null, [], 0, 0);

    internal void Unlink()
    {
        if (parent is null)
        {
            SceneObject.scene?.UnlinkRoot(SceneObject);
            return;
        }
        Transform p = parent;
        parent = null;
        int index = place - p.firstChild, left = p.childCount - 1;
        if ((index == 0 || index == left) && p.childCount * 4 > p.children.Length)
        {
            if (index == 0) p.firstChild++; // whoever walks the children at this moment still finds it in its place
            p.childCount = left;
            p.HoldLeavers();
        }
        else
        {
            Transform[] rest = new Transform[left]; // whoever walks the children at this moment keeps the old one
            p.Children[..index].CopyTo(rest);
            p.Children[(index + 1)..].CopyTo(rest.AsSpan(index));
            p.MoveChildren(rest, left, index);
        }
        p.ChildrenChanged();
    }

    void HoldLeavers()
    {
        if (!holdsLeavers) World.Current.HoldingLeavers.Add(this);
        holdsLeavers = true;
    }

    /// <summary>Nobody walks the children any more who was at it when some of them left.</summary>
    internal void ForgetLeavers()
    {
        holdsLeavers = false;
        if (dead) return; // another transform may have the array by now
        Array.Clear(children, 0, firstChild);
        Array.Clear(children, firstChild + childCount, children.Length - firstChild - childCount);
    }

    /// <param name="same">So many have the place that they had, unless some left before them.</param>
    void MoveChildren(Transform[] to, int count, int same)
    {
        if (firstChild > 0) same = 0;
        (children, firstChild, childCount) = (to, 0, count);
        for (int i = same; i < count; i++) to[i].place = i;
    }

    /// <summary>
    /// A descendant by slash path ("a/b"), inactive ones included; a trailing slash is tolerated.
    /// Names may contain slashes themselves, so each child's whole name is tried against the start of the path.
    /// </summary>
    public Transform? Find(string path)
    {
        if (path.EndsWith('/')) path = path[..^1];
        return path.Length == 0 ? this : Find(path.AsSpan());
    }

    Transform? Find(ReadOnlySpan<char> path)
    {
        foreach (Transform child in Children)
        {
            string name = child.SceneObject.Name;
            if (!path.StartsWith(name, StringComparison.Ordinal)) continue;
            if (path.Length == name.Length) return child;
            if (path[name.Length] == '/' && child.Find(path[(name.Length + 1)..]) is { } found) return found;
        }
        return null;
    }

    /// <summary>Differs from an earlier value when any object got another parent or place among its siblings.</summary>
    internal static int TreeVersion { get; private set; }

    /// <summary>Called when children came, went or changed places.</summary>
    private protected virtual void ChildrenChanged() => TreeVersion++;

    // ---- placement ----

    /// <summary>Brings <see cref="localPosition"/> up to date where it follows from something else.</summary>
    private protected virtual void ResolveLocal() { }

    public Vector3 LocalPosition
    {
        get { ResolveLocal(); return localPosition; }
        set
        {
            if (MovesBetweenSteps()) motion!.Follow(Placement with { Position = value });
            SetLocalPosition(value);
            MarkStale();
        }
    }

    private protected virtual void SetLocalPosition(Vector3 value) => localPosition = value;

    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            if (MovesBetweenSteps()) motion!.Follow(Placement with { Rotation = value });
            localRotation = value;
            MarkStale();
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (MovesBetweenSteps()) motion!.Follow(Placement with { Scale = value });
            localScale = value;
            MarkStale();
        }
    }

    internal Placement Placement => new(LocalPosition, localRotation, localScale);

    /// <summary>
    /// Asked before each move. In a step the move is noted. Between two steps, what is on its way has to know of it: it is there at once.
    /// </summary>
    private protected bool MovesBetweenSteps()
    {
        if (!StepMotions.Watching) return motion is not null;
        World.Current.Motions.Note(this);
        return false;
    }

    /// <summary>Degrees about z, then x, then y; read back in 0 to 360.</summary>
    public Vector3 LocalAngles { get => Angles.Of(localRotation); set => LocalRotation = Angles.ToRotation(value); }
    public Vector3 WorldAngles { get => Angles.Of(Rotation); set => Rotation = Angles.ToRotation(value); }

    public Vector3 Position
    {
        get => ToWorld.Translation;
        set => LocalPosition = parent is null ? value : parent.InverseTransformPoint(value);
    }

    /// <summary>
    /// Where the object is seen in this frame: what fixed steps move is on its way between its last two places. For what follows it by
    /// the eye, like a bar above a head.
    /// </summary>
    public Vector3 SeenPosition => InMotion ? SeenToWorld.Translation : Position;

    /// <summary>How it is turned there.</summary>
    public Quaternion SeenRotation
    {
        get
        {
            if (!InMotion) return Rotation;
            Quaternion own = World.Current.Motions.Seen(this).Rotation;
            return parent is null ? own : parent.SeenRotation * own;
        }
    }

    Matrix4x4 SeenToWorld
    {
        get
        {
            if (!InMotion) return ToWorld;
            Matrix4x4 own = World.Current.Motions.Seen(this).ToMatrix();
            return parent is null ? own : own * parent.SeenToWorld;
        }
    }

    /// <summary>Whether fixed steps move it, or something above it.</summary>
    internal bool InMotion
    {
        get
        {
            for (Transform? t = this; t is not null; t = t.parent)
                if (t.motion is not null) return true;
            return false;
        }
    }

    public Quaternion Rotation
    {
        get => parent is null ? localRotation : parent.Rotation * localRotation;
        set => LocalRotation = Quaternion.Normalize(parent is null ? value : Quaternion.Inverse(parent.Rotation) * value);
    }

    /// <summary>The scale that results from all ancestors; exact while none of them is turned and scaled unevenly.</summary>
    public Vector3 WorldScale
    {
        get
        {
            if (parent is null) return localScale;
            Matrix4x4 m = ToWorld * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(Rotation));
            return new(m.M11, m.M22, m.M33);
        }
    }

    public Vector3 Right { get => Vector3.Transform(Vector3.UnitX, Rotation); set => Rotation = Angles.Between(Vector3.UnitX, value); }
    public Vector3 Up { get => Vector3.Transform(Vector3.UnitY, Rotation); set => Rotation = Angles.Between(Vector3.UnitY, value); }
    public Vector3 Forward { get => Vector3.Transform(Vector3.UnitZ, Rotation); set => Rotation = Angles.Looking(value, Vector3.UnitY); }

    public ref readonly Matrix4x4 ToWorld
    {
        get
        {
            if (stale) Compute();
            return ref toWorld;
        }
    }

    public Matrix4x4 ToLocal => Matrix4x4.Invert(ToWorld, out Matrix4x4 inverse) ? inverse : default;

    void Compute()
    {
        toWorld = Placement.ToMatrix();
        if (parent is not null) toWorld *= parent.ToWorld;
        stale = false;
    }

    /// <summary>The world placement of this object and all below it has to be computed anew.</summary>
    internal void MarkStale()
    {
        if (stale) return;
        stale = true;
        Version++;
        if (watched) TellPhysics();
        foreach (Transform child in Children) child.MarkStale();
    }

    internal void TellPhysics()
    {
        if (told) return;
        told = true;
        World.Current.Moved.Add(this);
    }

    // ---- seen elsewhere; see StepMotions ----

    internal void Place(in Placement p) => (localPosition, localRotation, localScale) = (p.Position, p.Rotation, p.Scale);

    /// <summary>Makes it compute its place in the world anew, without telling anybody.</summary>
    internal Matrix4x4 Replace(int newVersion, out int version, out bool wasStale)
    {
        (version, wasStale) = (Version, stale);
        (Version, stale) = (newVersion, true);
        return toWorld;
    }

    internal void Restore(in Matrix4x4 place, int version, bool wasStale) => (toWorld, Version, stale) = (place, version, wasStale);

    public Vector3 TransformPoint(Vector3 local) => Vector3.Transform(local, ToWorld);
    public Vector3 TransformVector(Vector3 local) => Vector3.TransformNormal(local, ToWorld);
    public Vector3 TransformDirection(Vector3 local) => Vector3.Transform(local, Rotation);
    public Vector3 InverseTransformPoint(Vector3 world) => Vector3.Transform(world, ToLocal);
    public Vector3 InverseTransformVector(Vector3 world) => Vector3.TransformNormal(world, ToLocal);
    public Vector3 InverseTransformDirection(Vector3 world) => Vector3.Transform(world, Quaternion.Inverse(Rotation));

    /// <summary>Moves by a way given in the object's own directions, or in the world's.</summary>
    public void Translate(Vector3 way, bool inWorld = false) => Position += inWorld ? way : TransformDirection(way);

    /// <summary>Turns by angles in degrees about the object's own axes, or the world's.</summary>
    public void Rotate(Vector3 angles, bool inWorld = false)
    {
        Quaternion turn = Angles.ToRotation(angles);
        if (inWorld) Rotation = turn * Rotation;
        else LocalRotation *= turn;
    }

    public void RotateAround(Vector3 point, Vector3 axis, float degrees)
    {
        Quaternion turn = Angles.About(axis, degrees);
        Position = point + Vector3.Transform(Position - point, turn);
        Rotation = turn * Rotation;
    }

    public void LookAt(Vector3 point, Vector3? up = null) => Rotation = Angles.Looking(point - Position, up ?? Vector3.UnitY);

    // ---- copies and conversion ----

    internal virtual void SetFromCopy(Transform source)
    {
        localPosition = source.LocalPosition;
        localRotation = source.localRotation;
        localScale = source.localScale;
    }

    /// <summary>Another transform takes this one's place in the tree.</summary>
    internal void HandOverTo(Transform successor)
    {
        successor.SetFromCopy(this);
        (successor.children, successor.firstChild, successor.childCount) = (children, firstChild, childCount);
        if (holdsLeavers) successor.HoldLeavers();
        successor.height = height;
        foreach (Transform child in successor.Children) child.parent = successor;
        successor.parent = parent;
        successor.place = place;
        if (parent is not null) parent.children[place] = successor;
        successor.state = state;
        successor.watched = watched;
        successor.LocalPosition = localPosition; // relative to other things from now on
        foreach (Transform child in successor.Children) child.ParentMoved();
        dead = true;
    }

    /// <summary>Everything that was found out by way of the parent has to be asked anew.</summary>
    private protected virtual void ParentMoved() => MarkStale();

    internal override void TearDown() =>
        throw new InvalidOperationException($"the transform of {SceneObject.Path} can't be destroyed: destroy the object");
}
