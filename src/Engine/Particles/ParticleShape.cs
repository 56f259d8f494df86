namespace Engine;

public enum ParticleForm
{
    Point,
    /// <summary>From a disc upwards, spreading to the sides; with no angle a column.</summary>
    Cone,
    /// <summary>From a ball outwards.</summary>
    Sphere,
    /// <summary>From a disc in the object's x-y plane outwards, as flat things need it.</summary>
    Circle,
    /// <summary>From anywhere in a box upwards.</summary>
    Box,
}

/// <summary>Where particles begin and which way they go, in the coordinates of their object; up is its y axis.</summary>
[Authored]
public sealed class ParticleShape
{
    public ParticleForm form = ParticleForm.Cone;
    /// <summary>Between the axis of a cone and its side, in degrees.</summary>
    public float angle = 25;
    public float radius = 0.5f;
    /// <summary>Of a box.</summary>
    public Vector3 size = Vector3.One;
    /// <summary>Only the surface of a ball, or the edge of a disc, gives particles.</summary>
    public bool hollow;

    internal void Choose(RandomSource random, out Vector3 place, out Vector3 direction)
    {
        (place, direction) = (default, Vector3.UnitY);
        switch (form)
        {
            case ParticleForm.Cone:
                Vector2 disc = Disc(random);
                (float sin, float cos) = MathF.SinCos(angle * Angles.ToRadians * disc.Length());
                Vector2 side = disc == default ? default : Vector2.Normalize(disc) * sin;
                (place, direction) = (new Vector3(disc.X, 0, disc.Y) * radius, new(side.X, cos, side.Y));
                break;
            case ParticleForm.Sphere:
                direction = random.OnSphere();
                place = direction * (radius * (hollow ? 1 : MathF.Cbrt(random.Value)));
                break;
            case ParticleForm.Circle:
                Vector2 flat = Disc(random);
                direction = flat == default ? Vector3.UnitY : Vector3.Normalize(new(flat, 0));
                place = new Vector3(flat, 0) * radius;
                break;
            case ParticleForm.Box:
                place = new Vector3(random.Value - 0.5f, random.Value - 0.5f, random.Value - 0.5f) * size;
                break;
        }
    }

    Vector2 Disc(RandomSource random)
    {
        if (!hollow) return random.InsideCircle();
        (float sin, float cos) = MathF.SinCos(random.Value * MathF.Tau);
        return new(cos, sin);
    }
}
