/*
 * Gives a hero's node the look of a buff while it lasts. Apply either sets the stencil test of the
 * particle materials from the node's cell or hands the cell's meshes to tagged emitters, then
 * stops the hero's animator if Frozen is set. Revert takes back only that standstill. The
 * materials are gathered on first need into one list, which Clear and the component's end destroy.
 */
namespace Ostra.Battle;

/// <summary>On the root of an effect that lasts as long as a buff.</summary>
public class ParticleBuff : Component
{
    public enum Style
    {
        /// <summary>It is seen in the hero's cell only.</summary>
        Stencil,
        /// <summary>It takes the shape of the cell.</summary>
        ReplaceMesh,
        StencilAlways,
    }

    [Flags]
    public enum Effect
    {
        /// <summary>The hero stands still.</summary>
        Frozen = 1,
    }

    public Effect effects;
    public Style style;
    /// <summary>Of all buffs of a hero the highest is seen.</summary>
    public int priority;
    [Runtime] public List<Material>? materials;

    public void Apply(BattleActorNode node)
    {
        if (!Enabled) return;
        switch (style)
        {
            case Style.ReplaceMesh: ParticleUtility.ReplaceMeshForNode(SceneObject, node); break;
            case Style.StencilAlways: CardUtility.SetupStencil(OwnMaterials(), 255, (int)CompareFunction.Always); break;
            // MaskID 3 gives 1 << 3 = 8, the value the node also passes for its hero's stencil, so
            // hero and particles are cut by the same cell.
            default: CardUtility.SetupStencil(OwnMaterials(), 1 << node.MaskID, (int)CompareFunction.Equal); break;
        }
        if ((effects & Effect.Frozen) != 0) SetSpeed(node, 0);
    }

    public void Revert(BattleActorNode node)
    {
        // Enabled isn't asked here, so a hero frozen earlier moves again even if this component
        // was disabled since.
        if ((effects & Effect.Frozen) != 0) SetSpeed(node, 1);
    }

    static void SetSpeed(BattleActorNode node, float speed)
    {
        if (node == null || node.card == null || node.card.animator == null) return;
        node.card.animator.Speed = speed;
        // The mark lets the card's own reset restore the speed if Revert doesn't come first.
        if (speed == 0) node.card.MarkResetting(CardResetting.AnimationSpeed);
    }

    List<Material> OwnMaterials()
    {
        if (materials is null) InstantiateMaterial(SceneObject, materials = []);
        return materials;
    }

    public static void InstantiateMaterial(SceneObject obj, List<Material> materials)
    {
        foreach (Particles particles in obj.GetAllInChildren<Particles>())
            if (particles.Material is { Alive: true } own) materials.Add(own);
    }

    /// <summary>
    /// A null list is allowed. Emptying it afterwards keeps a second call, such as OnDestroyed
    /// after Clear, from destroying the same materials again.
    /// </summary>
    public static void ClearMaterial(List<Material>? materials)
    {
        foreach (Material material in materials ?? []) Destroy(material);
        materials?.Clear();
    }

    public void Play()
    {
        Particles? particles = Get<Particles>();
        if (Enabled && particles != null) particles.Play();
    }

    public void Clear() => ClearMaterial(materials);
    protected override void OnDestroyed() => Clear();
}
