/*
 * Moves up to nine optional parts of an effect to places taken from a source and a destination
 * node, and turns and stretches the flying part between them. OnCreated notes which parts are
 * active and how the flying and the flipped center part lie, so it has to run before anything is
 * moved. Initialize then hides parts on copies, and Tweak places whatever is still active. Reset
 * uses the notes to make the effect ready for another use. Inactive parts are skipped when
 * placing, so visibility has to be settled first.
 */
namespace Ostra.Battle;

/// <summary>
/// Places the parts of an effect that runs from one hero to another: at the point where he casts, at the one where it hits, at the rows and
/// sides of both, and what flies between them. Sits on the root of the effect.
/// </summary>
public class ParticleConfig : Component
{
    /// <summary>
    /// One bit for each part, so that a set fits into an int: the default cloneFlag is 8 + 16 = 24.
    /// </summary>
    [Flags]
    public enum EffectTypeFlag
    {
        Source = 1, SourceRow = 2, SourceArea = 4, Flying = 8, Dest = 16, DestRow = 32, DestArea = 64, Center = 128, CenterFliped = 256,
    }

    /// <summary>Axes of what flies that grow with the way.</summary>
    public enum StretchMode { Stretch_Default, Stretch_XYZ, Stretch_X, Stretch_Y, Stretch_Z }

    /// <summary>
    /// Holds values instead of the Transform, which changes as soon as the effect is placed.
    /// </summary>
    public struct TransformInfo
    {
        public Vector3 localPosition;
        public Quaternion localRotation;
        public Vector3 localScale;

        public TransformInfo(Transform t) => (localPosition, localRotation, localScale) = (t.LocalPosition, t.LocalRotation, t.LocalScale);
        public readonly void ApplyTo(Transform t) =>
            (t.LocalPosition, t.LocalRotation, t.LocalScale) = (localPosition, localRotation, localScale);
    }

    public SceneObject? sourceEffect, sourceRowEffect, sourceAreaEffect, flyingEffect;
    /// <summary>It flies backwards.</summary>
    public bool flipFlying;
    public SceneObject? destEffect, destRowEffect, destAreaEffect, centerEffect, centerFlipedEffect; // saved effects spell it so
    /// <summary>
    /// Keyed by field name. OnCreated stores only the flipped center part, whose rotation changes
    /// along with its position.
    /// </summary>
    [Runtime] public Dictionary<string, TransformInfo> effectTransformSet = [];
    /// <summary>What copies beside the first show.</summary>
    public int cloneFlag = (int)(EffectTypeFlag.Flying | EffectTypeFlag.Dest);
    /// <summary>
    /// Bits of the parts that were active at creation; ResetVisible switches on just these.
    /// </summary>
    public int visibleFlag;
    /// <summary>From where to where the effect was drawn to fly, in the world.</summary>
    public Vector3 sourcePoint, destPoint;
    public StretchMode stretch;
    /// <summary>The nodes' own places count, not the points of the heroes.</summary>
    public bool overrideSourcePoint, overrideDestPoint;
    /// <summary>
    /// The flying part as it lay at creation. Each stretch starts from these values and not from
    /// the current ones, so repeated calls don't add up.
    /// </summary>
    [Runtime] public Vector3 oriPos, oriScale;
    [Runtime] public Quaternion oriQuat;
    [Runtime] public Matrix4x4 oriWorld2LocalMat;

    (SceneObject? Effect, EffectTypeFlag Flag)[] Effects =>
    [
        (sourceEffect, EffectTypeFlag.Source), (sourceRowEffect, EffectTypeFlag.SourceRow), (sourceAreaEffect, EffectTypeFlag.SourceArea),
        (flyingEffect, EffectTypeFlag.Flying), (destEffect, EffectTypeFlag.Dest), (destRowEffect, EffectTypeFlag.DestRow),
        (destAreaEffect, EffectTypeFlag.DestArea), (centerEffect, EffectTypeFlag.Center), (centerFlipedEffect, EffectTypeFlag.CenterFliped),
    ];

    protected override void OnCreated()
    {
        if (flyingEffect != null)
        {
            Transform t = flyingEffect.Transform;
            (oriPos, oriQuat, oriScale, oriWorld2LocalMat) = (t.LocalPosition, t.LocalRotation, t.LocalScale, t.ToLocal);
        }
        // Empty slots are in the list too; IsShown drops them here, as the null checks do in the
        // other loops.
        foreach ((SceneObject? effect, EffectTypeFlag flag) in Effects) CombineVisibleFlag(effect, flag);
        if (centerFlipedEffect != null) effectTransformSet[nameof(centerFlipedEffect)] = new(centerFlipedEffect.Transform);
    }

    public void CombineVisibleFlag(SceneObject? effect, EffectTypeFlag flag)
    {
        if (IsShown(effect)) visibleFlag |= (int)flag;
    }

    /// <summary>After another use, all is as it was drawn.</summary>
    public void Reset()
    {
        // Visibility comes first, because the position resets below skip inactive parts. It also
        // shows again what Initialize hid, so a copy needs Initialize once more after this.
        foreach ((SceneObject? effect, EffectTypeFlag flag) in Effects) ResetVisible(effect, flag);
        foreach ((SceneObject? effect, EffectTypeFlag flag) in Effects)
            if (flag != EffectTypeFlag.Flying) ResetEffect(effect);
        // Has to follow the loop above, which has just set this part's local position to zero; the
        // saved one replaces it.
        ResetTransform(nameof(centerFlipedEffect), centerFlipedEffect);
        ResetFlyingEffect(flyingEffect);
    }

    public void ResetVisible(SceneObject? effect, EffectTypeFlag flag)
    {
        if (effect != null) effect.Active = (visibleFlag & (int)flag) != 0;
    }

    public void ResetEffect(SceneObject? effect)
    {
        if (IsShown(effect)) effect!.Transform.LocalPosition = Vector3.Zero;
    }

    public void ResetTransform(string name, SceneObject? effect)
    {
        if (effect != null && effectTransformSet.TryGetValue(name, out TransformInfo saved)) saved.ApplyTo(effect.Transform);
    }

    public void ResetFlyingEffect(SceneObject? effect)
    {
        if (!IsShown(effect)) return;
        Transform t = effect!.Transform;
        (t.LocalPosition, t.LocalRotation, t.LocalScale) = (oriPos, oriQuat, oriScale);
    }

    public void Initialize(bool isMain)
    {
        // The main effect keeps all its parts. A copy only loses some: nothing is switched on
        // here, even if its bit is in cloneFlag.
        if (isMain) return;
        foreach ((SceneObject? effect, EffectTypeFlag flag) in Effects) ActiveEffect(effect, flag);
    }

    public void ActiveEffect(SceneObject? effect, EffectTypeFlag flag)
    {
        if (effect != null && (cloneFlag & (int)flag) == 0) effect.Active = false;
    }

    // ---- where things are ----

    /// <summary>Where a hero casts, if that lies in his cell.</summary>
    public Vector3 GetShifaPosClamped(BattleActorNode node) => node.card == null ? node.Transform.Position
        : Clamped(node, node.card.GetAvatarCard().GetShifaPoint(null), overrideSourcePoint);

    /// <summary>Where a hero is hit.</summary>
    public Vector3 GetShoujiPosClamped(BattleActorNode node) => node == null ? Vector3.Zero : node.card == null ? node.Transform.Position
        : Clamped(node, node.card.GetAvatarCard().GetShoujiPoint(null), overrideDestPoint);

    /// <summary>In the cell as one sees it: how near the viewer both lie doesn't matter.</summary>
    static Vector3 Clamped(BattleActorNode node, Vector3 point, bool useNode)
    {
        // Depth is evened out for the test only. With a cell centered at Z 0, the point (1, 2, 9)
        // is tested as (1, 2, 0) but returned with its Z of 9. A point outside the cell gives way
        // to the node's position.
        Bounds cell = node.gridBounds;
        return !useNode && cell.Contains(point with { Z = cell.Center.Z }) ? point : node.Transform.Position;
    }

    /// <summary>
    /// Without an anchor the node's own position serves; no cell is tested here.
    /// </summary>
    public Vector3 GetRowPosClamped(BattleActorNode node) => (node.row != null ? node.row : node.Transform).Position;
    public Vector3 GetAreaPosClamped(BattleActorNode node) => (node.area != null ? node.area : node.Transform).Position;

    /// <summary>
    /// The center belongs to the node's manager; a node without one stands in with its own
    /// position.
    /// </summary>
    public Vector3 GetCenterPosClamped(BattleActorNode node) =>
        (node.manager != null && node.manager.center != null ? node.manager.center : node.Transform).Position;

    // ---- placing ----

    public void Tweak(BattleActorNode source, BattleActorNode dest)
    {
        // Both nodes must exist, since their row and area are read without a null check. The hero
        // points are worked out once, so the flying part starts and ends exactly where the source
        // and destination parts are put.
        Vector3 shifa = GetShifaPosClamped(source), shouji = GetShoujiPosClamped(dest), center = GetCenterPosClamped(source);
        UpdateEffect(sourceEffect, shifa);
        UpdateEffect(sourceRowEffect, GetRowPosClamped(source));
        UpdateEffect(sourceAreaEffect, GetAreaPosClamped(source));
        UpdateEffect(destEffect, shouji);
        UpdateEffect(destRowEffect, GetRowPosClamped(dest));
        UpdateEffect(destAreaEffect, GetAreaPosClamped(dest));
        UpdateEffect(centerEffect, center);
        FlipCenterEffect(source, dest, center);
        StretchFlyingEffect(shifa, shouji);
    }

    public void UpdateEffect(SceneObject? effect, Vector3 position)
    {
        if (IsShown(effect)) effect!.Transform.Position = position;
    }

    public void FlipCenterEffect(BattleActorNode source, BattleActorNode dest, Vector3 center)
    {
        if (!IsShown(centerFlipedEffect)) return;
        Transform t = centerFlipedEffect!.Transform;
        t.Position = center;
        // Turns half round when the source stands higher than the destination; at equal height it
        // stays at 0.
        t.LocalAngles = new(0, 0, source.Transform.Position.Y > dest.Transform.Position.Y ? 180 : 0);
    }

    public void StretchFlyingEffect(BattleActorNode source, BattleActorNode dest) =>
        StretchFlyingEffect(GetShifaPosClamped(source), GetShoujiPosClamped(dest));

    /// <summary>Turns and stretches what flies, so that the way it was drawn for becomes this one.</summary>
    public void StretchFlyingEffect(Vector3 shifaPos, Vector3 shoujiPos)
    {
        if (!IsShown(flyingEffect)) return;
        // With drawn = (0, 4, 0) and way = (0, 6, 0) the ratio is 1.5, and Stretch_Y multiplies
        // the original scale by (1, 1.5, 1). Stretch_Default falls to the same case.
        Vector3 way = shoujiPos - shifaPos, drawn = destPoint - sourcePoint;
        float ratio = 1;
        // Equal drawn points would mean dividing by zero, so the ratio stays 1 and the effect is
        // still placed, only unstretched and unturned.
        if (drawn.Length() > 0) ratio = way.Length() / drawn.Length();
        else Log.Error($"StretchFlyingEffect:{Name},请检查 sourcePoint, destPoint. 未正确初始化");
        Vector3 scale = oriScale * (stretch switch
        {
            StretchMode.Stretch_XYZ => new Vector3(ratio),
            StretchMode.Stretch_X => new(ratio, 1, 1),
            StretchMode.Stretch_Z => new(1, 1, ratio),
            _ => new(1, ratio, 1),
        });
        // A zero vector has no direction to turn from or to.
        Quaternion turn = drawn == Vector3.Zero || way == Vector3.Zero ? Quaternion.Identity : Angles.Between(drawn, way);
        // The half turn stands on the right of the product, so it acts before the turn towards the
        // target; oriQuat acts before both.
        if (flipFlying) turn *= Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI);
        Quaternion rotation = turn * oriQuat;
        // The end that has to lie on the caster, in the flying part's own space: the drawn start,
        // or the drawn end when it flies backwards.
        Vector3 anchor = Vector3.Transform(flipFlying ? destPoint : sourcePoint, oriWorld2LocalMat);
        Transform t = flyingEffect!.Transform;
        // Scaling and turning happen around the part's origin, so the origin is set back by the
        // scaled and turned anchor. In the example above, an unturned part of scale 1 with its
        // anchor at (0, -2, 0) gets (0, -3, 0) and stands 3 above the caster, with its start
        // exactly on him.
        t.Position = shifaPos - Vector3.Transform(anchor * scale, rotation);
        t.Rotation = rotation;
        t.LocalScale = scale;
    }

    /// <summary>
    /// Asks for the part's own switch, and covers null, so callers may use the effect after a true
    /// result.
    /// </summary>
    static bool IsShown(SceneObject? effect) => effect != null && effect.Active;
}
