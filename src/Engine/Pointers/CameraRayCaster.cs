namespace Engine;

/// <summary>On a camera's object: lets pointers find the colliders that it sees, so that these get all calls that graphics get.</summary>
public sealed class CameraRayCaster : RayCaster
{
    [Authored] public int LayerMask { get; set; } = -1;

    public override Camera? EventCamera => Get<Camera>();

    public override void Raycast(PointerEvent e, List<RayHit> hits)
    {
        if (EventCamera is not { Alive: true } camera) return;
        int first = hits.Count;
        ColliderPointer.Cast(camera, e.Position, LayerMask, hits);
        foreach (ref RayHit hit in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(hits)[first..]) hit.Caster = this;
    }
}
