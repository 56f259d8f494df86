namespace Ostra.Battle;

/// <summary>Where one position of a battle is shown: its cell, its health bar, the hero that stands there.</summary>
public class BattleActorNode : Component
{
    [Flags]
    public enum Flag { UseRayBackground = 1, ManualBound = 2 }

    const int ordersPerNode = 1000;

    // Cards put back only what was marked, and a mark of several at once switches no shader back.
    static readonly CardResetting[] looks =
        [CardResetting.CardColor, CardResetting.CardDisslove, CardResetting.Grayness, CardResetting.AnimationSpeed];

    public Flag flags;
    [Runtime] public ActorNodeResetting resetFlag;
    public BattleActorManager? manager;
    /// <summary>The stencil bit of the cell. Cells that don't touch share one.</summary>
    [Between(0, 4)] public int MaskID;
    /// <summary>The cell: a mesh that is the hero's ground and cuts him. What lies below it is drawn over him.</summary>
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
    /// <summary>The corners of the cell in the world, and its triangles.</summary>
    [Runtime] public Vector2[]? vb;
    [Runtime] public int[]? ib;

    static readonly PropertyBlock look = new();
    bool ordered; // the card was moved to the node's band

    MeshRenderer? Cell => Mask != null ? Mask.Get<MeshRenderer>() : null;
    /// <summary>On screens, where nodes have no cells, the bounds that the node was given.</summary>
    public Bounds gridBounds => Cell is { Alive: true } cell ? cell.Bounds : manualBound ? ManualBounds : new(Transform.Position, default);
    public bool manualBound => (flags & Flag.ManualBound) != 0;

    public Bounds aligmentBounds => manualBound ? ManualBounds : gridBounds; // scripts spell it so
    Bounds ManualBounds => Bounds.FromCorners(Transform.TransformPoint(bounds.Min), Transform.TransformPoint(bounds.Max));

    // ---- the cell ----

    protected override void OnStart()
    {
        if (Mask == null) return;
        CaptureCell();
        foreach (Renderer renderer in Mask.GetAll<Renderer>())
        {
            if (renderer.SharedMaterial is not { Alive: true } material) continue;
            material.SetTag("Queue", "Transparent");
            material.SetTag("RenderType", "Transparent");
            material.SetFloat("_SrcBlend", (int)BlendMode.SourceAlpha);
            material.SetFloat("_DstBlend", (int)BlendMode.OneMinusSourceAlpha);
            material.DisableKeyword("_SHOWFOG_ON");
            material.SetFloat("_ShowFog", 0);
            material.SetFloat("_ColorMask", 15);
        }
    }

    /// <summary>Notes where the cell is, for <see cref="Intersect"/>.</summary>
    internal void CaptureCell()
    {
        if (Cell is not { Alive: true, SharedMesh: { Alive: true } mesh } cell) return;
        ib ??= mesh.Triangles;
        if (vb == null || vb.Length != mesh.Vertices.Length) vb = new Vector2[mesh.Vertices.Length];
        for (int i = 0; i < vb.Length; i++) vb[i] = cell.Transform.TransformPoint(mesh.Vertices[i]).AsVector2();
    }

    /// <summary>Whether a point of the world lies in the cell.</summary>
    public bool Intersect(float x, float y)
    {
        if (vb == null || ib == null) return false;
        for (int i = 0; i + 2 < ib.Length; i += 3)
            if (PointInTriangle(new(x, y), vb[ib[i]], vb[ib[i + 1]], vb[ib[i + 2]])) return true;
        return false;
    }

    /// <summary>Its edges belong to it.</summary>
    public static bool PointInTriangle(Vector2 point, Vector2 a, Vector2 b, Vector2 c)
    {
        float ab = sign(point, a, b), bc = sign(point, b, c), ca = sign(point, c, a);
        return !((ab < 0 || bc < 0 || ca < 0) && (ab > 0 || bc > 0 || ca > 0));
    }

    /// <summary>On which side of the line through two points a third one lies.</summary>
    public static float sign(Vector2 p, Vector2 q, Vector2 r) => (p.X - r.X) * (q.Y - r.Y) - (q.X - r.X) * (p.Y - r.Y);

    /// <summary>Its shader shows whether somebody stands there.</summary>
    void Light(bool lit)
    {
        if (Cell is not { Alive: true } cell) return;
        cell.GetProperties(look);
        look.SetFloat("_Lit", lit ? 1 : 0);
        cell.SetProperties(look);
    }

    // ---- who stands there ----

    public void AttachActor(SceneObject actor)
    {
        ResetRenderOrder();
        card = actor.GetOrAdd<Card>();
        Fit(card, aligmentBounds, Transform);
        card.SetupStencil(1 << MaskID, maskedLayer);
        card.SetupLayer(showLayer);
        Light(true);
    }

    /// <summary>
    /// Fits this node's hero, or a copy of him, into a box of the world. All heroes are drawn looking to the right; those who look down on
    /// the others look to the left.
    /// </summary>
    public void Fit(Card hero, Bounds box, Transform space)
    {
        hero.SetupTransform(box, space);
        if (torward.Y >= 0) return;
        Transform own = hero.Transform;
        own.LocalPosition = own.LocalPosition with { X = 2 * space.InverseTransformPoint(box.Center).X - own.LocalPosition.X };
        own.LocalScale = own.LocalScale with { X = -own.LocalScale.X };
    }

    public void DettachActor()
    {
        if (card != null)
        {
            card.SceneObject.Active = true;
            card.Transform.LocalPosition = default;
            card.Transform.LocalScale = Vector3.One;
        }
        card = null;
        Light(false);
    }

    /// <summary>
    /// Puts the hero into the node's band of the drawing order, between the cell's ground and its front: a cell that moves covers its
    /// neighbours as a whole.
    /// </summary>
    public void AutoAssignRenderOrder()
    {
        if (manager == null || card == null) return;
        ResetRenderOrder();
        card.GetSortingOrderRange(out int min, out int max);
        card.SetupSortingOrderOffset(order * ordersPerNode);
        ordered = true;
        if (Cell is { Alive: true } ground) ground.SortingOrder = order * ordersPerNode + min - 1;
        if (Mask != null && Mask.Transform.ChildCount > 0 && Mask.Transform.Child(0).Get<Renderer>() is { Alive: true } front)
            front.SortingOrder = order * ordersPerNode + max + 1;
    }

    public void ResetRenderOrder()
    {
        if (ordered && card != null) card.RevertSortingOrderOffset();
        ordered = false;
    }

    /// <summary>What its hero lets hear is as loud as the player wants battles to be.</summary>
    internal void JoinBattleSounds()
    {
        if (Get<SoundSource>() is { Alive: true } source && BattleAudio.battle != null) source.Group = BattleAudio.battle;
    }

    public void SetScale(float s)
    {
        Vector3 scale = new((s - 1) * scaleAttenuation + 1);
        Transform.LocalScale = scale;
        if (Mask != null) Mask.Transform.LocalScale = scale;
        if (Hud != null) Hud.SetScale(scale);
    }

    public void SetBackground(SceneObject? bg)
    {
        if (bg == null) return;
        backgroundCard = bg.GetOrAdd<Card>();
        bg.Transform.SetParent(Transform);
        bg.Transform.LocalPosition = default;
        backgroundCard.SetupStencil(1 << MaskID, -1);
    }

    public void ClearBackground() { if (backgroundCard != null) backgroundCard.SetupStencil(1, 0); }

    public void MarkResetting(ActorNodeResetting r)
    {
        resetFlag |= r;
        if (r != ActorNodeResetting.HideBg) Log.Error($"unsupported ActorNodeResetting type:{r}");
    }

    /// <summary>The hero looks and stands as before the battle, also one who died.</summary>
    public void Reset()
    {
        resetFlag = ActorNodeResetting.None;
        if (card == null) return;
        card.SceneObject.Active = false; // his animator forgets that he fell
        card.SceneObject.Active = true;
        foreach (CardResetting look in looks) card.MarkResetting(look);
        card.Reset();
        Light(true);
    }

    public void NotifyDead()
    {
        if (card != null) card.SceneObject.Active = false;
        MarkResetting(ActorNodeResetting.HideBg);
        Light(false);
    }

    public void NotifyRevive()
    {
        if (card == null) return;
        card.SceneObject.Active = true;
        Light(true);
    }

    public void Clear() { }
}
