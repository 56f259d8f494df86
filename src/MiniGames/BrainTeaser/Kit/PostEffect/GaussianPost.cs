/*
 * Blurs in three rounds between two rented textures, scaled down by DownSample: pass 0 draws from
 * one to the other and pass 1 back again, so that each round ends in the texture that is copied to
 * the target.
 */
namespace ryxTessolin.RovoveRidor02.Scripts.PostEffect;

/// <summary>Blurs the picture.</summary>
public class GaussianPost : PostEffectBase, IImageEffect
{
    /// <summary>Its first pass blurs along one axis, the second along the other.</summary>
    public Shader? gaussianShader;
    public float BlurSize = 1;
    /// <summary>By how much the picture is made smaller meanwhile.</summary>
    public int DownSample = 2;
    Material? _material;

    public Material? material => _material = CheckShaderAndCreateMaterial(gaussianShader, _material);

    public void Rework(RenderTexture source, RenderTexture target)
    {
        Graphics device = World.Current.Graphics!;
        // Without a usable material the target still needs a picture, so it gets the source
        // unchanged.
        if (material is not { Alive: true } blur)
        {
            device.Copy(source, target);
            return;
        }
        // With no blur the full size stays, since shrinking alone would coarsen the picture.
        int part = BlurSize == 0 ? 1 : Math.Max(DownSample, 1);
        int width = Math.Max(source.Width / part, 1), height = Math.Max(source.Height / part, 1);
        RenderTexture one = RenderTexture.Rent(width, height), other = RenderTexture.Rent(width, height);
        device.Copy(source, one);
        for (int i = 0; i < 3; i++)
        {
            // Widens with each round: a BlurSize of 1 gives 1, 1.6 and 2.2.
            blur.SetFloat("_BlurSize", BlurSize + i * 0.6f);
            device.Copy(one, other, blur, 0);
            device.Copy(other, one, blur, 1);
        }
        device.Copy(one, target);
        one.Release();
        other.Release();
    }
}
