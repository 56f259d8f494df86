namespace Engine;

/// <summary>
/// Shows a sprite cut into a mesh that follows bones: limbs and cloth that bend, or a whole figure whose parts lie on one picture.
/// Without a mesh it is the plain sprite.
/// </summary>
public sealed class SpriteMeshInstance : Renderer
{
    [Authored] Sprite? sprite;
    [Authored] Mesh? mesh; // its UV runs over the sprite
    [Authored] Transform?[] bones = [];
    [Authored] Color color = Color.White;

    readonly Geometry geometry = new();
    Matrix4x4[] matrices = [];
    Sprite? shownSprite; // what the geometry was made of
    Mesh? shownMesh;
    int shownVersion;
    bool bends;

    public Sprite? Sprite { get => sprite; set => sprite = value; }
    public Mesh? Mesh { get => mesh; set => mesh = value; }
    public Transform?[] Bones { get => bones; set => (bones, shownSprite) = (value, null); }
    public Color Color { get => color; set => color = value; }

    /// <summary>A <see cref="SkinnedMeshCombiner"/> shows it in its own place, also while this object is hidden.</summary>
    public bool Combined { get; set; }

    public override Bounds LocalBounds => mesh is { dead: false } ? mesh.Bounds : sprite is { dead: false } ? sprite.Bounds : default;

    protected override void Draw(DrawList list)
    {
        if (!Combined) Draw(list, this);
    }

    /// <summary>Adds it at another renderer's place in the order.</summary>
    internal void Draw(DrawList list, Renderer place)
    {
        if (sprite is not { dead: false } s || color.A <= 0) return;
        if (!ReferenceEquals(shownSprite, s) || !ReferenceEquals(shownMesh, mesh) || mesh is not null && shownVersion != mesh.Version)
            Build(s);
        if (bends) Pose(mesh!);
        if (!list.Sees(bends ? geometry.Bounds : Bounds)) return;
        ref DrawItem item = ref AddItem(list, place.Transform.Position);
        (item.SortingLayer, item.SortingOrder) = (place.SortingLayerNumber, place.SortingOrder);
        (item.Geometry, item.Texture, item.Tint, item.Space) = (geometry, s.Texture, color, bends ? null : Transform);
    }

    void Build(Sprite s)
    {
        (shownSprite, shownMesh, shownVersion, bends) = (s, mesh, mesh is null ? 0 : mesh.Version, false);
        geometry.Clear();
        if (mesh is not { dead: false } m)
        {
            geometry.AddQuad(s.Place, s.UV, uint.MaxValue);
            return;
        }
        Vector3[] places = m.Vertices;
        for (int i = 0; i < places.Length; i++)
            geometry.AddVertex(new(places[i], i < m.Colors.Length ? m.Colors[i].ToBytes() : uint.MaxValue,
                s.UV.Min + (i < m.UV.Length ? m.UV[i] : default) * s.UV.Size));
        int[] t = m.Triangles;
        for (int i = 0; i + 2 < t.Length; i += 3)
            if (Math.Max(t[i], Math.Max(t[i + 1], t[i + 2])) < places.Length) geometry.AddTriangle(t[i], t[i + 1], t[i + 2]);

        int count = bones.Length;
        bends = count > 0 && m.BoneWeights.Length == places.Length
            && Array.TrueForAll(m.BoneWeights, w => Math.Max(Math.Max(w.bone0, w.bone1), Math.Max(w.bone2, w.bone3)) < count);
        if (count > 0 && !bends)
            Log.Error($"{SceneObject.Path}: the mesh '{m.Name}' has no weights for all of its vertices, or for more than {count} bones");
        matrices = new Matrix4x4[count];
    }

    /// <summary>Moves the vertices to where the bones have them, in the world.</summary>
    void Pose(Mesh m)
    {
        for (int i = 0; i < matrices.Length; i++)
        {
            matrices[i] = bones[i] is { dead: false } bone ? bone.ToWorld : Transform.ToWorld;
            if (i < m.BindPoses.Length) matrices[i] = m.BindPoses[i] * matrices[i];
        }
        ReadOnlySpan<Vector3> from = m.Vertices;
        ReadOnlySpan<BoneWeight> weights = m.BoneWeights;
        Span<Vertex> to = geometry.Vertices;
        for (int i = 0; i < to.Length; i++)
        {
            ref readonly BoneWeight w = ref weights[i];
            Vector3 place = Vector3.Transform(from[i], matrices[w.bone0]);
            if (w.weight0 < 1)
            {
                place *= w.weight0;
                if (w.weight1 > 0) place += Vector3.Transform(from[i], matrices[w.bone1]) * w.weight1;
                if (w.weight2 > 0) place += Vector3.Transform(from[i], matrices[w.bone2]) * w.weight2;
                if (w.weight3 > 0) place += Vector3.Transform(from[i], matrices[w.bone3]) * w.weight3;
            }
            to[i].Position = place;
        }
    }
}
