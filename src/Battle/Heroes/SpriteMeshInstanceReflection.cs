/*
 * Gives callers that hold a sprite mesh or a mesh combiner only as a plain object typed access to
 * it. Each accessor casts its argument and reads or writes one property directly on it, so nothing
 * is kept between calls and the two classes share no state.
 */
namespace Ostra.Battle;

/// <summary>How cards and scripts reach sprite meshes.</summary>
public static class SpriteMeshInstanceReflection
{
    /// <summary>
    /// What is passed to the accessors below must be of this type or derived from it. Another type
    /// throws InvalidCastException, and null throws NullReferenceException when the property is
    /// reached.
    /// </summary>
    public static Type type = typeof(SpriteMeshInstance);

    public static Material? GetSharedMaterial(object obj) => ((SpriteMeshInstance)obj).SharedMaterial;
    public static void SetSharedMaterial(object obj, Material? mat) => ((SpriteMeshInstance)obj).SharedMaterial = mat;
    public static int GetSortingOrder(object obj) => ((SpriteMeshInstance)obj).SortingOrder;
    public static void SetSortingOrder(object obj, int order) => ((SpriteMeshInstance)obj).SortingOrder = order;
    /// <summary>
    /// The ID is the value of SortingLayerNumber, so what is read here can be handed back to
    /// SetSortingLayerID unchanged.
    /// </summary>
    public static int GetSortingLayerID(object obj) => ((SpriteMeshInstance)obj).SortingLayerNumber;
    public static void SetSortingLayerID(object obj, int layerID) => ((SpriteMeshInstance)obj).SortingLayerNumber = layerID;
    public static Color GetColor(object obj) => ((SpriteMeshInstance)obj).Color;
    public static void SetColor(object obj, Color color) => ((SpriteMeshInstance)obj).Color = color;
    public static bool GetCombined(object obj) => ((SpriteMeshInstance)obj).Combined;
    public static void SetCombined(object obj, bool combined) => ((SpriteMeshInstance)obj).Combined = combined;
}

/// <summary>How cards and scripts reach what shows several sprite meshes as one.</summary>
public static class SkinnedMeshCombinerReflection
{
    public static Type type = typeof(SkinnedMeshCombiner);

    public static int GetSortingOrder(object obj) => ((SkinnedMeshCombiner)obj).SortingOrder;
    public static void SetSortingOrder(object obj, int order) => ((SkinnedMeshCombiner)obj).SortingOrder = order;
    public static int GetSortingLayerID(object obj) => ((SkinnedMeshCombiner)obj).SortingLayerNumber;
    public static void SetSortingLayerID(object obj, int layerID) => ((SkinnedMeshCombiner)obj).SortingLayerNumber = layerID;
}
