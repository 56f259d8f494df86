namespace Ostra.Battle;

using Sprites = SpriteMeshInstanceReflection;

/// <summary>One change to all of a card's parts of a kind. Masks are of object layers, of which the first 32 count.</summary>
public static class CardUtility
{
    const int equal = (int)CompareFunction.Equal, always = (int)CompareFunction.Always, anyBit = 255;

    /// <summary>By layer, while materials are copied.</summary>
    static readonly Dictionary<int, Material> temp = [];

    internal static bool IsOn(Component part, int mask) => (mask & 1 << part.SceneObject.Layer) != 0;

    // ---- place in the drawing order ----

    public static void GetMaxMinSortingOrder(Component[] sprites, ref int min, ref int max)
    {
        foreach (Component c in sprites)
        {
            int order = Sprites.GetSortingOrder(c);
            (min, max) = (Math.Min(min, order), Math.Max(max, order));
        }
    }

    public static void GetMaxMinSortingOrder(Renderer[] particles, ref int min, ref int max)
    {
        foreach (Renderer r in particles) (min, max) = (Math.Min(min, r.SortingOrder), Math.Max(max, r.SortingOrder));
    }

    public static void SetupSortingOrderOffset(Component[] sprites, int offset)
    {
        foreach (Component c in sprites) Sprites.SetSortingOrder(c, Sprites.GetSortingOrder(c) + offset);
    }

    public static void SetupSortingOrderOffset(Renderer[] particles, int offset)
    {
        foreach (Renderer r in particles) r.SortingOrder += offset;
    }

    public static void SetupSortingOrderOffsetForCombiner(Component[] combiners, int offset)
    {
        foreach (Component c in combiners)
            SkinnedMeshCombinerReflection.SetSortingOrder(c, SkinnedMeshCombinerReflection.GetSortingOrder(c) + offset);
    }

    public static void SetupSortingLayerID(Component[] sprites, int layerID)
    {
        foreach (Component c in sprites) Sprites.SetSortingLayerID(c, layerID);
    }

    public static void SetupSortingLayerID(Renderer[] renderers, int layerID)
    {
        foreach (Renderer r in renderers) r.SortingLayerNumber = layerID;
    }

    public static void SetupSortingLayerIDForCombiner(Component[] combiners, int layerID)
    {
        foreach (Component c in combiners) SkinnedMeshCombinerReflection.SetSortingLayerID(c, layerID);
    }

    // ---- what is shown ----

    /// <summary>Shows what is on the mask's layers and hides the rest.</summary>
    public static void SetupLayer(Component[] components, int mask)
    {
        foreach (Component c in components) Show(c, IsOn(c, mask));
    }

    /// <summary>Combined sprite meshes are shown by their combiner, never by themselves.</summary>
    public static void SetupLayerForSpriteMesh(Component[] sprites, int mask)
    {
        foreach (Component c in sprites) Show(c, IsOn(c, mask) && !Sprites.GetCombined(c));
    }

    /// <summary>Shows or hides what is on the mask's layers and leaves the rest.</summary>
    public static void SetLayerActive(Component[] components, bool enable, int mask)
    {
        foreach (Component c in components)
            if (IsOn(c, mask)) Show(c, enable);
    }

    public static void SetLayerActiveForSpriteMesh(Component[] sprite, bool enable, int mask)
    {
        foreach (Component c in sprite)
            if (IsOn(c, mask)) Show(c, enable && !Sprites.GetCombined(c));
    }

    static void Show(Component part, bool shown)
    {
        if (part.SceneObject.Active != shown) part.SceneObject.Active = shown;
    }

    // ---- materials ----

    /// <summary>Sprite meshes of one layer share one copy, made of the first one's material.</summary>
    public static void InstantiateMaterial(Component[] sprites, Dictionary<int, List<Material>> materials)
    {
        temp.Clear();
        foreach (Component c in sprites)
        {
            int layer = c.SceneObject.Layer;
            if (!temp.TryGetValue(layer, out Material? copy))
            {
                // Without a material the engine draws it with the plain one, which a cell has to cut as well.
                copy = Sprites.GetSharedMaterial(c) is { Alive: true } shared ? new(shared) : new(((Renderer)c).Material!);
                AddMaterial(layer, copy, materials);
                temp[layer] = copy;
            }
            Sprites.SetSharedMaterial(c, copy);
        }
    }

    public static void InstantiateMaterial(Renderer[] renderers, Dictionary<int, List<Material>> materials)
    {
        foreach (Renderer r in renderers)
            if (r.Material is { Alive: true } own) AddMaterial(r.SceneObject.Layer, own, materials);
    }

    public static void AddMaterial(int layer, Material mat, Dictionary<int, List<Material>> materials)
    {
        if (!materials.TryGetValue(layer, out List<Material>? list)) materials[layer] = list = [];
        list.Add(mat);
    }

    /// <summary>Draws only where the stencil holds these bits.</summary>
    public static void SetupStencil(List<Material> materials, int stencilID, int compareFunction)
    {
        foreach (Material m in materials) SetStencil(m, stencilID, stencilID, compareFunction);
    }

    public static void ClearStencil(List<Material> materials)
    {
        foreach (Material m in materials) SetStencil(m, 1, anyBit, always);
    }

    static void SetStencil(Material material, int stencilID, int readMask, int compareFunction)
    {
        material.SetInt("_Stencil", stencilID);
        material.SetInt("_StencilReadMask", readMask);
        material.SetInt("_StencilComp", compareFunction);
    }

    /// <summary>
    /// Gives sprite meshes whose material has the tag "ReplaceMask" a copy that is cut, on the mask's layers, or one that isn't.
    /// </summary>
    public static void SetupStencil(Component[] sprites, int stencilID, int mask, ref List<Material> maskedMat)
    {
        Material? cut = null, whole = null;
        foreach (Component c in sprites)
        {
            if (Sprites.GetSharedMaterial(c) is not { Alive: true } shared || !TakesPart(shared)) continue;
            bool masked = IsOn(c, mask);
            ref Material? copy = ref masked ? ref cut : ref whole;
            if (!copy)
            {
                copy = new(shared);
                copy.SetFloat("_Grayness", 0);
                if (masked) maskedMat.Add(copy);
                SetStencil(copy, masked ? stencilID : 1, masked ? stencilID : anyBit, masked ? equal : always);
            }
            Sprites.SetSharedMaterial(c, copy);
        }
    }

    public static void SetupStencil(Renderer[] particles, int stencilID, int mask, ref List<Material> maskedMat)
    {
        foreach (Renderer r in particles) SetupStencil(r, stencilID, mask, ref maskedMat);
    }

    public static void SetupStencil(MeshRenderer[] meshes, int stencilID, int mask, ref List<Material> maskedMat)
    {
        foreach (MeshRenderer r in meshes) SetupStencil(r, stencilID, mask, ref maskedMat);
    }

    public static void SetupStencil(Renderer render, int stencilID, int mask, ref List<Material> maskedMat)
    {
        if (render.SharedMaterial is not { Alive: true } shared || !TakesPart(shared)) return;
        Material own = render.Material!;
        if (IsOn(render, mask)) SetStencil(own, stencilID, stencilID, equal);
        else SetStencil(own, 1, anyBit, always);
        maskedMat.Add(own);
    }

    static bool TakesPart(Material material) => material.GetTag("ReplaceMask", "false") == "true";

    // ---- where a card stands in its bounds, for a scale, in the coordinates of a space ----

    public static Vector2 GetOffsetUpperRight(Bounds bound, CardConfig cardConfig, float scale, Transform space) =>
        Into(space, bound.Center + bound.Size / 2) - (cardConfig.center + cardConfig.size / 2) * scale;

    public static Vector2 GetOffsetLowerLeft(Bounds bound, CardConfig cardConfig, float scale, Transform space) =>
        Into(space, bound.Center - bound.Size / 2) - (cardConfig.center - cardConfig.size / 2) * scale;

    public static Vector2 GetOffsetMiddleCenter(Bounds bound, CardConfig cardConfig, float scale, Transform space) =>
        Into(space, bound.Center) - cardConfig.center * scale;

    public static Vector2 GetOffsetHeadCenter(Bounds bound, CardConfig cardConfig, float scale, Transform space) =>
        Into(space, bound.Center) - cardConfig.anchor * scale;

    /// <summary>The head in the middle, as far as the card still fills the bounds.</summary>
    public static Vector2 GetOffsetHeadCenterFixed(Bounds bound, CardConfig cardConfig, float scale, Transform space)
    {
        Vector2 head = GetOffsetHeadCenter(bound, cardConfig, scale, space), low = GetOffsetUpperRight(bound, cardConfig, scale, space),
            high = GetOffsetLowerLeft(bound, cardConfig, scale, space);
        return new(Fix(head.X, low.X, high.X), Fix(head.Y, low.Y, high.Y));

        static float Fix(float value, float low, float high) => value < low ? low : value > high ? high : value;
    }

    static Vector2 Into(Transform space, Vector3 point)
    {
        Vector3 p = space.InverseTransformPoint(point);
        return new(p.X, p.Y);
    }
}
