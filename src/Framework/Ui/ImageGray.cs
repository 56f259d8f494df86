/*
 * Puts the grey material on an image or a renderer of its object and takes it off again. Each
 * component is looked up on first use and kept; the renderer methods return false if there is
 * none.
 */
namespace Ostra.UI;

/// <summary>Switches what is on its object to a grey material, and back.</summary>
public class ImageGray : Component
{
    public Material? grayMaterial, normalMaterial;

    Image? image;
    MeshRenderer? meshRenderer;
    SkinnedMeshRenderer? skinnedMeshRenderer;
    Renderer? renderer;

    public void SetEnable(bool enable)
    {
        // Off means no material of its own here, whereas renderers get normalMaterial.
        if ((image = Find(image)) != null) image.Material = enable ? grayMaterial : null;
    }

    public bool SetMeshGrayEnable(bool enable) => Switch(meshRenderer = Find(meshRenderer), enable);
    public bool SetSkinnedMeshGrayEnable(bool enable) => Switch(skinnedMeshRenderer = Find(skinnedMeshRenderer), enable);
    public bool SetRendererGrayEnable(bool enable) => Switch(renderer = Find(renderer), enable);
    public void SetSpriteGrayEnable(bool enable) => SetRendererGrayEnable(enable);

    /// <summary>
    /// While nothing has been found, each call looks again.
    /// </summary>
    T? Find<T>(T? known) where T : Component => known != null ? known : Get<T>();

    bool Switch(Renderer? target, bool enable)
    {
        if (target == null) return false;
        target.Material = enable ? grayMaterial : normalMaterial;
        return true;
    }
}
