/*
 * Repeats the mesh and shifts four blocks of it by Offset, each with other signs; Move from Shadow
 * also colours them.
 */
namespace Engine;

/// <summary>Four shadows, one to each corner.</summary>
public sealed class Outline : Shadow
{
    public override void ModifyMesh(Geometry mesh)
    {
        // Read before Repeat, as it is the length of one block.
        int count = mesh.Vertices.Length;
        mesh.Repeat(4);
        Move(mesh.Vertices[..count], Offset);
        Move(mesh.Vertices.Slice(count, count), Offset * new Vector2(1, -1));
        Move(mesh.Vertices.Slice(count * 2, count), Offset * new Vector2(-1, 1));
        Move(mesh.Vertices.Slice(count * 3, count), -Offset);
    }
}
