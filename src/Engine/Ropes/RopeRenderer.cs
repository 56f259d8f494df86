/*
 * Builds a closed tube mesh around a rope, in the object's local space, each time the rope raises
 * Shown. Build lays a smooth curve through the particles, writes rings of vertices along it with a
 * round cap at either end, and hands the arrays to the mesh. When the arrays are too short,
 * Reserve first makes larger ones and the triangles that join the rings. The arrays don't shrink,
 * so a shortened rope folds its spare rings into its end.
 */
namespace Engine;

/// <summary>
/// Shows the rope on its object, or the one above, as a smooth, round tube. The texture's width goes once around it, its height lies along
/// it; texture and rope stay together when it is taken in or let out.
/// </summary>
public sealed class RopeRenderer : MeshRenderer
{
    /// <summary>
    /// A ring has Sides + 1 vertices: the last lies on the first but carries the texture's other
    /// edge.
    /// </summary>
    const int Sides = 14, CapRings = 4;

    static readonly Vector2[] circle = 
        [.. Enumerable.Range(0, Sides + 1).Select(i => new Vector2(MathF.Cos(i * MathF.Tau / Sides), MathF.Sin(i * MathF.Tau / Sides)))];

    /// <summary>The length of rope that one picture of the texture covers.</summary>
    public float tileLength = 0.5f;
    /// <summary>Rings between two particles.</summary>
    public int smoothness = 2;

    Mesh? tube;
    RopeBody? rope;
    Vector3[] vertices = [], normals = [];
    Vector2[] uv = [];

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        rope = GetInParents<RopeBody>(true);
        if (rope == null)
        {
            Log.Error($"{SceneObject.Path}: there is no rope that this RopeRenderer could show");
            return;
        }
        rope.Shown += Build;
        // A resting rope may not raise Shown again, so one that already has particles is built at
        // once.
        if (rope.ParticleCount > 0) Build(rope);
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        if (rope != null) rope.Shown -= Build;
    }

    protected internal override void OnDestroyed()
    {
        base.OnDestroyed();
        DestroyNow(tube);
    }

    void Build(RopeBody body)
    {
        ReadOnlySpan<Vector3> way = body.Places;
        // Ten particles at smoothness 2 take 9 * 2 + 1 rings and 8 for the caps, 27 in all, or 405
        // vertices.
        int steps = Math.Clamp(smoothness, 1, 8), rings = (way.Length - 1) * steps + 1 + CapRings * 2;
        if (vertices.Length < rings * (Sides + 1)) Reserve(rings);
        if (tube == null) SharedMesh = tube = new() { Name = "rope" };

        Matrix4x4 toLocal = Transform.ToLocal;
        // The row's length is the scale from world to local along x: 0.5 for an object scaled
        // evenly by 2, which keeps the tube's radius in the world.
        float radius = body.Radius * new Vector3(toLocal.M11, toLocal.M12, toLocal.M13).Length();
        int at = 0;
        float along = body.Cut;
        Vector3 side = default, tangent = default, place = default;
        for (int i = 0; i < way.Length; i++)
        {
            Vector3 p1 = way[i], p2 = way[Math.Min(i + 1, way.Length - 1)];
            Vector3 p0 = i > 0 ? way[i - 1] : p1 * 2 - p2, p3 = i + 2 < way.Length ? way[i + 2] : p2 * 2 - p1;
            Vector3 sideHere = body.SideAt(i), sideNext = body.SideAt(Math.Min(i + 1, way.Length - 1));
            float length = body.LengthAt(i);
            for (int n = 0; n < (i + 1 < way.Length ? steps : 1); n++)
            {
                float t = n / (float)steps;
                place = Vector3.Transform(Curve(p0, p1, p2, p3, t), toLocal);
                Vector3 direction = i + 1 < way.Length ? Slope(p0, p1, p2, p3, t) : p1 - p0;
                if (direction.LengthSquared() > 1e-12f) tangent = Vector3.Normalize(Vector3.TransformNormal(direction, toLocal));
                else if (tangent == default) tangent = -Vector3.UnitY;
                side = Vector3.TransformNormal(Vector3.Lerp(sideHere, sideNext, t), toLocal);
                // The first cap needs the place, tangent and side of the first particle, so it
                // can't come before the loop.
                if (at == 0) Cap(-1);
                Ring(place, 1, 0, along + length * t);
            }
            along += length;
        }
        Cap(1);
        // The triangles still use the spare vertices, so these must not keep a longer rope's
        // places; with width 0 their triangles have no area.
        for (int ring = at / (Sides + 1); at < vertices.Length; ring++) Ring(place, 0, 1, along); // what is left over lies in the tip

        (tube.Vertices, tube.Normals, tube.UV) = (vertices, normals, uv);

        void Cap(int end)
        {
            for (int n = 0; n < CapRings; n++)
            {
                // The start runs from its tip at 90 degrees to 22.5, the end from 22.5 to 90; the
                // ring at 0 is the tube's own.
                float angle = (end > 0 ? n + 1 : CapRings - n) * MathF.PI / 2 / CapRings, out1 = MathF.Sin(angle) * end;
                Ring(place + tangent * (radius * out1), MathF.Cos(angle), out1, along + out1 * radius);
            }
        }

        void Ring(Vector3 center, float width, float lean, float v)
        {
            // Without its part along the tangent, side gives a ring square to the rope. If nothing
            // is left, an axis well away from the tangent replaces it.
            Vector3 x = side - tangent * Vector3.Dot(side, tangent);
            if (x.LengthSquared() < 1e-8f) x = Vector3.Cross(tangent, MathF.Abs(tangent.X) < 0.7f ? Vector3.UnitX : Vector3.UnitY);
            x = Vector3.Normalize(x);
            Vector3 y = Vector3.Cross(tangent, x);
            for (int k = 0; k <= Sides; k++, at++)
            {
                Vector3 outwards = x * circle[k].X + y * circle[k].Y;
                vertices[at] = center + outwards * (radius * width);
                normals[at] = outwards * width + tangent * lean;
                uv[at] = new(k / (float)Sides, v / tileLength);
            }
        }

        static Vector3 Curve(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) =>
            b + (c - a + (a * 2 - b * 5 + c * 4 - d + (b * 3 - a - c * 3 + d) * t) * t) * (t * 0.5f);

        static Vector3 Slope(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) =>
            (c - a) * 0.5f + (a * 2 - b * 5 + c * 4 - d) * t + (b * 3 - a - c * 3 + d) * (1.5f * t * t);
    }

    /// <summary>
    /// The triangles depend on the number of rings alone, so they are made here and not at each
    /// Build.
    /// </summary>
    void Reserve(int rings)
    {
        int count = rings * (Sides + 1);
        (vertices, normals, uv) = (new Vector3[count], new Vector3[count], new Vector2[count]);
        int[] triangles = new int[(rings - 1) * Sides * 6];
        for (int ring = 0, at = 0; ring < rings - 1; ring++)
            for (int k = 0; k < Sides; k++)
            {
                int a = ring * (Sides + 1) + k, b = a + Sides + 1;
                (triangles[at++], triangles[at++], triangles[at++]) = (a, a + 1, b);
                (triangles[at++], triangles[at++], triangles[at++]) = (a + 1, b + 1, b);
            }
        if (tube == null) SharedMesh = tube = new() { Name = "rope" };
        (tube.Vertices, tube.Triangles) = (vertices, triangles);
    }
}
