namespace VelkorEnter;

/// <summary>For making levels: brings a thing into line with others that lie so far apart.</summary>
public class objRank : Component
{
    public float dist = 2.5f;

    public void Rank() => Transform.LocalPosition = Transform.LocalPosition with { Z = Nearest(Transform.LocalPosition.Z, dist) };

    public static float Nearest(float z, float dist) => dist > 0 ? MathF.Round(z / dist) * dist : z;
}
