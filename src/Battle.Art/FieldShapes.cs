namespace Ostra.Battle.Art;

/// <summary>A row of cells beside each other, parted by leaning edges like the pictures of a comic.</summary>
readonly record struct CellRow(string Name, int Count, float Height, float Width, int Way)
{
    public const float Gap = 0.1f;
    const float width = 7, low = 2.45f, high = low * 2 + Gap;

    /// <summary>Edges lean the other way from row to row; a single row fills the height of two.</summary>
    public static readonly CellRow[] All =
    [
        new("rising3", 3, low, width, 1), new("falling3", 3, low, width, -1), new("high3", 3, high, width, 1),
        new("rising2", 2, low, width, 1), new("falling2", 2, low, width, -1), new("high2", 2, high, width, 1),
        new("high1", 1, high, width * 0.66f, 0),
    ];

    public static CellRow For(int count, bool single, bool rising) =>
        All.First(row => row.Count == count && row.Height == (single ? high : low) && (single || row.Way > 0 == rising));

    /// <summary>How far the edge to the left of a cell leans to the right at its upper end; the field's own edges stand upright.</summary>
    public float Lean(int i) => i == 0 || i == Count ? 0 : 0.13f * Way;
    /// <summary>Where that edge is at half its height.</summary>
    public float Left(int i) => Width * i / Count - Width / 2;
    public float Middle(int i) => (Left(i) + Left(i + 1)) / 2;
}

/// <summary>
/// The cells of a battle's field. Each is a mesh for the ground, which also cuts the hero, one for the frame over him, one for the shadow
/// on the scenery, two for particles that fill or edge the cell, and a plane for pictures of the whole cell.
/// </summary>
sealed class FieldShapes : Generator
{
    const string folder = "art/maps/battle/field/";
    const float round = 0.16f;
    const int roundness = 5;

    static readonly Color ink = new(0.12f, 0.08f, 0.16f), clear = ink.WithAlpha(0);

    // From the outside inwards: how far from the cell's edge each band begins and ends, and in which colours.
    static readonly (float From, float To, Color Outer, Color Inner)[] frame =
    [
        (0.05f, 0.036f, clear, ink), (0.036f, 0.004f, ink, ink), (0.004f, -0.022f, Color.White, Color.White),
        (-0.022f, -0.056f, Grey(0.8f), Grey(0.62f)), (-0.056f, -0.07f, ink, ink), (-0.07f, -0.15f, ink.WithAlpha(0.5f), clear),
    ];

    static readonly (string Name, Color Ground, Color Frame)[] sides =
        [("ours", new(0.2f, 0.42f, 0.86f), new(0.64f, 0.8f, 1)), ("theirs", new(0.8f, 0.25f, 0.27f), new(1, 0.74f, 0.7f))];

    public override void Run(GeneratorOutput output)
    {
        foreach (CellRow row in CellRow.All)
            for (int i = 0; i < row.Count; i++)
            {
                Vector2[] corners = Corners(row, i), edge = Rounded(corners);
                output.Markup($"{folder}{row.Name}{i}.xml", Ground(edge));
                output.Markup($"{folder}{row.Name}{i}Picture.xml", new("Mesh", ("vertices", Flat(WithFrame(corners))), ("triangles", "0; 1; 2; 0; 2; 3")));
                output.Markup($"{folder}{row.Name}{i}Frame.xml", Bands(edge, frame));
                output.Markup($"{folder}{row.Name}{i}Shadow.xml", Bands(edge, [(0.17f, -0.05f, clear, ink.WithAlpha(0.5f))]));
                Vector2[] mirrored = [.. edge.Reverse().Select(static p => new Vector2(-p.X, p.Y))]; // particles turn them half round
                output.Markup($"{folder}{row.Name}{i}Grid.xml", Ground(mirrored, mirrored: true));
                output.Markup($"{folder}{row.Name}{i}Edge.xml", Bands(mirrored, [(0.02f, -0.04f, Color.White, Color.White)]));
            }

        // One material for each side and stencil bit: cells that touch differ in theirs.
        foreach ((string side, Color ground, Color rim) in sides)
        {
            output.Markup($"{folder}{side}Frame.xml", new("Material", ("shader", "Sprite"))
            {
                new("color", ("name", "_Color"), ("value", rim)),
            });
            for (int bit = 0; bit < 5; bit++)
                output.Markup($"{folder}{side}{bit}.xml", new("Material", ("shader", "./Cell.glsl"))
                {
                    new("color", ("name", "_Color"), ("value", ground)),
                    new("number", ("name", "_Stencil"), ("value", 1 << bit)),
                    new("number", ("name", "_StencilWriteMask"), ("value", 1 << bit)),
                });
        }
    }

    static Vector2[] WithFrame(Vector2[] corners) =>
        [.. corners.Select(static p => p + new Vector2(MathF.Sign(p.X), MathF.Sign(p.Y)) * frame[0].From)];

    static List<Vector3> Flat(Vector2[] points) => [.. points.Select(static p => new Vector3(p, 0))];
    static Color Grey(float light) => new(light, light, light);

    /// <summary>Of a cell, around its middle, clockwise from the lower left.</summary>
    static Vector2[] Corners(CellRow row, int i)
    {
        bool first = i == 0, last = i == row.Count - 1;
        float left = row.Left(i) - row.Middle(i) + (first ? 0 : CellRow.Gap / 2), leftLean = row.Lean(i);
        float right = row.Left(i + 1) - row.Middle(i) - (last ? 0 : CellRow.Gap / 2), rightLean = row.Lean(i + 1);
        float h = row.Height / 2;
        return [new(left - leftLean, -h), new(left + leftLean, h), new(right + rightLean, h), new(right - rightLean, -h)];
    }

    static Vector2[] Rounded(Vector2[] corners)
    {
        List<Vector2> points = [];
        for (int i = 0; i < corners.Length; i++)
        {
            Vector2 corner = corners[i];
            Vector2 from = corner + Vector2.Normalize(corners[(i + 3) % 4] - corner) * round;
            Vector2 to = corner + Vector2.Normalize(corners[(i + 1) % 4] - corner) * round;
            for (int step = 0; step < roundness; step++)
            {
                float t = step / (roundness - 1f);
                points.Add(Vector2.Lerp(Vector2.Lerp(from, corner, t), Vector2.Lerp(corner, to, t), t));
            }
        }
        return [.. points];
    }

    /// <summary>A place on it tells from 0 to 1 how far up and to the right it is.</summary>
    static Element Ground(Vector2[] edge, bool mirrored = false)
    {
        Vector2 min = edge.Aggregate(Vector2.Min), size = edge.Aggregate(Vector2.Max) - min;
        Vector2[] points = [(min * 2 + size) / 2, .. edge];
        int n = edge.Length;
        return new("Mesh", ("vertices", Flat(points)),
            ("uv", points.Select(p => (p - min) / size).Select(p => mirrored ? new(1 - p.X, p.Y) : p).ToList()),
            ("triangles", Enumerable.Range(0, n).SelectMany(i => (int[])[0, i + 1, (i + 1) % n + 1]).ToList()));
    }

    static Element Bands(Vector2[] edge, (float From, float To, Color Outer, Color Inner)[] bands)
    {
        List<Vector3> points = [];
        List<Color> colors = [];
        List<int> triangles = [];
        int n = edge.Length;
        foreach ((float from, float to, Color outer, Color inner) in bands)
        {
            int first = points.Count;
            for (int i = 0; i < n; i++)
            {
                Vector2 along = Vector2.Normalize(edge[(i + 1) % n] - edge[(i + n - 1) % n]), outwards = new(-along.Y, along.X);
                points.Add(new(edge[i] + outwards * from, 0));
                points.Add(new(edge[i] + outwards * to, 0));
                float lit = 0.86f + 0.14f * Vector2.Dot(outwards, Vector2.Normalize(new(-1, 1.6f))); // from the upper left
                colors.Add(Lit(outer, lit));
                colors.Add(Lit(inner, lit));
                int a = first + i * 2, b = first + (i + 1) % n * 2;
                triangles.AddRange([a, b, b + 1, a, b + 1, a + 1]);
            }
        }
        return new("Mesh", ("vertices", points), ("colors", colors), ("triangles", triangles));
    }

    static Color Lit(Color color, float by) => new(color.R * by, color.G * by, color.B * by, color.A);
}
