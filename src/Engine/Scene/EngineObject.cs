using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>
/// Base of all that lives and dies in the engine: scene objects, components, assets.
/// A destroyed object equals none; as a dictionary key it stays valid, and its name still reads.
/// </summary>
public abstract class EngineObject
{
    static int lastId;

    internal bool dead;
    internal EngineObject? copy; // the clone of this object, only while its tree is being copied

    protected EngineObject() => Id = Interlocked.Increment(ref lastId); // assets are also made while loading, on other threads

    public int Id { get; private set; }
    public virtual string Name { get; set; } = "";
    public bool Alive => !dead;

    /// <summary>Destroys an object, a component or an asset at the end of the frame; until then it lives on unchanged.</summary>
    public static void Destroy(EngineObject? target, float afterSeconds = 0)
    {
        if (target is not { dead: false }) return;
        if (target is Transform t) t.TearDown(); // says why not
        World.Current.Destructions.Add(target, afterSeconds);
    }

    /// <summary>Destroys at once: the teardown hooks of the whole subtree have run when this returns.</summary>
    public static void DestroyNow(EngineObject? target)
    {
        if (target is { dead: false }) target.TearDown();
    }

    /// <summary>
    /// Copies a template or a live object (for a component: the object it sits on) into the current scene. Of assets, data,
    /// pictures, sounds and texts can be copied.
    /// </summary>
    [return: NotNullIfNotNull(nameof(source))]
    public static T? Copy<T>(T? source, Transform? parent = null, bool keepWorldPlacement = false) where T : EngineObject =>
        source is null ? null : (T)Copier.Copy(source, parent, keepWorldPlacement, null, null);

    /// <summary>Copies to a world position and turn; the creation hooks see the copy there.</summary>
    public static T Copy<T>(T source, Vector3 position, Quaternion rotation, Transform? parent = null) where T : EngineObject =>
        (T)Copier.Copy(source, parent, false, position, rotation);

    /// <summary>
    /// Takes a destroyed object's place for somebody who can't let go of it: an equal one of the same type, name and id, dead as well, that
    /// keeps nothing else in memory.
    /// </summary>
    public EngineObject Remains()
    {
        EngineObject rest = (EngineObject)RuntimeHelpers.GetUninitializedObject(GetType());
        GC.SuppressFinalize(rest); // it has nothing to free
        (rest.dead, rest.Id) = (true, Id);
        LeaveName(rest);
        return rest;
    }

    private protected virtual void LeaveName(EngineObject rest) => rest.Name = Name;

    /// <summary>Of an asset that scripts may want for themselves; none of others.</summary>
    internal virtual EngineObject? CopyContent() => null;

    /// <summary>Ends this object: hooks, links, resources. Called once, with <see cref="Alive"/> still true.</summary>
    internal virtual void TearDown() => dead = true;

    public static bool operator ==(EngineObject? a, EngineObject? b) =>
        a is null ? b is null || b.dead : b is null ? a.dead : ReferenceEquals(a, b);

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);
    public static implicit operator bool([NotNullWhen(true)] EngineObject? o) => o is { dead: false };

    public sealed override bool Equals(object? other) =>
        ReferenceEquals(this, other) || dead && other is EngineObject { dead: true } o && o.Id == Id; // what remains of it
    public sealed override int GetHashCode() => Id;
    public override string ToString() => $"{Name} ({GetType().Name})";
}
