/*
 * Looks a material up by place or name through materialDic and assigns it to each renderer in the
 * list.
 */
namespace ryx.MiniGameBase;

/// <summary>Gives one of several materials to all of its renderers.</summary>
public class MaterialSwitcher : Component
{
    public List<Material> materials = [];
    public List<Renderer> renderers = [];

    readonly Shelf<Material> materialDic = new("");

    public void SwitchByIndex(int index) => SwitchAllRender(materialDic.At(materials, index));
    public void SwitchByName(string name) => SwitchAllRender(materialDic.Named(materials, name));

    public void SwitchAllRender(Material? material)
    {
        // If no material was found, the renderers keep the one they have.
        if (material == null) return;
        foreach (Renderer renderer in renderers)
            if (renderer) renderer.Material = material;
    }
}
