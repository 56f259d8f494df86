namespace ContentBuilder;

/// <summary>A mesh put together from simple solids, each in a colour of its own.</summary>
public sealed class Model
{
    readonly List<Vector3> vertices = [], normals = [];
    readonly List<Vector2> uv = [];
    readonly List<Color> colors = [];
    readonly List<int> triangles = [];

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

    /// <summary>The two triangles between a vertex, the one above it and their neighbours around the axis.</summary>
    void Side(int corner, int around) =>
        triangles.AddRange([corner, corner + 1, corner + around + 1, corner, corner + around + 1, corner + around]);

    void Add(Vector3 place, Vector3 normal, Color color)
    {
        vertices.Add(place);
        normals.Add(normal);
        uv.Add(new(place.X, place.Z)); // seen from above, a unit for each repetition
        colors.Add(color);
    }

    public Element ToElement() =>
        new("Mesh", ("vertices", vertices), ("normals", normals), ("uv", uv), ("colors", colors), ("triangles", triangles));
}
