namespace Ostra.Battle;

/// <summary>The one fade of the dim plane.</summary>
public class DimPlaneInfo
{
    public float costTime, duration = 0.2f, deltaTime = 1f / 60;
    public float targetAlpha, orgAlpha;
    public Routine? fade;
    /// <summary>Dark, or on the way there.</summary>
    public bool bEnabled;
    public DimPlaneConfig? dimPlaneConfig;
}
