namespace Engine;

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
