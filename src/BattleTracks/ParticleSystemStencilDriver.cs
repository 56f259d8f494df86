/// <summary>An effect that is seen only where the stencil holds a given value, as within a hero's cell.</summary>
public class ParticleSystemStencilDriver(SceneObject? template) : ParticleSystemDriver(template)
{
    public ParticleSystemDriver? particleSystemDriver;
    /// <summary>
    /// Filled by InitStencilData and emptied by ClearStencilData. In between, each entry holds what
    /// its renderer has to get back.
    /// </summary>
    public Dictionary<Renderer, StencilRenderer> rendererStencilSet = [];

    /// <summary>Remembers what the effect's materials say now; <see cref="ClearStencilData"/> gives it back to them.</summary>
    public void InitStencilData()
    {
        // Puts back what an earlier call recorded. Otherwise the new records would take values
        // written by SetStencil for the original ones.
        ClearStencilData();
        if (instance == null) return;
        foreach (Renderer renderer in instance.GetAllInChildren<Renderer>()) rendererStencilSet[renderer] = new(renderer);
    }

    /// <summary>
    /// A material has to have all three properties. One that lacks any of them, or a null, is left
    /// alone throughout.
    /// </summary>
    public static bool IsMaterialSupportStencil(Material? material) =>
        material != null && StencilParameter.Names.All(material.HasProperty);

    /// <summary>
    /// Reaches only the renderers recorded by InitStencilData, so before that call it does nothing.
    /// </summary>
    public void SetStencil(int stencilID, CompareFunction compareFunction, StencilOperation stencilOp)
    {
        foreach (StencilRenderer renderer in rendererStencilSet.Values) renderer.SetStencil(stencilID, compareFunction, stencilOp);
    }

    public void ClearStencilData()
    {
        foreach (StencilRenderer renderer in rendererStencilSet.Values) renderer.Clear();
        rendererStencilSet.Clear();
    }

    public override void Destroy()
    {
        // Before the base call, while the recorded renderers can still be written to.
        ClearStencilData();
        base.Destroy();
    }

    public override void Clear()
    {
        // As in Destroy, the materials get their values back before the base class clears up.
        ClearStencilData();
        base.Clear();
    }
}

/// <summary>The stencil settings of one renderer's materials.</summary>
public class StencilRenderer
{
    public Renderer? renderer;
    public List<StencilParameter> stencilParameters = [];

    public StencilRenderer(Renderer renderer)
    {
        this.renderer = renderer;
        // One entry for each slot, null materials included, so that an index in this list is also
        // the index of the material.
        foreach (Material? material in renderer.SharedMaterials) stencilParameters.Add(new(material));
    }

    public void SetStencil(int stencilID, CompareFunction compareFunction, StencilOperation stencilOp)
    {
        if (renderer != null) SetMaterialStencil(renderer.Materials, stencilID, compareFunction, stencilOp);
    }

    public void SetMaterialStencil(Material?[]? materials, int stencilID, CompareFunction compareFunction, StencilOperation stencilOp)
    {
        // The number of materials may have changed since they were recorded: with three materials
        // and two records only the first two are set. A null array counts as empty.
        for (int i = 0; i < Math.Min(materials?.Length ?? 0, stencilParameters.Count); i++)
            stencilParameters[i].SetMaterialStencil(materials![i], stencilID, compareFunction, stencilOp);
    }

    public void ResetStencil()
    {
        if (renderer == null) return;
        Material?[] materials = renderer.Materials;
        for (int i = 0; i < Math.Min(materials.Length, stencilParameters.Count); i++)
        {
            StencilParameter p = stencilParameters[i];
            // Takes the same way as any other change, so a value that was last written as the
            // original is not written again.
            p.SetMaterialStencil(materials[i], p.orgStencilID, p.orgCompareFunction, p.orgStencilOp);
        }
    }

    public void Clear()
    {
        // Has to come first, since it needs both the renderer and the records dropped below.
        // Afterwards SetStencil on this object does nothing.
        ResetStencil();
        renderer = null;
        stencilParameters.Clear();
    }
}

/// <summary>The stencil settings of one material. It writes only what differs from what it wrote last.</summary>
public class StencilParameter
{
    public static string StencilID_Name = "_Stencil", CompareFunction_Name = "_StencilComp", StencilOp_Name = "_StencilOp";
    internal static string[] Names => [StencilID_Name, CompareFunction_Name, StencilOp_Name];

    public bool isSupportStencil;
    public int orgStencilID;
    public CompareFunction orgCompareFunction = CompareFunction.Always;
    public StencilOperation orgStencilOp;
    /// <summary>
    /// This and the two below hold the values last written, against which SetMaterialStencil
    /// compares.
    /// </summary>
    public int stencilID;
    public CompareFunction compareFunction = CompareFunction.Always;
    public StencilOperation stencilOp;

    public StencilParameter(Material? material)
    {
        isSupportStencil = ParticleSystemStencilDriver.IsMaterialSupportStencil(material);
        // The flag stays false, and SetMaterialStencil then returns before it touches the
        // material.
        if (!isSupportStencil) return;
        // Materials hold these settings as floats, hence the casts here and back again when
        // writing.
        orgStencilID = (int)material!.GetFloat(StencilID_Name);
        orgCompareFunction = (CompareFunction)material.GetFloat(CompareFunction_Name);
        orgStencilOp = (StencilOperation)material.GetFloat(StencilOp_Name);
    }

    public void SetMaterialStencil(Material? material, int stencilID, CompareFunction compareFunction, StencilOperation stencilOp)
    {
        if (material == null || !isSupportStencil) return;
        // The assignment inside the call notes the value as it is written: setting 8 twice in a
        // row writes it once. The other two settings work alike, each on its own.
        if (this.stencilID != stencilID) material.SetFloat(StencilID_Name, this.stencilID = stencilID);
        if (this.compareFunction != compareFunction)
            material.SetFloat(CompareFunction_Name, (float)(this.compareFunction = compareFunction));
        if (this.stencilOp != stencilOp) material.SetFloat(StencilOp_Name, (float)(this.stencilOp = stencilOp));
    }
}
