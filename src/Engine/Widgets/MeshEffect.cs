namespace Engine;

/// <summary>Base of components that change the mesh of the graphic beside them; several work in their order.</summary>
public abstract class MeshEffect : Element, IMeshEffect
{
    public Graphic? Graphic => Get<Graphic>();

    public abstract void ModifyMesh(Geometry mesh);

    protected internal override void OnEnabled() => Renew();
    protected internal override void OnDisabled() => Renew();

    protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        if (SceneObject != null) Renew();
    }

    void Renew()
    {
        if (Graphic is { Alive: true } graphic) graphic.SetVerticesDirty();
    }
}

/// <summary>Draws the graphic once more behind itself, shifted and in one colour.</summary>
public class Shadow : MeshEffect
{
    [Authored] public Color Color { get; set => Change(ref field, value); } = new(0, 0, 0, 0.5f);
    [Authored] public Vector2 Offset { get; set => Change(ref field, value); } = new(1, -1);
    /// <summary>Whether it fades with the graphic's own colour.</summary>
    [Authored] public bool UseGraphicAlpha { get; set => Change(ref field, value); } = true;

    public override void ModifyMesh(Geometry mesh)
    {
        int count = mesh.Vertices.Length;
        mesh.Repeat(1);
        Move(mesh.Vertices[..count], Offset);
    }

    protected void Move(Span<Vertex> copy, Vector2 by)
    {
        uint plain = Color.ToBytes(), alpha = plain >> 24;
        foreach (ref Vertex v in copy)
        {
            v.Position += new Vector3(by, 0);
            v.Color = UseGraphicAlpha ? plain & 0xffffff | (v.Color >> 24) * alpha / 255 << 24 : plain;
        }
    }
}

/// <summary>Four shadows, one to each corner.</summary>
public sealed class Outline : Shadow
{
    public override void ModifyMesh(Geometry mesh)
    {
        int count = mesh.Vertices.Length;
        mesh.Repeat(4);
        Move(mesh.Vertices[..count], Offset);
        Move(mesh.Vertices.Slice(count, count), Offset * new Vector2(1, -1));
        Move(mesh.Vertices.Slice(count * 2, count), Offset * new Vector2(-1, 1));
        Move(mesh.Vertices.Slice(count * 3, count), -Offset);
    }
}
