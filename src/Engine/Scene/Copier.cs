/*
 * Copies a tree in passes over its source. Make builds the objects and components and notes each
 * counterpart in the source's copy field; Fill then copies the components' fields, where Cloner
 * reads these notes to redirect inner references; Forget clears them. Afterwards the new tree is
 * linked, placed and handed to Lifecycle. The notes sit on the sources themselves, so they have to
 * be gone before the same tree is copied again. Data assets take a shorter way without notes.
 */
namespace Engine;

/// <summary>
/// Copies trees of objects, templates and live ones alike. First every object and component is made, then fields are filled,
/// then the hooks run: a hook sees a whole tree whose references lead inside it.
/// </summary>
static class Copier
{
    const string CloneEnding = "(Clone)";

    internal static EngineObject Copy(EngineObject source, Transform? parent, bool keepWorldPlacement, Vector3? position,
        Quaternion? rotation)
    {
        if (source.dead) throw new InvalidOperationException($"'{source.Name}' is destroyed and can't be copied");
        if (source is DataAsset asset) return CopyAsset(asset);
        if (source.CopyContent() is { } content)
        {
            content.Name = source.Name + CloneEnding;
            return content;
        }
        SceneObject root = source switch
        {
            SceneObject o => o,
            Component c => c.SceneObject,
            _ => throw new InvalidOperationException($"{source} can't be copied: only objects, data, pictures, sounds and texts can"),
        };
        if (parent is { dead: true })
            throw new InvalidOperationException($"'{parent.Name}' is destroyed: no copy of '{root.Name}' can hang under it");

        parent?.CheckRoom(root.Transform);
        SceneObject clone;
        EngineObject result;
        // A failure midway still passes through Forget; notes left behind would lead references of
        // later copies into this abandoned tree.
        try
        {
            clone = Make(root, null, root.CopyName);
            Fill(root);
            // Read before Forget clears it. For a component as source this is the component's
            // counterpart, not the object's.
            result = source.copy!;
        }
        finally { Forget(root); }

        Transform t = clone.Transform;
        if (parent is null) World.Current.Scenes.Current.LinkRoot(clone);
        else parent.Link(t);
        // Placement comes before Refresh, so that creation hooks see it. A given rotation or
        // position replaces that part of the kept placement.
        if (keepWorldPlacement) t.PlaceInWorld(root.Transform.Position, root.Transform.Rotation, root.Transform.WorldScale);
        if (rotation is { } r) t.Rotation = r;
        if (position is { } p) t.Position = p;
        Lifecycle.Refresh(clone);
        return result;
    }

    /// <summary>Copies the roots of a scene under their own names; references may lead from each to the others.</summary>
    internal static void CopyScene(IReadOnlyList<SceneObject> roots, Scene scene)
    {
        SceneObject[] copies;
        try
        {
            // The spread runs Make for all roots before the first Fill; otherwise a field in the
            // first root that points into the second would keep pointing at the source.
            copies = [.. roots.Select(r => Make(r, null, r.Name))];
            foreach (SceneObject root in roots) Fill(root);
        }
        finally
        {
            foreach (SceneObject root in roots) Forget(root);
        }
        foreach (SceneObject copy in copies) scene.LinkRoot(copy);
        Lifecycle.Show(copies);
    }

    static SceneObject Make(SceneObject source, Transform? parent, string name)
    {
        SceneObject o = SceneObject.CreateForCopy(source, name);
        source.copy = o;
        source.Transform.copy = o.Transform;
        o.SetFromCopy(source);
        o.Transform.SetFromCopy(source.Transform);
        // Starts at 1 because slot 0 is the transform, which the new object already has and whose
        // note is set above.
        for (int i = 1; i < source.componentCount; i++)
        {
            Component from = source.components[i], c = from.model.CreateComponent();
            c.SetEnabledFromCopy(from.Enabled);
            from.copy = c;
            o.Attach(c);
        }
        parent?.Link(o.Transform);
        ReadOnlySpan<Transform> children = source.Transform.Children;
        if (children.Length > 0)
        {
            o.Transform.ReserveChildren(children.Length);
            foreach (Transform child in children) Make(child.SceneObject, o.Transform, child.SceneObject.Name);
        }
        return o;
    }

    static void Fill(SceneObject source)
    {
        for (int i = 1; i < source.componentCount; i++)
        {
            Component from = source.components[i];
            from.model.CopyFields(from, from.copy!);
        }
        foreach (Transform child in source.Transform.Children) Fill(child.SceneObject);
    }

    /// <summary>
    /// Starts at slot 0 to clear the transform's note too, and does no harm where Make never got.
    /// </summary>
    static void Forget(SceneObject source)
    {
        source.copy = null;
        for (int i = 0; i < source.componentCount; i++) source.components[i].copy = null;
        foreach (Transform child in source.Transform.Children) Forget(child.SceneObject);
    }

    static DataAsset CopyAsset(DataAsset source)
    {
        TypeModel model = TypeModel.Of(source.GetType());
        DataAsset copy = (DataAsset)model.Create();
        copy.Name = source.Name + CloneEnding;
        model.CopyFields(source, copy);
        // The hook runs once the fields are filled. The source bears no note, so a reference to
        // itself among its fields still leads to the source.
        Nesting.Guard(copy, copy, static a => a.OnEnabled());
        return copy;
    }
}
