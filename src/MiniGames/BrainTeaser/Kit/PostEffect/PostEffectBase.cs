namespace ryxTessolin.RovoveRidor02.Scripts.PostEffect;

/// <summary>Reworks the finished picture of the camera that it stands beside.</summary>
public abstract class PostEffectBase : Component
{
    /// <summary>The material that was made before, as long as it fits. None if the device can't draw with the shader.</summary>
    protected static Material? CheckShaderAndCreateMaterial(Shader? shader, Material? material) =>
        shader is not { Alive: true, Supported: true } ? null
        : material is { Alive: true } && material.Shader == shader ? material : new(shader);
}
