/*
 * Drives a shader's material: creation picks the material and hands it texture and speed, each
 * update passes on the object's Z scale as the length, and destruction destroys it.
 */
namespace ryx.Hexwold;

/// <summary>Stripes that flow along a route, as long as its object.</summary>
public class Route : Component
{
    [Runtime] public Material? mat;
    public Shader? shader;
    public Texture? tex;
    public float flowSpeed = 12;
    public float alpha = 1;
    public Color color;
    [Runtime] public float lengthScale;

    protected override void OnCreated()
    {
        // Without a shader no material is set up here, and the later calls skip a null one.
        if (!shader) return;
        if (Get<MeshRenderer>() is { Alive: true, SharedMaterial: { Alive: true } } renderer) (mat = renderer.Material!).Shader = shader;
        else mat = new(shader);
        // Texture and speed are handed over once; changing the fields afterwards doesn't reach the
        // material.
        mat.SetTexture("_MainTex", tex);
        mat.SetFloat("_FlowSpeed", flowSpeed);
    }

    protected override void OnDestroyed() => DestroyNow(mat);

    protected override void OnUpdate()
    {
        lengthScale = Transform.LocalScale.Z;
        if (mat) mat.SetFloat("_LengthScale", lengthScale);
    }

    /// <summary>The colour of the side that the route belongs to.</summary>
    public void SetCamp(float color_r, float color_g, float color_b, float color_a)
    {
        if (mat) mat.SetColor("_CampColor", new(color_r, color_g, color_b, color_a));
    }
}
