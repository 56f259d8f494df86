/*
 * Blends each vertex's colour by its height in the mesh: a first pass finds the lowest and highest
 * Y, a second sets the colours between bottomColor and topColor.
 */
namespace Ostra.UI;

/// <summary>Colours the graphic beside it from top to bottom, whatever colours it had.</summary>
public class Gradient : MeshEffect
{
    [Authored] Color topColor = Color.White, bottomColor = Color.Black;

    public Color TopColor { get => topColor; set => Change(ref topColor, value); }
    public Color BottomColor { get => bottomColor; set => Change(ref bottomColor, value); }

    public override void ModifyMesh(Geometry mesh)
    {
        if (!ActiveAndEnabled || mesh.Empty) return;
        float low = float.MaxValue, high = float.MinValue;
        foreach (ref Vertex v in mesh.Vertices) (low, high) = (MathF.Min(low, v.Position.Y), MathF.Max(high, v.Position.Y));
        // Keeps a flat mesh from dividing 0 by 0; its vertices all get bottomColor.
        float height = MathF.Max(high - low, 1e-6f);
        foreach (ref Vertex v in mesh.Vertices) v.Color = Color.Lerp(bottomColor, topColor, (v.Position.Y - low) / height).ToBytes();
    }
}
