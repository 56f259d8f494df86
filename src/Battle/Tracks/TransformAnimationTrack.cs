#if !GAME_TRACKS
namespace Ostra.Hotfix;
#endif

/// <summary>Moves a hero's node as an animation clip says, from where it stands; his cell and his bars go with it.</summary>
public class TransformAnimationTrack : NodeTrack;

public class TransformAnimationClip : NodeClip<TransformAnimationBehaviour>;

[Authored]
public class TransformAnimationBehaviour : NodeBehaviour
{
    public struct TransformSnapshot
    {
        public Vector3 pos;
        public Quaternion rotate;
        public Vector3 scale;
    }

    public AnimationClip? clip;
#if GAME_TRACKS
    /// <summary>Mirrors the way on the axes on which the node looks backwards.</summary>
    public bool shouldDistinguishNodeFoward; // saved skills spell it so
    /// <summary>Up and down the other way round.</summary>
    public bool shouldInvertYAxis;
#endif
    [Runtime] public SceneObject? dummy; // the clip moves it, and the node follows
    [Runtime] public TransformSnapshot node_shot, mask_shot, hud_shot;

    public override void OnGraphStart(TimelineNode clip)
    {
        if (node == null) return;
        node_shot = TakeSnapshot(node.Transform);
        if (node.Mask != null) mask_shot = TakeSnapshot(node.Mask.Transform);
        if (node.Hud != null) hud_shot = TakeSnapshot(node.Hud.Transform);
        if (dummy == null) dummy = new("TransformAnimationDummy");
    }

    public override void OnFrame(TimelineNode playing, TimelineFrame frame, EngineObject? bound)
    {
        if (clip == null || dummy == null || node == null || node.card == null) return;
        clip.Sample(dummy, (float)playing.Time);
        ApplyAnimation(node.Transform, node_shot, dummy.Transform);
        if (node.Mask != null) ApplyAnimationRevert(node.Mask.Transform, mask_shot, dummy.Transform);
        if (node.Hud == null) return;
        Transform bars = node.Hud.Transform;
        Apply(bars, hud_shot, dummy.Transform, Offset(dummy.Transform) * (UnitAround(node.Transform) / UnitAround(bars)));
    }

    /// <summary>How long in the world a unit of the space is in which something stands: bars lie on a canvas, heroes don't.</summary>
    static float UnitAround(Transform place) =>
        place.Parent is { Alive: true } around && around.WorldScale.Y != 0 ? around.WorldScale.Y : 1;

    public override void OnLeave(TimelineNode clip, TimelineFrame frame)
    {
        if (frame.Running) CleanUp();
    }

    public override void OnGraphStop(TimelineNode clip) => CleanUp();

    public void CleanUp()
    {
        if (node != null)
        {
            Restore(node.Transform, node_shot);
            if (node.Mask != null) Restore(node.Mask.Transform, mask_shot);
            if (node.Hud != null) Restore(node.Hud.Transform, hud_shot);
        }
        EngineObject.Destroy(dummy);
        dummy = null;
    }

    public TransformSnapshot TakeSnapshot(Transform t) => new() { pos = t.LocalPosition, rotate = t.LocalRotation, scale = t.LocalScale };

    public void Restore(Transform t, TransformSnapshot shot) =>
        (t.LocalPosition, t.LocalRotation, t.LocalScale) = (shot.pos, shot.rotate, shot.scale);

    public void ApplyAnimation(Transform target, TransformSnapshot shot, Transform dummy) => Apply(target, shot, dummy, Offset(dummy));

    /// <summary>For what lies in a space that is mirrored to the node's.</summary>
    public void ApplyAnimationRevert(Transform target, TransformSnapshot shot, Transform dummy) =>
        Apply(target, shot, dummy, Offset(dummy) * new Vector3(-1, 1, 1));

    static void Apply(Transform target, TransformSnapshot shot, Transform dummy, Vector3 offset)
    {
        target.LocalPosition = shot.pos + offset;
        target.LocalRotation = shot.rotate * dummy.LocalRotation;
        target.LocalScale = shot.scale * dummy.LocalScale;
    }

#if GAME_TRACKS
    Vector3 Offset(Transform dummy)
    {
        Vector3 offset = dummy.LocalPosition;
        if (shouldDistinguishNodeFoward) ApplySign(node!.torward, ref offset);
        return offset;
    }

    public void ApplySign(Vector3 direction, ref Vector3 offset)
    {
        ApplySign(Math.Sign(direction.X), ref offset.X);
        ApplySign(Math.Sign(direction.Y) * (shouldInvertYAxis ? -1 : 1), ref offset.Y);
        ApplySign(Math.Sign(direction.Z), ref offset.Z);
    }

    public void ApplySign(int direction, ref float value)
    {
        if (direction == -1) value = -value;
    }
#else
    static Vector3 Offset(Transform dummy) => dummy.LocalPosition;
#endif
}
