namespace Engine;

/// <summary>The forms in which materials appear inside masks. Each mask that is open has a stencil bit of its own, and clears it when it ends.</summary>
sealed class StencilMaterials
{
    readonly Dictionary<(Material?, int), (Material Copy, int Version)> inside = [];
    readonly Dictionary<(int, int), Material> begins = [], ends = [];

    /// <summary>Draws only where all these masks are.</summary>
    public Material Inside(Material? material, int masks)
    {
        if (material == null) material = World.Current.Drawing.DefaultMaterial;
        if (inside.TryGetValue((material, masks), out var known) && known.Version == material.Version) return known.Copy;
        Material copy = new(material);
        Set(copy, masks, masks, 0, CompareFunction.Equal, StencilOperation.Keep);
        if (inside.Count > 500) inside.Clear(); // materials that have died
        inside[(material, masks)] = (copy, material.Version);
        return copy;
    }

    /// <summary>Marks where a mask lies, within the outer ones.</summary>
    public Material Begin(int outer, int bit)
    {
        if (!begins.TryGetValue((outer, bit), out Material? m))
            begins[(outer, bit)] = m = Set(new(Shader.BuiltIn("SpriteMask")), outer | bit, outer, bit, outer == 0 ? CompareFunction.Always : CompareFunction.Equal, StencilOperation.Replace);
        return m;
    }

    public Material End(int bit)
    {
        if (!ends.TryGetValue((0, bit), out Material? m))
            ends[(0, bit)] = m = Set(new(Shader.BuiltIn("SpriteMask")), 0, 0, bit, CompareFunction.Always, StencilOperation.Zero);
        return m;
    }

    static Material Set(Material m, int reference, int read, int write, CompareFunction compare, StencilOperation operation)
    {
        m.SetInt("_Stencil", reference);
        m.SetInt("_StencilReadMask", read);
        m.SetInt("_StencilWriteMask", write);
        m.SetInt("_StencilComp", (int)compare);
        m.SetInt("_StencilOp", (int)operation);
        return m;
    }
}
