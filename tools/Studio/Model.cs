using static System.FormattableString;

namespace ContentBuilder;

/// <summary>A ring of <see cref="Model.Loft"/>: its height, its radii aside and forwards, and how far its middle is off.</summary>
/// <param name="Color">The colour from here upwards.</param>
public readonly record struct Ring(float Up, float Side, float Depth, float Forward = 0, float Aside = 0, Color? Color = null);

/// <summary>A joint about which a part of a mesh turns.</summary>
/// <param name="Yaw">Degrees about the upright axis by which it is turned at rest.</param>
public readonly record struct Bone(Vector3 Place, float Yaw = 0);

/// <summary>
/// A mesh put together from simple solids, each in a colour of its own. Where it has <see cref="Bones"/>, what is added hangs on those
/// that <see cref="Follow(int)"/> named last.
/// </summary>
public sealed class Model
{
    readonly List<Vector3> vertices = [], normals = [];
    readonly List<Vector2> uv = [];
    readonly List<Color> colors = [];
    readonly List<int> triangles = [];
    readonly List<(int Bone, int Next, float Share)> weights = [];
    Matrix4x4 frame = Matrix4x4.Identity;
    int[] chain = [0];
    float softness = 1;

    public List<Bone> Bones { get; } = [];

    public int VertexCount => vertices.Count;

    /// <summary>
    /// What is added from here on is meant from this place, turned about the upright axis. Without values all is as before.
    /// </summary>
    public Model Place(Vector3 at, float yaw = 0, float scale = 1)
    {
        frame = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(Angles.ToRotation(0, yaw,
            0)) * Matrix4x4.CreateTranslation(at);
        return this;
    }

    /// <summary>Adds all that another model is made of.</summary>
    public Model Add(Model other)
    {
        int first = vertices.Count;
        for (int i = 0; i < other.vertices.Count; i++) Add(other.vertices[i], other.normals[i], other.colors[i]);
        triangles.AddRange(other.triangles.Select(corner => corner + first));
        return this;
    }

    /// <summary>What is added from here on is carried by this bone.</summary>
    public Model Follow(int bone) => Follow(1, bone);

    /// <summary>What is added from here on bends along bones that hang on one another.</summary>
    /// <param name="softness">How far before and behind a joint the bend reaches.</param>
    public Model Follow(float softness, params int[] bones)
    {
        (this.softness, chain) = (softness, bones);
        return this;
    }

    /// <summary>What a line makes that goes around the upright axis of a point: outside from below upwards, on top inwards.</summary>
    /// <param name="line">Distances from the axis, and heights.</param>
    public Model Turned(Vector3 at, Color color, int sides, params ReadOnlySpan<(float Out, float Up)> line)
    {
        for (int i = 1; i < line.Length; i++)
        {
            (float fromOut, float fromUp) = line[i - 1];
            (float toOut, float toUp) = line[i];
            Vector2 outwards = Vector2.Normalize(new(toUp - fromUp, fromOut - toOut));
            int first = vertices.Count;
            for (int n = 0; n <= sides; n++)
            {
                (float sin, float cos) = MathF.SinCos(n * MathF.Tau / sides);
                Add(at + new Vector3(cos * fromOut, fromUp, sin * fromOut), new(cos * outwards.X, outwards.Y, sin * outwards.X), color);
                Add(at + new Vector3(cos * toOut, toUp, sin * toOut), new(cos * outwards.X, outwards.Y, sin * outwards.X), color);
            }
            for (int n = 0; n < sides; n++) Side(first + n * 2, 2);
        }
        return this;
    }

    /// <summary>
    /// A round skin over level rings, from below upwards. Rings without width close it; one that is given twice makes an edge.
    /// </summary>
    public Model Loft(Vector3 at, Color color, int sides, params ReadOnlySpan<Ring> rings)
    {
        int below = -1; // the first vertex of the ring that the next one is joined to
        for (int i = 0; i < rings.Length; i++)
        {
            Ring ring = rings[i], before = rings[Math.Max(i - 1, 0)], next = rings[Math.Min(i + 1, rings.Length - 1)];
            bool joined = i > 0 && ring with { Color = null } != before with { Color = null };
            if (joined)
            {
                int first = AddRing(ring, before, next);
                Join(below, first);
                below = first;
            }
            if (joined && (ring.Color ?? color) == color || i == rings.Length - 1) continue;
            color = ring.Color ?? color;
            below = AddRing(ring, before, next);
        }
        return this;

        int AddRing(Ring ring, Ring before, Ring next)
        {
            int first = vertices.Count;
            if (ring is { Side: 0, Depth: 0 })
            {
                Add(at + new Vector3(ring.Aside, ring.Up, ring.Forward), new(0, ring == before ? -1 : 1, 0), color);
                return first;
            }
            for (int n = 0; n < sides; n++)
            {
                (float sin, float cos) = MathF.SinCos((n + 0.5f) * MathF.Tau / sides);
                Vector3 normal = Vector3.Cross(Point(next) - Point(before), new(-sin * ring.Side, 0, cos * ring.Depth));
                Add(at + Point(ring), normal == default ? Vector3.UnitY : Vector3.Normalize(normal), color);

                Vector3 Point(Ring r) => new(r.Aside + cos * r.Side, r.Up, r.Forward + sin * r.Depth);
            }
            return first;
        }

        void Join(int lower, int upper)
        {
            int lowers = upper - lower, uppers = vertices.Count - upper;
            for (int n = 0; n < sides; n++)
            {
                int a = lower + n % lowers, b = lower + (n + 1) % lowers, c = upper + n % uppers, d = upper + (n + 1) % uppers;
                if (c != d) triangles.AddRange([a, c, d]);
                if (a != b) triangles.AddRange([a, d, b]);
            }
        }
    }

    /// <summary>A flat round spot, such as an eye.</summary>
    public Model Spot(Vector3 at, Vector3 facing, float width, float height, Color color, int sides = 7)
    {
        Vector3 normal = Vector3.Normalize(facing), above = MathF.Abs(normal.Y) > 0.999f ? Vector3.UnitZ : Vector3.UnitY,
            aside = Vector3.Normalize(Vector3.Cross(above, normal)),
            up = Vector3.Cross(normal, aside);
        int first = vertices.Count;
        for (int n = 0; n < sides; n++)
        {
            (float sin, float cos) = MathF.SinCos(n * MathF.Tau / sides);
            Add(at + (up * cos * height + aside * sin * width) / 2, normal, color);
            if (n > 1) triangles.AddRange([first, first + n, first + n - 1]);
        }
        return this;
    }

    /// <summary>A stripe on something round, such as a mouth: widest in the middle.</summary>
    /// <param name="at">The middle of what is round.</param>
    /// <param name="points">From there.</param>
    public Model Stripe(Vector3 at, float width, Color color, params ReadOnlySpan<Vector3> points)
    {
        int first = vertices.Count;
        for (int i = 0; i < points.Length; i++)
        {
            Vector3 normal = Vector3.Normalize(points[i]), way = points[Math.Min(i + 1, points.Length - 1)] - points[Math.Max(i - 1, 0)];
            Vector3 aside = Vector3.Normalize(Vector3.Cross(normal, way)) * width * (i == 0 || i == points.Length - 1 ? 0.25f : 0.5f);
            Add(at + points[i] + aside, normal, color);
            Add(at + points[i] - aside, normal, color);
            int corner = first + i * 2;
            if (i > 0) triangles.AddRange([corner - 2, corner - 1, corner, corner - 1, corner + 1, corner]);
        }
        return this;
    }

    /// <summary>As <see cref="Turned"/>, but about an axis in any direction.</summary>
    /// <param name="line">Distances from the axis, and how far along it.</param>
    public Model Rod(Vector3 from, Vector3 way, Color color, int sides, params ReadOnlySpan<(float Out, float Along)> line)
    {
        way = Vector3.Normalize(way);
        Vector3 x = Vector3.Normalize(Vector3.Cross(MathF.Abs(way.Y) > 0.8f ? Vector3.UnitZ : Vector3.UnitY, way)),
            y = Vector3.Cross(way, x);
        int first = vertices.Count;
        for (int n = 0; n <= sides; n++)
        {
            (float sin, float cos) = MathF.SinCos(n * MathF.Tau / sides);
            Vector3 out_ = x * sin + y * cos;
            for (int i = 0; i < line.Length; i++)
            {
                (float away, float along) = line[i];
                (float Out, float Along) before = line[Math.Max(i - 1, 0)], next = line[Math.Min(i + 1, line.Length - 1)];
                Vector3 normal = out_ * (next.Along - before.Along) - way * (next.Out - before.Out);
                Add(from + out_ * away + way * along, Vector3.Normalize(normal), color);
            }
        }
        for (int n = 0; n < sides; n++)
            for (int i = 0; i < line.Length - 1; i++) Side(first + n * line.Length + i, line.Length);
        return this;
    }

    /// <summary>A bar with four edges between two points.</summary>
    /// <param name="width">From its middle to an edge.</param>
    /// <param name="depth">Across, if it is flat.</param>
    /// <param name="end">The width at the other end, if that is another.</param>
    public Model Bar(Vector3 from, Vector3 to, float width, Color color, float depth = 0, float end = -1, bool pointed = false)
    {
        Vector3 way = Vector3.Normalize(to - from), y = MathF.Abs(way.Y) > 0.8f ? Vector3.UnitZ : Vector3.UnitY;
        Vector3 x = Vector3.Normalize(Vector3.Cross(y, way));
        y = Vector3.Cross(way, x);
        if (depth == 0) depth = width;
        float wide = end < 0 ? 1 : end / width;
        Vector3[] square = [y * width, x * depth, -y * width, -x * depth];
        Vector3 shoulder = pointed ? Vector3.Lerp(from, to, 0.75f) : to;
        for (int n = 0; n < 4; n++)
        {
            Vector3 a = square[n], b = square[(n + 1) % 4], normal = Vector3.Normalize(Vector3.Cross(way, b - a));
            if (Vector3.Dot(normal, a + b) < 0) normal = -normal;
            int first = vertices.Count;
            foreach (Vector3 corner in (ReadOnlySpan<Vector3>)[from + a, shoulder + a * wide, shoulder + b * wide, from + b]) Add(corner,
                normal, color);
            if (pointed) Add(to, normal, color);
            triangles.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
            if (pointed) triangles.AddRange([first + 1, first + 4, first + 2]);
        }
        if (pointed) return this;
        int lid = vertices.Count;
        foreach (Vector3 corner in square) Add(to + corner * wide, way, color);
        triangles.AddRange([lid, lid + 2, lid + 1, lid, lid + 3, lid + 2]);
        return this;
    }

    /// <summary>A round plate with a rim and a boss, such as a shield.</summary>
    public Model Plate(Vector3 at, Vector3 facing, float radius, float depth, int sides, Color color, Color rim)
    {
        Vector3 x = Vector3.Normalize(Vector3.Cross(MathF.Abs(facing.Y) > 0.8f ? Vector3.UnitZ : Vector3.UnitY, facing)),
            y = Vector3.Cross(facing, x);
        int first = vertices.Count;
        Add(at + facing * depth, facing, rim);
        foreach ((float out_, float up, Color tone) in (ReadOnlySpan<(float, float, Color)>)[(0.25f, 0.85f, rim), (0.25f, 0.85f, color),
            (0.82f, 0.3f, color), (0.82f, 0.3f, rim), (1, 0, rim)])
            for (int n = 0; n < sides; n++)
            {
                (float sin, float cos) = MathF.SinCos(n * MathF.Tau / sides);
                Vector3 aside = x * cos + y * sin;
                Add(at + aside * radius * out_ + facing * depth * up, Vector3.Normalize(facing + aside * out_ * 0.6f), tone);
            }
        for (int n = 0; n < sides; n++)
        {
            int next = (n + 1) % sides;
            triangles.AddRange([first, first + 1 + n, first + 1 + next]);
            foreach (int ring in (ReadOnlySpan<int>)[1, 3])
            {
                int a = first + 1 + ring * sides;
                triangles.AddRange([a + n, a + sides + n, a + next, a + next, a + sides + n, a + sides + next]);
            }
        }
        Vector3[] back = new Vector3[sides];
        for (int n = 0; n < sides; n++)
        {
            (float sin, float cos) = MathF.SinCos(n * MathF.Tau / sides);
            back[^(n + 1)] = at + (x * cos + y * sin) * radius;
        }
        return Face(rim, back);
    }

    public Model Ball(Vector3 at, Vector3 radii, Color color, int sides = 14)
    {
        int first = vertices.Count, rings = sides / 2;
        for (int n = 0; n <= sides; n++)
            for (int ring = 0; ring <= rings; ring++)
            {
                (float sin, float cos) = MathF.SinCos(n * MathF.Tau / sides);
                (float away, float down) = MathF.SinCos(ring * MathF.PI / rings);
                Vector3 p = new(cos * away, -down, sin * away);
                Add(at + p * radii, Vector3.Normalize(p / radii), color);
            }
        for (int n = 0; n < sides; n++)
            for (int ring = 0; ring < rings; ring++) Side(first + n * (rings + 1) + ring, rings + 1);
        return this;
    }

    /// <summary>A round bar bent around the z axis, from one angle to another: 0 lies at x, a quarter at y.</summary>
    public Model Ring(Vector3 at, float radius, float thickness, Color color, float from = 0, float to = 1, int sides = 28)
    {
        const int around = 12;
        int first = vertices.Count;
        for (int n = 0; n <= sides; n++)
        {
            (float sin, float cos) = MathF.SinCos(float.Lerp(from, to, (float)n / sides) * MathF.Tau);
            Vector3 outwards = new(cos, sin, 0);
            for (int k = 0; k <= around; k++)
            {
                (float up, float away) = MathF.SinCos(k * MathF.Tau / around);
                Vector3 normal = outwards * away + new Vector3(0, 0, up);
                Add(at + outwards * radius + normal * thickness, normal, color);
            }
        }
        for (int n = 0; n < sides; n++)
            for (int k = 0; k < around; k++)
            {
                int corner = first + n * (around + 1) + k;
                triangles.AddRange([corner, corner + around + 1, corner + 1, corner + 1, corner + around + 1, corner + around + 2]);
            }
        return this;
    }

    /// <summary>A box with its middle there.</summary>
    public Model Box(Vector3 at, Vector3 size, Color color)
    {
        foreach (Vector3 normal in (Vector3[])[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ])
        {
            Vector3 x = MathF.Abs(normal.Y) > 0 ? Vector3.UnitX : Vector3.UnitY, y = Vector3.Cross(normal, x);
            int first = vertices.Count;
            foreach ((int a, int b) in ((int, int)[])[(-1, -1), (1, -1), (1, 1), (-1, 1)])
                Add(at + (normal + x * a + y * b) * size / 2, normal, color);
            triangles.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
        return this;
    }

    /// <summary>A flat face; its corners run clockwise for who looks at it.</summary>
    public Model Face(Color color, params ReadOnlySpan<Vector3> corners)
    {
        Vector3 normal = Vector3.Normalize(Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]));
        int first = vertices.Count;
        for (int i = 0; i < corners.Length; i++)
        {
            Add(corners[i], normal, color);
            if (i > 1) triangles.AddRange([first, first + i - 1, first + i]);
        }
        return this;
    }

    /// <summary>A board; its outline runs clockwise for who looks at its front, and has no hollows.</summary>
    public Model Board(Color color, float thick, params ReadOnlySpan<Vector3> outline)
    {
        Vector3 half = Vector3.Normalize(Vector3.Cross(outline[1] - outline[0], outline[2] - outline[0])) * thick / 2;
        Vector3[] front = new Vector3[outline.Length], back = new Vector3[outline.Length];
        for (int i = 0; i < outline.Length; i++)
        {
            Vector3 next = outline[(i + 1) % outline.Length];
            (front[i], back[^(i + 1)]) = (outline[i] + half, outline[i] - half);
            Face(color, outline[i] + half, outline[i] - half, next - half, next + half);
        }
        return Face(color, front).Face(color, back);
    }

    /// <summary>The two triangles between a vertex, the one above it and their neighbours around the axis.</summary>
    void Side(int corner, int around) =>
        triangles.AddRange([corner, corner + 1, corner + around + 1, corner, corner + around + 1, corner + around]);

    void Add(Vector3 place, Vector3 normal, Color color)
    {
        place = Vector3.Transform(place, frame);
        vertices.Add(place);
        normals.Add(Vector3.Normalize(Vector3.TransformNormal(normal, frame)));
        uv.Add(new(place.X, place.Z)); // seen from above, a unit for each repetition
        colors.Add(color);
        if (Bones.Count > 0) weights.Add(WeightsAt(place));
    }

    (int Bone, int Next, float Share) WeightsAt(Vector3 place)
    {
        for (int i = chain.Length - 1; i > 0; i--)
        {
            Vector3 joint = Bones[chain[i]].Place, way = Vector3.Normalize(joint - Bones[chain[i - 1]].Place);
            float share = Math.Clamp(Vector3.Dot(place - joint, way) / softness / 2 + 0.5f, 0, 1);
            if (share > 0) return (chain[i - 1], chain[i], share * share * (3 - 2 * share));
        }
        return (chain[0], chain[0], 0);
    }

    public Element ToElement()
    {
        Element mesh = new("Mesh", ("vertices", vertices), ("normals", normals), ("uv", uv), ("colors", colors), ("triangles", triangles));
        if (Bones.Count == 0) return mesh;
        mesh.Set("boneWeights", weights.Select(w => w.Share is > 0 and < 1
            ? Invariant($"{w.Bone} {w.Next} 0 0 {1 - w.Share} {w.Share}") : Invariant($"{(w.Share > 0 ? w.Next : w.Bone)} 0 0 0 1")));
        mesh.Set("bindPoses", Bones.Select(static b =>
        {
            Matrix4x4 m = Matrix4x4.CreateTranslation(-b.Place) * Matrix4x4.CreateFromQuaternion(Angles.ToRotation(0, -b.Yaw, 0));
            return Invariant($"{m.M11} {m.M12} {m.M13} 0 {m.M21} {m.M22} {m.M23} 0 {m.M31} {m.M32} {m.M33} 0 {m.M41} {m.M42} {m.M43} 1");
        }));
        return mesh;
    }
}
