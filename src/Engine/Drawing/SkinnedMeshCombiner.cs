/*
 * Draws the listed meshes itself, passing itself as the place whose position and sorting they use.
 * Their Combined flag, set while this exists, keeps them from also drawing on their own.
 */
namespace Engine;

/// <summary>Shows several sprite meshes as one thing, at one place in the drawing order, one above the other as they are listed.</summary>
public sealed class SkinnedMeshCombiner : Renderer
{
    [Authored] SpriteMeshInstance?[] parts = [];

    public SpriteMeshInstance?[] Parts
    {
        get => parts;
        set
        {
            // The old parts are let go first, so those no longer listed show themselves again, and
            // those in both lists end up combined.
            Combine(false);
            parts = value;
            Combine(true);
        }
    }

    public override Bounds LocalBounds
    {
        get
        {
            Bounds all = default;
            bool any = false;
            foreach (SpriteMeshInstance? part in parts)
            {
                if (part is not { dead: false }) continue;
                // From the part's space to the world and then into this object's, so boxes of
                // differently placed parts can be united.
                Bounds own = part.LocalBounds.Transformed(part.Transform.ToWorld * Transform.ToLocal);
                if (any) all.Encapsulate(own);
                else (all, any) = (own, true);
            }
            return all;
        }
    }

    protected override void Draw(DrawList list)
    {
        foreach (SpriteMeshInstance? part in parts)
            if (part is { dead: false }) part.Draw(list, this);
    }

    protected internal override void OnCreated()
    {
        base.OnCreated();
        Combine(true);
    }

    protected internal override void OnDestroyed()
    {
        base.OnDestroyed();
        Combine(false);
    }

    void Combine(bool combined)
    {
        foreach (SpriteMeshInstance? part in parts)
            if (part is { dead: false }) part.Combined = combined;
    }
}
