namespace Ostra.Battle;

/// <summary>How dark the dim plane becomes, and how fast. It stands beside its renderer.</summary>
public class DimPlaneConfig : Component
{
    public Color initColor = new(0, 0, 0, 0);
    public float maxAlpha = 0.75f, minAlpha;
    public float fadeDuration = 0.2f;
    /// <summary>Seconds that a fade goes on in each frame, at the game's normal speed.</summary>
    public float deltaTime = 1f / 60;
}
