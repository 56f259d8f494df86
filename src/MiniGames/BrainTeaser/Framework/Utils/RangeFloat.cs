namespace ryxTessolin.Plugins.Corvane.VemCore.Utils;

public struct RangeFloat(float min, float max)
{
    public float min = min, max = max;
}
