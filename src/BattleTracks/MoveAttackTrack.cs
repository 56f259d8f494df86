/// <summary>
/// A hero's picture flies to his target and back, while he himself fades. Only with <see cref="Config.EnableMoveAttackBehaviour"/>.
/// </summary>
public class MoveAttackTrack : HitTrack
{
    [Runtime] public BattleActorNode? source;
    [Runtime] public List<BattleActorNode>? dest;
    /// <summary>The positions of those in <see cref="dest"/>.</summary>
    [Runtime] public List<int>? targetPosSet;
    public override Type BindsTo => typeof(Transform);

    protected override void HandDown(TimelineGraph graph)
    {
        Transform? parent = Bound<Transform>(graph);
        // Without a bound transform the clips keep what they had.
        if (parent == null) return;
        foreach (MoveAttackClip clip in clips.OfType<MoveAttackClip>())
            (clip.parent, clip.source, clip.dest, clip.targetPosSet) = (parent, source, dest, targetPosSet);
    }
}

public class MoveAttackClip : TimelineClip
{
    public MoveAttackBehaviour template = new();
    [Runtime] public Transform? parent;
    [Runtime] public BattleActorNode? source;
    [Runtime] public List<BattleActorNode>? dest;
    [Runtime] public List<int>? targetPosSet;

    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner)
    {
        TimelineNode made = graph.Add(template);
        MoveAttackBehaviour behaviour = (MoveAttackBehaviour)made.Behaviour;
        (behaviour.parent, behaviour.source) = (parent, source);
        // One picture flies to one target, so only the first of each list counts: targets A and B
        // at 7 and 8 give A and 7. No targets give null and -1, and targets without positions give
        // A and -1.
        bool hits = dest is { Count: > 0 };
        (behaviour.dest, behaviour.destPosition) = (hits ? dest![0] : null, hits && targetPosSet is { Count: > 0 } ? targetPosSet[0] : -1);
        return made;
    }
}

[Authored]
public class MoveAttackBehaviour : TimelineBehaviour
{
    /// <summary>Where the hero's node has none for the target's position.</summary>
    public MoveAttackConfig? moveAttackConfig;
    [Runtime] public Transform? parent;
    [Runtime] public BattleActorNode? source, dest;
    [Runtime] public int destPosition = -1;

    Vector3 orgPos, targetPos;
    SnapshotInfo? snapshotInfo;
    PropertyBlock? snapshotMatProp;
    Renderer[] rendererSet = [];
    Vector3[] cachedDisplayPlaneVertices = [];
    /// <summary>
    /// Chosen once in OnGraphStart. OnGraphStop reads it too, so the hero's alpha comes back on the
    /// same layer on which it was faded.
    /// </summary>
    MoveAttackConfig? realMoveAtkCfg;

    public Vector3 OrgPos { get => orgPos; set => orgPos = value; }
    public Vector3 TargetPos { get => targetPos; set => targetPos = value; }

    public override void OnGraphStart(TimelineNode clip)
    {
        // Set before the early returns, so the clip's own config holds wherever no better one is
        // found.
        realMoveAtkCfg = moveAttackConfig;
        if (source == null) return;
        // Both ends of the flight are read once, here. If a node moves later, the path stays as it
        // was.
        orgPos = source.Transform.Position;
        if (dest != null)
        {
            targetPos = dest.Transform.Position;
            realMoveAtkCfg = ConfigOf(source, destPosition) ?? moveAttackConfig;
        }
        if (source.snapshotManager == null || !Config.EnableMoveAttackBehaviour) return;
        // Without this snapshot OnFrame finds no plane and does nothing.
        snapshotInfo = source.snapshotManager.Snapshot(source, true);
    }

    /// <summary>Not before the picture flies: it would lie on the hero, who still moves.</summary>
    void Show(SceneObject plane)
    {
        // The property block doubles as the mark that the picture is already out. OnGraphStop sets
        // it to null, so the next run shows it again.
        if (snapshotMatProp != null) return;
        source!.snapshotManager!.Take(source, snapshotInfo!); // he takes off as he stands there, not as he once stood
        plane.Active = true;
        snapshotMatProp = new();
        rendererSet = plane.GetAllInChildren<Renderer>();
        foreach (Renderer renderer in rendererSet) renderer.SortingLayer = "Jumpout";
    }

    /// <summary>
    /// An entry for this very position wins, then the entry at the default index if that lies
    /// within the list, else null. With entries for 5 and 6 and a default of 0, position 7 gets the
    /// entry for 5. An entry found without a config gives null as well, and the caller falls back
    /// to the clip's own.
    /// </summary>
    static MoveAttackConfig? ConfigOf(BattleActorNode source, int position)
    {
        List<BattleActorMoveAttackCfg> all = source.actorMoveAttackCfg;
        int standard = source.defaultActorMoveAttackId;
        return (all.Find(config => config.targetLayoutPos == position) ?? (standard >= 0 && standard < all.Count ? all[standard] : null))
            ?.moveAttackConfig;
    }

    public override void OnFrame(TimelineNode clip, TimelineFrame frame, EngineObject? bound)
    {
        SceneObject? plane = snapshotInfo?.displayGameObject;
        if (source == null || dest == null || plane == null || !Config.EnableMoveAttackBehaviour) return;
        if (realMoveAtkCfg is not { } config) return;
        Show(plane);
        float u = clip.Part;
        Transform place = plane.Transform;
        // The curve's value is the share of the way and is not clamped: from x = 2 to x = 6, 0.5
        // gives 4 and 1.25 gives 7.
        place.Position = orgPos + (targetPos - orgPos) * config.moveCurve.Evaluate(u);
        // Bend goes from local to world space and back through this transform. A scale of 0 left
        // by scaleCurve in the last frame would leave no way back, so Bend works at the snapshot's
        // scale and scaleCurve is applied after it.
        place.LocalScale = snapshotInfo!.localScale;
        foreach (Renderer renderer in rendererSet)
        {
            // One block serves the renderers in turn, so each one's own values are read into it
            // before two of them are changed.
            renderer.GetProperties(snapshotMatProp!);
            snapshotMatProp!.SetFloat("_LightIntensity", config.lightFrameIntensityCurve.Evaluate(u));
            snapshotMatProp.SetFloat("_BlurFactor", config.blurCurve.Evaluate(u));
            renderer.SetProperties(snapshotMatProp);
        }
        // Counted from the snapshot's rotation each frame, so turns don't add up. It has to
        // precede Bend, which sorts the corners by where the turned plane puts them.
        place.Rotation = Turn(Math.Clamp(config.rotateTargetCurve.Evaluate(u), 0, 1)) * snapshotInfo.rotation;
        // Fades the hero himself, not the picture. OnGraphStop sets this layer back to 1.
        if (source.card != null) source.card.SetSpriteAlpha(config.innerAlphaCurve.Evaluate(u), config.cardAlphaLayer);
        Bend(place, config.topWidthCurve.Evaluate(u), config.bottomWidthCurve.Evaluate(u), config.heightCurve.Evaluate(u));
        place.LocalScale = snapshotInfo.localScale * config.scaleCurve.Evaluate(u);
    }

    /// <summary>From where the hero looks to where his target is.</summary>
    Quaternion Turn(float part)
    {
        Vector3 looks = source!.torward, way = targetPos - orgPos;
        if (looks == Vector3.Zero || way == Vector3.Zero) return Quaternion.Identity;
        // Blends the look with the unit vector of the way. Looking along (0, 1, 0) with a way of
        // (3, 0, 0), half a turn's part gives (0.5, 0.5, 0), which is 45 degrees. Where the two
        // are exactly opposite, the half cancels out to zero and has no direction, hence the check
        // below.
        Vector3 to = looks + (Vector3.Normalize(way) - looks) * part;
        return to == Vector3.Zero ? Quaternion.Identity : Angles.Between(looks, to);
    }

    /// <summary>Widens and narrows the upper and the lower edge as they are seen, however the plane lies.</summary>
    void Bend(Transform place, float topWidth, float bottomWidth, float height)
    {
        Vector3 upperLeft = place.TransformPoint(snapshotInfo!.tlPos), upperRight = place.TransformPoint(snapshotInfo.trPos);
        Vector3 lowerLeft = place.TransformPoint(snapshotInfo.blPos), lowerRight = place.TransformPoint(snapshotInfo.brPos);
        // After these two swaps "left" has the smaller world X and "upper" the greater world Y, so
        // the widths apply to the edges as seen even when the plane is turned round.
        if (upperLeft.X > upperRight.X) (upperLeft, upperRight, lowerLeft, lowerRight) = (upperRight, upperLeft, lowerRight, lowerLeft);
        if (upperLeft.Y < lowerLeft.Y) (upperLeft, upperRight, lowerLeft, lowerRight) = (lowerLeft, lowerRight, upperLeft, upperRight);
        // topWidth belongs to the edge on the side the hero faces. If he looks down, that is the
        // lower one.
        if (source!.torward.Y < 0) (topWidth, bottomWidth) = (bottomWidth, topWidth);

        Vector3 upper = (upperLeft + upperRight) / 2, lower = (lowerLeft + lowerRight) / 2, center = (upper + lower) / 2;
        // Height stretches about the centre: edges at 0 and 2 with a height of 0.5 move to 0.5 and
        // 1.5. The widths then stretch each edge about its own middle, where 1 changes nothing and
        // 0 draws the edge together to a point.
        upper = center + (upper - center) * height;
        lower = center + (lower - center) * height;
        upperLeft = upper + (upperLeft - upper) * topWidth;
        upperRight = upper + (upperRight - upper) * topWidth;
        lowerLeft = lower + (lowerLeft - lower) * bottomWidth;
        lowerRight = lower + (lowerRight - lower) * bottomWidth;

        Vector2[] places = snapshotInfo.normalizedPos;
        // The array is kept between frames and made anew only when the number of vertices differs.
        if (cachedDisplayPlaneVertices.Length != places.Length) cachedDisplayPlaneVertices = new Vector3[places.Length];
        Matrix4x4 toLocal = place.ToLocal;
        for (int i = 0; i < places.Length; i++)
        {
            // The picture's Y runs upward while the blend runs from the top edge to the bottom
            // one, hence 1 - Y: (0.5, 1) lands in the middle of the upper edge, (0.5, 0) in the
            // middle of the lower.
            float x = Math.Clamp(places[i].X, 0, 1), y = Math.Clamp(1 - places[i].Y, 0, 1);
            Vector3 top = Vector3.Lerp(upperLeft, upperRight, x), bottom = Vector3.Lerp(lowerLeft, lowerRight, x);
            cachedDisplayPlaneVertices[i] = Vector3.Transform(Vector3.Lerp(top, bottom, y), toLocal);
        }
        snapshotInfo.mesh!.Vertices = cachedDisplayPlaneVertices;
    }

    public override void OnGraphStop(TimelineNode clip)
    {
        // The plane gets back its transform and its unbent vertices, provided it still exists.
        if (snapshotInfo is { displayGameObject: { Alive: true } plane } shown)
        {
            plane.Active = false;
            (plane.Transform.LocalScale, plane.Transform.Rotation, plane.Transform.Position) =
                (shown.localScale, shown.rotation, shown.position);
            shown.mesh!.Vertices = shown.vertices;
        }
        // Only where a snapshot was taken can the hero have been faded here. The fields are
        // emptied after this, as the condition reads them.
        if (snapshotInfo is not null && source != null && source.card != null && realMoveAtkCfg is not null)
            source.card.SetSpriteAlpha(1, realMoveAtkCfg.cardAlphaLayer);
        (snapshotInfo, snapshotMatProp, rendererSet) = (null, null, []);
    }
}
