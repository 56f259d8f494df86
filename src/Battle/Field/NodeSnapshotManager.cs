/*
 * Draws a node into a rented texture and can copy the node's frame as a plane that shows the
 * picture. Snapshot is the way in: it reuses or replaces the cached SnapshotInfo, then calls Take
 * for the picture and MakePlane for the plane. Take puts the node's parts on the snapshot layer
 * through a SnapshotState and restores them after drawing. The cache owns textures, meshes and
 * planes until Snapshot replaces them or Clear releases them.
 */
namespace Ostra.Battle;

/// <summary>Photographs nodes, for attacks in which a hero's picture flies to its target.</summary>
public class NodeSnapshotManager : Component
{
    /// <summary>For shaders that bend the picture as a whole: the corners, one after the other.</summary>
    static readonly Vector2[] corners = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)];

    /// <summary>Only the camera of the snapshots sees this layer.</summary>
    public string snapshotLayer = "Snapshot";
    public int MaxTextureSize = 512;
    public float unit2pixelScale = 100;
    public Vector3 cameraPosOffset = new(0, 0, -10), displayPosOffset = new(0, 0, -5);
    public Material? displayMaterail; // saved fields spell it so
    public Camera? snapshotCamera;
    /// <summary>
    /// Stays negative until OnCreated has looked the layer up; Snapshot refuses to work while it
    /// is.
    /// </summary>
    [Runtime] public int snapshot_layer = -1;
    [Runtime] public Dictionary<SceneObject, SnapshotInfo> snapshotCached = [];

    protected override void OnCreated() => snapshot_layer = World.Current.Drawing.Layers.Number(snapshotLayer);

    /// <summary>One for each node, until another hero stands there.</summary>
    public SnapshotInfo? Snapshot(BattleActorNode node, bool createDisplayPlane)
    {
        if (!Config.EnableMoveAttackBehaviour) return null;
        if (snapshotCamera == null || snapshot_layer < 0)
        {
            Log.Error(snapshotCamera == null ? "Snapshot 未正确配置摄像机" : $"there is no layer {snapshotLayer}");
            return null;
        }
        MeshRenderer? frame = node.Frame != null ? node.Frame.Get<MeshRenderer>() : null;
        if (frame == null) return null;
        // Taken out before the check, so that a released entry can't stay in the cache if making
        // the new one fails.
        if (snapshotCached.Remove(node.SceneObject, out SnapshotInfo? known))
        {
            // A hit returns the old picture without drawing again; Take refreshes it. An entry
            // made without a plane is rebuilt once a plane is asked for.
            if (known.card == node.card && (known.displayGameObject != null || !createDisplayPlane))
                return snapshotCached[node.SceneObject] = known;
            Release(known);
        }
        Bounds bounds = frame.Bounds;
        SnapshotInfo made = new()
        {
            srcGameObject = node.SceneObject, card = node.card, nodeCenter = bounds.Center, boundSize = bounds.Size,
            renderTexture = RenderTexture.Rent(Pixels(bounds.Size.X), Pixels(bounds.Size.Y)),
        };
        Take(node, made);
        if (createDisplayPlane) MakePlane(node, made);
        return snapshotCached[node.SceneObject] = made;

        // With the defaults, 2.5 units give 250 pixels and 6 units give 512 instead of 600. Width
        // and height are capped separately.
        int Pixels(float units) => Math.Clamp((int)MathF.Ceiling(units * unit2pixelScale), 1, MaxTextureSize);
    }

    /// <summary>Draws what a node shows now into the picture that there is of it.</summary>
    public void Take(BattleActorNode node, SnapshotInfo info)
    {
        // Needs the camera, the frame and its renderer, which Snapshot has checked; other callers
        // must see to that themselves.
        SnapshotState state = new();
        state.AddGamgeObject(node.SceneObject);
        // The mask may lie outside the node's own tree; if it lies inside, adding it twice changes
        // nothing.
        if (node.Mask != null) state.AddGamgeObject(node.Mask);
        snapshotCamera!.Transform.Position = node.Frame!.Get<MeshRenderer>()!.Bounds.Center + cameraPosOffset; // the cell may have moved
        snapshotCamera.Target = info.renderTexture;
        // The size is half the height seen: a frame 2 wide and 3 high gives 1.5, and an aspect of
        // 2/3. The aspect comes from the frame, not the texture, so a capped texture still holds
        // the whole frame.
        snapshotCamera.OrthographicSize = info.boundSize.Y / 2;
        snapshotCamera.Aspect = info.boundSize.X / info.boundSize.Y;
        state.SetLayers(snapshot_layer);
        try { snapshotCamera.Draw(); }
        finally
        {
            // Runs even if drawing throws, or the node would stay on the snapshot layer.
            state.Reset();
            snapshotCamera.Target = null;
        }
    }

    void MakePlane(BattleActorNode node, SnapshotInfo info)
    {
        SceneObject plane = Copy(node.Frame!, Transform);
        Transform place = plane.Transform, own = node.Transform;
        (place.LocalScale, place.LocalRotation, place.Position) = (own.LocalScale, own.LocalRotation, own.Position + displayPosOffset);
        // Starts hidden; whoever asked for the plane has to show it.
        plane.Active = false;
        info.displayGameObject = plane;
        (info.localPosition, info.localRotation, info.localScale) = (own.LocalPosition, own.LocalRotation, own.LocalScale);
        (info.position, info.rotation) = (place.Position, place.Rotation);

        MeshRenderer renderer = plane.Get<MeshRenderer>()!;
        // A mesh of its own, since the UVs written below would otherwise change the mesh that the
        // frame uses too.
        Mesh mesh = info.mesh = CloneMesh(renderer.SharedMesh!, Vector3.Zero);
        mesh.Name = node.Frame!.Name + "_tmpMesh";
        renderer.SharedMesh = mesh;
        info.vertices = [.. mesh.Vertices];
        Vector3 low = info.nodeCenter - info.boundSize / 2, high = info.nodeCenter + info.boundSize / 2;
        // World positions are measured against the photographed bounds: with X from 1 to 3, a
        // vertex at 2.5 gets 0.75. The plane must already be placed, and an X or Y in
        // displayPosOffset would shift the picture on it.
        info.normalizedPos = [.. info.vertices.Select(place.TransformPoint)
            .Select(point => new Vector2(Clamp01(point.X, low.X, high.X), Clamp01(point.Y, low.Y, high.Y)))];
        mesh.UV = [.. info.normalizedPos];

        Vector3 center = info.meshCenter = mesh.Bounds.Center, half = (info.meshBoundSize = mesh.Bounds.Size) / 2;
        info.tlPos = center + new Vector3(-half.X, half.Y, 0);
        info.trPos = center + new Vector3(half.X, half.Y, 0);
        info.blPos = center + new Vector3(-half.X, -half.Y, 0);
        info.brPos = center + new Vector3(half.X, -half.Y, 0);
        // CornersOf fills exactly four entries, indexed by vertex number, so other meshes go
        // without.
        if (info.vertices.Length == corners.Length) mesh.UV2 = CornersOf(mesh.Triangles);

        if (displayMaterail == null) return;
        renderer.SharedMaterial = displayMaterail;
        renderer.Material!.SetTexture("_MainTex", info.renderTexture);
    }

    /// <summary>Gives the four vertices of a plane their corners, going around its outer edges.</summary>
    public static Vector2[] CornersOf(int[] triangles)
    {
        // Triangles 0,1,2 and 0,2,3 leave 0→1, 1→2, 2→3 and 3→0, so vertices 0 to 3 get the
        // corners in order. Both triangles must wind the same way, or their shared edge isn't
        // cancelled.
        HashSet<(int, int)> edges = [];
        for (int i = 0; i + 2 < triangles.Length; i += 3)
            foreach ((int from, int to) in ((int, int)[])[(i, i + 1), (i + 1, i + 2), (i + 2, i)])
            {
                (int From, int To) edge = (triangles[from], triangles[to]);
                if (!edges.Remove((edge.To, edge.From))) edges.Add(edge); // what two triangles share lies inside
            }
        Vector2[] result = new Vector2[corners.Length];
        int vertex = triangles[0];
        for (int i = 0; i < corners.Length; i++)
        {
            result[vertex] = corners[i];
            int next = edges.Where(edge => edge.Item1 == vertex).Select(static edge => edge.Item2).FirstOrDefault(-1);
            // The outline is broken, so the corners are dealt out by vertex number instead.
            if (next < 0)
            {
                Log.Warning($"{vertex} 边的相邻顶点计算失败");
                return [.. corners];
            }
            vertex = next;
        }
        return result;
    }

    /// <summary>
    /// Null if there is none; doesn't check whether the hero has changed since.
    /// </summary>
    public SnapshotInfo? GetCachedSnapshot(SceneObject go) => snapshotCached.GetValueOrDefault(go);

    public void Clear()
    {
        foreach (SnapshotInfo info in snapshotCached.Values) Release(info);
        snapshotCached.Clear();
    }

    protected override void OnDestroyed() => Clear();

    static void Release(SnapshotInfo info)
    {
        if (info.renderTexture != null) info.renderTexture.Release();
        if (info.mesh != null) Destroy(info.mesh);
        Destroy(info.displayGameObject);
        (info.renderTexture, info.mesh, info.displayGameObject) = (null, null, null);
    }

    public static Mesh CloneMesh(Mesh mesh, Vector3 offset)
    {
        Mesh copy = new(mesh);
        if (offset != Vector3.Zero) copy.Vertices = [.. copy.Vertices.Select(vertex => vertex + offset)];
        return copy;
    }

    /// <summary>
    /// Where value lies between min and max: 3 between 2 and 6 gives 0.25. Max must differ from
    /// min.
    /// </summary>
    public static float Clamp01(float value, float min, float max) => Math.Clamp((value - min) / (max - min), 0, 1);
}

/// <summary>Object layers that are changed for a moment.</summary>
public class SnapshotState
{
    public Dictionary<SceneObject, int> layerSet = [];

    public void AddGamgeObject(SceneObject go) // scripts spell it so
    {
        // TryAdd keeps the layer recorded first, which is the one that Reset restores.
        foreach (Transform part in go.GetAllInChildren<Transform>()) layerSet.TryAdd(part.SceneObject, part.SceneObject.Layer);
    }

    public void SetLayers(int layer)
    {
        foreach (SceneObject part in layerSet.Keys) part.Layer = layer;
    }

    public void Reset()
    {
        foreach ((SceneObject part, int layer) in layerSet) part.Layer = layer;
    }
}
