namespace Ostra.Battle;

/// <summary>Where one position of a battle is shown: its cell, its health bar, the hero that stands there.</summary>
public class BattleActorNode : Component
{
    [Flags]
    public enum Flag { UseRayBackground = 1, ManualBound = 2 }

    public Flag flags;
    [Runtime] public ActorNodeResetting resetFlag;
    public BattleActorManager? manager;
    /// <summary>The stencil bit of the cell. Cells that don't touch share one.</summary>
    [Between(0, 4)] public int MaskID;
    public SceneObject? Mask;
    public BattleHud? Hud;
    public SceneObject? Frame;
    public int defaultActorMoveAttackId;
    public List<BattleActorMoveAttackCfg> actorMoveAttackCfg = [];
    /// <summary>Where the node looks: effects are mirrored by its signs.</summary>
    public Vector3 torward;
    public NodeSnapshotManager? snapshotManager;
    /// <summary>Layers of the hero that are shown, and that the cell cuts.</summary>
    public int showLayer = -1, maskedLayer = -1;
    /// <summary>Of the hero, in place of the cell's, if <see cref="Flag.ManualBound"/>.</summary>
    public Bounds bounds;
    /// <summary>Anchors of effects on the whole row, and on the whole side.</summary>
    public Transform? row, area;
    /// <summary>What particles that fill or edge the cell come from.</summary>
    public Mesh? gridMesh, edgeMesh;
    public BubbleStyle bubbleStyle;
    /// <summary>Nodes with a higher one stand before the others.</summary>
    public int order;
    public float scaleAttenuation = 1;
    [Runtime] public int Position = -1;
    [Runtime] public Card? card, backgroundCard;
    [Runtime] public Role? role;

    public Bounds gridBounds => throw new NotImplementedException();
    public bool manualBound => (flags & Flag.ManualBound) != 0;
    public Bounds aligmentBounds => throw new NotImplementedException(); // scripts spell it so

    public void AttachActor(SceneObject actor) => throw new NotImplementedException();
    public void DettachActor() => throw new NotImplementedException();
    public void AutoAssignRenderOrder() => throw new NotImplementedException();
    public void ResetRenderOrder() => throw new NotImplementedException();
    public void SetScale(float s) => throw new NotImplementedException();
    public void MarkResetting(ActorNodeResetting r) => throw new NotImplementedException();
    public void Reset() => throw new NotImplementedException();
}
