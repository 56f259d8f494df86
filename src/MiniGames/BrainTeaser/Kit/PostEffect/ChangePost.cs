/*
 * Draws the picture through a material made from the shader, with colour, radius and mask set anew
 * each time.
 */
namespace ryxTessolin.RovoveRidor02.Scripts.PostEffect;

/// <summary>Colours the picture outside of a round window, or where a mask says so.</summary>
public class ChangePost : PostEffectBase, IImageEffect
{
    public Shader? ChangeShader;
    public Color color;
    public float radius;
    public Texture? maskTex;
    /// <summary>The mask's tiling and offset.</summary>
    public Vector4 TillingAndOffset = Vector4.One;
    Material? _material;

    /// <summary>
    /// Each read runs the check and stores its result, so Rework reads it once and keeps it.
    /// </summary>
    public Material? material => _material = CheckShaderAndCreateMaterial(ChangeShader, _material);

    public void Rework(RenderTexture source, RenderTexture target)
    {
        if (material is { Alive: true } change)
        {
            change.SetColor("_Color", color);
            change.SetFloat("_Radius", radius);
            change.SetVector("_MaskTex_ST", TillingAndOffset);
            // Without a living mask the material keeps the texture it had.
            if (maskTex is { Alive: true } mask) change.SetTexture("_MaskTex", mask);
            World.Current.Graphics!.Copy(source, target, change);
        }
        else World.Current.Graphics!.Copy(source, target);
    }
}
