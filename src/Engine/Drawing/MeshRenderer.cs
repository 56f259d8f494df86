namespace Engine;

/// <summary>Shows a mesh, each of its parts with the material of its number.</summary>
public class MeshRenderer : Renderer
{
    [Authored] Mesh? mesh;
    Mesh? ownMesh;

    /// <summary>The mesh as it may serve other renderers too.</summary>
    public Mesh? SharedMesh { get => mesh; set => mesh = value; }

    /// <summary>The renderer's own mesh: the first request copies the shared one, and from then on both names give the copy.</summary>
    public Mesh? Mesh
    {
        get
        {
            if (mesh is { dead: false } && !ReferenceEquals(mesh, ownMesh)) mesh = ownMesh = new Mesh(mesh);
            return mesh;
        }
        set => mesh = value;
    }

    public override Bounds LocalBounds => mesh is { dead: false } ? mesh.Bounds : default;

    protected override void Draw(DrawList list)
    {
        if (mesh is { dead: false } m) Draw(list, m);
    }

    private protected void Draw(DrawList list, Mesh m)
    {
        Bounds bounds = Bounds;
        if (!list.Sees(bounds) || list.IsSpeck(bounds)) return;
        int count = Math.Max(1, MaterialSpan.Length);
        for (int i = 0; i < count && (i == 0 || i < m.PartCount); i++)
        {
            ref DrawItem item = ref AddItem(list, bounds.Center, i);
            item.MeshPart = m.PartCount > 1 ? i : -1;
            Shader shader = (item.Material is { dead: false } own ? own : World.Current.Drawing.DefaultMaterial).Shader;
            item.Geometry = shader.Source.NeedsMesh ? null : m.AsGeometry();
            if (item.Geometry is null) item.Mesh = m;
        }
    }

    protected internal override void OnDestroyed()
    {
        base.OnDestroyed();
        DestroyNow(ownMesh);
    }
}
