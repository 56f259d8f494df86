namespace Engine;

/// <summary>Base of all that shows an object in the world.</summary>
public abstract class Renderer : Component, IDrawn
{
    [Authored] string sortingLayer = "Default";
    [Authored] Material?[] materials = [];
    Material?[]? own; // copies that belong to this renderer and die with it
    PropertyBlock? properties;
    string? resolvedLayer; // the name that sortingNumber was looked up for
    int sortingNumber, lightmap = -1, drawnIn = -1;
    Vector4 lightmapArea = new(1, 1, 0, 0);

    /// <summary>The name of the layer, from the content's settings.</summary>
    public string SortingLayer { get => sortingLayer; set => sortingLayer = value; }

    /// <summary>The layer's place in the drawing order, 0 for "Default".</summary>
    public int SortingLayerNumber
    {
        get
        {
            if (!ReferenceEquals(resolvedLayer, sortingLayer))
                (resolvedLayer, sortingNumber) = (sortingLayer, World.Current.Drawing.Layers.SortingNumber(sortingLayer));
            return sortingNumber;
        }
        set => sortingLayer = World.Current.Drawing.Layers.SortingName(value);
    }

    /// <summary>Within the layer; the highest is drawn last.</summary>
    [Authored] public int SortingOrder { get; set; }

    // ---- materials ----

    /// <summary>
    /// The renderer's own material: the first request copies the shared one, and from then on both names give the copy.
    /// </summary>
    public Material? Material { get => Own(0); set => SharedMaterial = value; }

    /// <summary>The material as it may serve other renderers too.</summary>
    public Material? SharedMaterial
    {
        get => materials.Length > 0 ? materials[0] : null;
        set
        {
            if (materials.Length == 0) materials = [value];
            else materials[0] = value;
        }
    }

    /// <summary>Own copies of all materials, like <see cref="Material"/>.</summary>
    public Material?[] Materials
    {
        get
        {
            for (int i = 0; i < materials.Length; i++) Own(i);
            return [.. materials];
        }
        set => SharedMaterials = value;
    }

    public Material?[] SharedMaterials { get => [.. materials]; set => materials = [.. value]; }

    internal ReadOnlySpan<Material?> MaterialSpan => materials;

    Material? Own(int i)
    {
        if (i >= materials.Length)
        {
            if (i > 0) return null;
            materials = [DefaultMaterial];
        }
        if (materials[i] is not { dead: false } shared) return null;
        if (own is not null && Array.IndexOf(own, shared) >= 0) return shared;
        Material copy = new(shared) { OwnedByRenderer = true };
        own = [.. own ?? [], copy];
        return materials[i] = copy;
    }

    private protected virtual Material DefaultMaterial => World.Current.Drawing.DefaultMaterial;

    /// <summary>Values for this renderer alone, in place of its materials'. A changed block is set again to take effect.</summary>
    public void SetProperties(PropertyBlock? block)
    {
        if (block is null) properties = null;
        else (properties ??= new()).CopyFrom(block);
    }

    /// <summary>Fills a block with the values set so far.</summary>
    public void GetProperties(PropertyBlock into)
    {
        if (properties is null) into.Clear();
        else into.CopyFrom(properties);
    }

    /// <summary>Which of <see cref="Drawing.Lightmaps"/> lies on the surface, -1 for none.</summary>
    public int LightmapIndex
    {
        get => lightmap;
        set
        {
            lightmap = value;
            if (value < 0) properties?.SetFloat(lightmapOnId, 0);
        }
    }

    /// <summary>Where on it: scale in x and y, offset in z and w.</summary>
    public Vector4 LightmapArea { get => lightmapArea; set { lightmapArea = value; } }

    // ---- place ----

    /// <summary>The box around what is shown, in the object's coordinates. Flat things have a little depth.</summary>
    public abstract Bounds LocalBounds { get; }

    /// <summary>The box in the world, along its axes.</summary>
    public virtual Bounds Bounds => LocalBounds.Transformed(Transform.ToWorld);

    /// <summary>Whether a camera saw it in the last frame that was drawn.</summary>
    public bool Visible => drawnIn >= Clock.Frame - 1;

    // ---- drawing ----

    void IDrawn.Draw(DrawList list)
    {
        if (list.OverScreen != OverScreen || !list.SeesAllLayers && !list.Sees(SceneObject.Layer)) return;
        Draw(list);
    }

    /// <summary>Whether it belongs to what lies over the screen, not to what cameras see.</summary>
    private protected virtual bool OverScreen => false;

    /// <summary>Adds what a camera sees of this; <see cref="AddItem"/> fills in all that renderers share.</summary>
    protected abstract void Draw(DrawList list);

    protected ref DrawItem AddItem(DrawList list, Vector3 center, int material = 0)
    {
        NoteDrawn();
        ref DrawItem item = ref list.Add();
        item.SortingLayer = SortingLayerNumber;
        item.SortingOrder = SortingOrder;
        item.Distance = list.DistanceTo(center);
        item.Material = material < materials.Length ? materials[material] : null;
        item.Properties = CurrentProperties;
        item.Space = Transform;
        return ref item;
    }

    private protected void NoteDrawn() => drawnIn = Clock.Frame;
    private protected PropertyBlock? CurrentProperties => lightmap >= 0 ? WithLightmap() : properties;

    PropertyBlock WithLightmap()
    {
        properties ??= new();
        Drawing drawing = World.Current.Drawing;
        Lightmap? baked = lightmap < drawing.Lightmaps.Count ? drawing.Lightmaps[lightmap] : null;
        Texture? direction = drawing.LightmapMode == LightmapMode.CombinedDirectional ? baked?.direction : null;
        properties.SetTexture(lightmapId, baked?.color);
        properties.SetTexture(lightmapDirectionId, direction);
        properties.SetVector(lightmapAreaId, lightmapArea);
        properties.SetFloat(lightmapOnId, baked is null ? 0 : direction ? 2 : 1);
        return properties;
    }

    static readonly int lightmapId = PropertySet.IdOf("_Lightmap"), lightmapAreaId = PropertySet.IdOf("_Lightmap_ST"),
        lightmapOnId = PropertySet.IdOf("_LightmapOn"), lightmapDirectionId = PropertySet.IdOf("_LightmapDirection");

    // ---- life ----

    protected internal override void OnCreated()
    {
        // A copied renderer takes over the look, but not the material that dies with the other one.
        for (int i = 0; i < materials.Length; i++)
            if (materials[i] is { OwnedByRenderer: true }) Own(i);
    }

    protected internal override void OnEnabled() => World.Current.Drawing.Add(this);
    protected internal override void OnDisabled() => World.Current.Drawing.Remove(this);

    protected internal override void OnDestroyed()
    {
        foreach (Material? m in own ?? []) DestroyNow(m);
    }
}
