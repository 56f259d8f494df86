using System.Numerics;

namespace Ostra.UI;

/// <summary>Takes pointers on its rectangle without being seen.</summary>
public class NoDrawingRayCast : Graphic
{
    public override void SetMaterialDirty() { }
    public override void SetVerticesDirty() { }
    protected override void OnPopulateMesh(Geometry mesh) => mesh.Clear();
}
