/*
 * Paints the layers of a night scene on a lake and computes the mesh of a moon. Run hands the
 * output a size and a callback for each picture; Sky, Glow and Fold are the tools those callbacks
 * share. Hills, the trees of the morning and the moon draw on random sources with fixed seeds, so
 * each run repeats the same shapes, but adding or moving one draw changes what comes after it.
 * Within a picture, later calls cover earlier ones.
 */
namespace Ostra.Player.Art;

/// <summary>
/// Paints the night on the lake that the showcase scene puts together: sky, hills, lanterns, a gate to the morning, a paper crane, the
/// moon.
/// </summary>
sealed class ShowcasePictures : Generator
{
    static readonly SKColor Paper = new(0xfff6e8d8);

    public override void Run(GeneratorOutput output)
    {
        // The colours change only from top to bottom, so eight pixels of width are enough to
        // stretch across a scene.
        output.Picture("showcase/sky.png", 8, 512,
            canvas => Sky(canvas, 8, 512, (0, 0xff050818), (0.35f, 0xff0d1740), (0.62f, 0xff28306e), (0.82f, 0xff6a4f8e),
            (0.94f, 0xffd08a86), (1, 0xfff2b48c)));
        output.Picture("showcase/glow.png", 128, 128, canvas => Glow(canvas, 64, 64, 64, SKColors.White));
        output.Picture("showcase/star.png", 32, 32, canvas =>
        {
            Glow(canvas, 16, 16, 16, SKColors.White);
            using SKPaint core = Fill(SKColors.White);
            canvas.DrawCircle(16, 16, 2.4f, core);
        });
        output.Picture("showcase/lantern.png", 128, 160, DrawLantern);
        // The far ridge may reach 0.9 of the picture and the near one 0.62, so the far hills can
        // show above the near ones when both stand on the same line.
        Hills(output, "showcase/hills-far.png", seed: 3, height: 0.9f, rough: 0.5f, top: 0xff4a4a8a, foot: 0xff9a78a4);
        Hills(output, "showcase/hills-near.png", seed: 11, height: 0.62f, rough: 0.42f, top: 0xff1d2354, foot: 0xff4a4480);
        output.Picture("showcase/gate.png", 512, 512, DrawGate);
        output.Picture("showcase/disc.png", 256, 256, canvas =>
        {
            using SKPaint white = Fill(SKColors.White);
            // One pixel less than half the picture leaves room for the smoothed edge.
            canvas.DrawCircle(128, 128, 127, white);
        });
        output.Picture("showcase/morning.png", 1024, 512, DrawMorning);
        output.Picture("showcase/crane-body.png", 256, 160, canvas =>
        {
            Fold(canvas, 0xfffffaf0, 62, 92, 128, 116, 176, 84, 120, 74); // body
            // Naming the last corner twice makes a triangle out of four corners. This darker fold
            // lies over the body and must follow it.
            Fold(canvas, 0xffe8d9c8, 128, 116, 176, 84, 150, 104, 150, 104);
            Fold(canvas, 0xffffffff, 160, 90, 176, 84, 226, 34, 216, 30); // neck
            Fold(canvas, 0xfff0b0a0, 216, 30, 226, 34, 250, 46, 250, 46); // beak
            Fold(canvas, 0xfff4e6d6, 62, 92, 84, 84, 8, 40, 8, 40); // tail
            Fold(canvas, 0xffdcc9b8, 62, 92, 92, 104, 8, 40, 8, 40);
        });
        output.Picture("showcase/crane-wing.png", 128, 160, canvas =>
        {
            Fold(canvas, 0xffffffff, 20, 156, 104, 156, 52, 4, 52, 4);
            // Shares the tip and the right corner with the fold before it, so it shades just the
            // right part of the wing.
            Fold(canvas, 0xffe9dccd, 62, 156, 104, 156, 52, 4, 52, 4);
        });
        output.Markup("showcase/Moon.xml", Moon());
    }

    // ---- tools ----

    static void Sky(SKCanvas canvas, float width, float height, params (float At, uint Color)[] steps)
    {
        using SKShader shader = SKShader.CreateLinearGradient(new(0, 0), new(0, height), [.. steps.Select(s => new SKColor(s.Color))],
            [.. steps.Select(s => s.At)], SKShaderTileMode.Clamp);
        using SKPaint paint = new() { Shader = shader, IsDither = true };
        canvas.DrawRect(0, 0, width, height, paint);
    }

    /// <summary>Light with a small bright heart.</summary>
    static void Glow(SKCanvas canvas, float x, float y, float radius, SKColor color) =>
        Brushes.Glow(canvas, x, y, radius, color, color.WithAlpha(90), color.WithAlpha(24), color.WithAlpha(0));

    /// <summary>
    /// Corners are pairs of x and y. An empty list or an odd count fails with an index out of
    /// range; closing the path joins the last corner to the first.
    /// </summary>
    static void Fold(SKCanvas canvas, uint color, params ReadOnlySpan<float> corners)
    {
        using SKPathBuilder path = new();
        path.MoveTo(corners[0], corners[1]);
        for (int i = 2; i < corners.Length; i += 2) path.LineTo(corners[i], corners[i + 1]);
        path.Close();
        using SKPath fold = path.Detach();
        using SKPaint paint = Fill(new(color));
        canvas.DrawPath(fold, paint);
    }

    // ---- pictures ----

    static void DrawLantern(SKCanvas canvas)
    {
        // The halo comes first so that the paper covers its middle.
        Glow(canvas, 64, 84, 64, new(0xffff9a3c));
        using SKPathBuilder path = new();
        path.MoveTo(46, 116);
        path.CubicTo(36, 92, 32, 66, 40, 50);
        path.CubicTo(46, 38, 82, 38, 88, 50);
        path.CubicTo(96, 66, 92, 92, 82, 116);
        path.Close();
        using SKPath body = path.Detach();
        using SKShader light = SKShader.CreateRadialGradient(new(64, 112), 74,
            [new(0xfffffbe0), new(0xffffd27a), new(0xffff9440), new(0xffd9582a)], [0, 0.35f, 0.7f, 1], SKShaderTileMode.Clamp);
        using SKPaint paint = new() { Shader = light, IsAntialias = true };
        canvas.DrawPath(body, paint);
        using SKPaint rim = new() { Color = new(0xc0a04020), IsAntialias = true, IsStroke = true, StrokeWidth = 2.5f };
        canvas.DrawLine(46, 116, 82, 116, rim);
        using SKPaint flame = Fill(SKColors.White);
        canvas.DrawOval(64, 112, 6, 5, flame);
    }

    /// <summary>A ridge made of ever smaller steps, in mist at its foot.</summary>
    static void Hills(GeneratorOutput output, string path, uint seed, float height, float rough, uint top, uint foot)
    {
        const int width = 1024, tall = 256;
        // One more entry than the width, because the step at the right needs a neighbour at index
        // 1024. Both ends stay 0.
        float[] ridge = new float[width + 1];
        RandomSource random = new(seed);
        // Each pass sets the points halfway between those already set: first 512, then 256 and
        // 768, and so on. It must go from coarse to fine, and the width must be a power of two for
        // the halves to meet.
        for (int step = width; step > 1; step /= 2) // both ends meet, so that ridges can stand side by side
            for (int x = step / 2; x < width; x += step)
                ridge[x] = (ridge[x - step / 2] + ridge[x + step / 2]) / 2 + random.Range(-0.45f, 0.55f)
                    * MathF.Pow(step / (float)width, 1 - rough * 0.4f);
        // The ridge is finished before the picture is asked for, so the callback only reads it and
        // draws no random numbers.
        float highest = ridge.Max(), lowest = ridge.Min();

        output.Picture(path, width, tall, canvas =>
        {
            using SKPathBuilder line = new();
            line.MoveTo(0, tall);
            for (int x = 0; x <= width; x++)
                line.LineTo(x, tall - (0.2f + 0.8f * (ridge[x] - lowest) / (highest - lowest)) * height * tall);
            line.LineTo(width, tall);
            line.Close();
            using SKPath shape = line.Detach();
            using SKShader mist = SKShader.CreateLinearGradient(new(0, tall * (1 - height)), new(0, tall), [new(top), new(foot)], [0.2f, 1],
                SKShaderTileMode.Clamp);
            using SKPaint paint = new() { Shader = mist, IsAntialias = true, IsDither = true };
            canvas.DrawPath(shape, paint);
        });
    }

    static void DrawGate(SKCanvas canvas)
    {
        using SKPaint ring = new() { IsAntialias = true, IsStroke = true };
        (float Radius, float Width, uint Color)[] bands =
            [(226, 44, 0xff5b3413), (226, 38, 0xffc58a3c), (236, 10, 0xffffdf9a), (213, 6, 0xfffff0c0), (226, 14, 0xff9a5f24)];
        // Wide bands go first and narrower ones on top. The first covers radius 204 to 248 and the
        // second 207 to 245, which leaves a dark edge of three on both sides.
        foreach ((float radius, float width, uint color) in bands)
        {
            (ring.StrokeWidth, ring.Color) = (width, new(color));
            canvas.DrawCircle(256, 256, radius, ring);
        }
        using SKPaint stud = Fill(new(0xffffe9b0));
        // A stud each 15 degrees along the middle of the ring; each third one is large, which
        // makes eight.
        for (int i = 0; i < 24; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 24);
            canvas.DrawCircle(256 + cos * 226, 256 + sin * 226, i % 3 == 0 ? 6 : 3, stud);
        }
    }

    /// <summary>The land behind the gate; as wide as twice the gate, because it moves.</summary>
    static void DrawMorning(SKCanvas canvas)
    {
        Sky(canvas, 1024, 512, (0, 0xff6fc3e8), (0.45f, 0xffbfe6ea), (0.62f, 0xfffff0c4), (1, 0xffffd2a0));
        // The sun and its glow are painted before the hills, so a ridge can cover the lower part.
        Glow(canvas, 560, 270, 230, new(0xfffff6cf));
        using SKPaint sun = Fill(new(0xfffffdf0));
        canvas.DrawCircle(560, 270, 34, sun);

        uint[] greens = [0xff9fd0b4, 0xff6fb592, 0xff3f8f6c, 0xff256a52];
        // From back to front: each row lies 46 lower, is darker and has flatter, shorter waves.
        // The shift by row keeps the ridges from running parallel.
        for (int row = 0; row < greens.Length; row++)
        {
            using SKPathBuilder line = new();
            line.MoveTo(0, 512);
            // The step must divide 1024, so that the last point falls on the right edge.
            for (int x = 0; x <= 1024; x += 8)
                line.LineTo(x,
                    310 + row * 46 - (28 - row * 3) * MathF.Sin(x * (0.006f + row * 0.0017f) + row * 2.1f) - 12
                    * MathF.Sin(x * 0.019f + row * 5));
            line.LineTo(1024, 512);
            line.Close();
            using SKPath hill = line.Detach();
            using SKPaint paint = Fill(new(greens[row]));
            canvas.DrawPath(hill, paint);
        }

        RandomSource random = new(5);
        using SKPaint trunk = new() { Color = new(0xff5a3a32), IsAntialias = true, IsStroke = true, StrokeCap = SKStrokeCap.Round };
        using SKPaint blossom = Fill(SKColors.White);
        for (int tree = 0; tree < 9; tree++)
        {
            // Nine trees, 112 apart from x 60 to 956 and moved by up to 24, keep their trunks
            // inside the picture.
            float x = 60 + tree * 112 + random.Range(-24f, 24f), y = 470 + random.Range(-20f, 20f), size = random.Range(0.7f, 1.15f);
            trunk.StrokeWidth = 9 * size;
            canvas.DrawLine(x, y, x + 6 * size, y - 62 * size, trunk);
            for (int i = 0; i < 70; i++)
            {
                Vector2 at = random.InsideCircle() * new Vector2(52, 34) * size;
                // The see-through pink is set first; when the next draw falls below 0.4 a paler
                // colour replaces it, alpha included, so those blossoms are opaque.
                blossom.Color = new SKColor(0xffff9fbe).WithAlpha((byte)random.Range(120, 230));
                if (random.Value < 0.4f) blossom.Color = new(0xffffdbe6);
                canvas.DrawCircle(x + 6 * size + at.X, y - 84 * size + at.Y, random.Range(5f, 11f) * size, blossom);
            }
        }
    }

    // ---- the moon ----

    /// <summary>A ball with craters and dark plains.</summary>
    static Element Moon()
    {
        // Squares along one edge of a cube's side. With 30 the mesh has 6 x 31 x 31 = 5766
        // vertices and 10800 triangles; doubling it makes about four times as many.
        const int fineness = 30;
        RandomSource random = new(9);
        (Vector3 Middle, float Size)[] craters =
            [.. Enumerable.Range(0, 90).Select(i => (random.OnSphere(), 0.05f + 0.22f * MathF.Pow(random.Value, 4)))];
        (Vector3 Middle, float Size)[] plains = [.. Enumerable.Range(0, 14).Select(i => (random.OnSphere(), random.Range(0.25f, 0.6f)))];

        List<Vector3> vertices = [], normals = [];
        List<Color> colors = [];
        List<int> triangles = [];
        Vector3[] axes = [Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ];
        for (int side = 0; side < 6; side++) // a cube that is blown up
        {
            // On the three negative sides outwards flips and up flips with it, so the same order
            // of corners faces outwards on all six sides.
            Vector3 outwards = axes[side % 3] * (side < 3 ? 1 : -1), right = axes[(side + 1) % 3], up = Vector3.Cross(outwards, right);
            for (int y = 0; y <= fineness; y++)
                for (int x = 0; x <= fineness; x++)
                {
                    // The tangent runs from -1 to 1 in even steps of angle. Even steps of length
                    // would leave the squares at a side's edges smaller than those in its middle
                    // once they are pushed out to the ball.
                    float u = MathF.Tan((x / (float)fineness - 0.5f) * MathF.PI / 2),
                        v = MathF.Tan((y / (float)fineness - 0.5f) * MathF.PI / 2);
                    Vector3 p = Vector3.Normalize(outwards + right * u + up * v);
                    // The last row and column start no square. The index is taken before the
                    // vertex is added, so it is this vertex's own, and the corners above follow
                    // one row of 31 later.
                    if (x < fineness && y < fineness)
                    {
                        int at = vertices.Count, above = at + fineness + 1;
                        triangles.AddRange([at, above + 1, above, at, at + 1, above + 1]); // front sides are seen clockwise
                    }
                    vertices.Add(p); // the light alone shows the craters
                    // Neighbouring sides have their own copies of the vertices along their edge;
                    // taking the normal from the position alone gives the copies matching light,
                    // so no seam shows.
                    normals.Add(NormalAt(p));
                    // Fully dark up to 0.375 of a plain's size, then fading to nothing at its
                    // edge. Taking the largest keeps overlapping plains from adding up.
                    float plain = plains.Max(m => Math.Clamp(1.6f * (1 - Vector3.Distance(p, m.Middle) / m.Size), 0, 1));
                    // Level ground has height 1 and brightness 1. The floor of a crater of size
                    // 0.1 has height 0.99 and brightness 0.9, so hollows are darker and rims
                    // brighter.
                    colors.Add(Color.Lerp(new(1, 0.95f, 0.85f), new(0.6f, 0.57f, 0.66f), plain) * (0.85f + 10 * (Height(p) - 0.985f)));
                }
        }
        return new Element("Mesh", ("vertices", vertices), ("normals", normals), ("colors", colors), ("triangles", triangles));

        // Hollow inside of a crater, raised at its rim.
        float Height(Vector3 p)
        {
            float height = 1;
            foreach ((Vector3 middle, float size) in craters)
            {
                float far = Vector3.Distance(p, middle) / size;
                // From -1 in the middle the curve rises to 0.6 at the rim and falls back to 0 at
                // 1.3 times the size. Both halves give 0.6 at the rim, so there is no step;
                // overlapping craters add up.
                if (far < 1.3f) height += size * 0.1f * (far < 1 ? far * far * 1.6f - 1 : 0.6f * (1.3f - far) / 0.3f);
            }
            return height;
        }

        Vector3 NormalAt(Vector3 p)
        {
            const float step = 0.02f;
            // Near the poles Y is almost parallel to p and their cross product almost zero, so X
            // takes its place.
            Vector3 right = Vector3.Normalize(Vector3.Cross(MathF.Abs(p.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX, p)),
                up = Vector3.Cross(p, right);
            // Two points a small step away are put back on the ball and raised to their own
            // height. The cross product of the ways to them, right before up, points outwards;
            // swapping them would turn the light inside out.
            Vector3 a = Vector3.Normalize(p + right * step), b = Vector3.Normalize(p + up * step), middle = p * Height(p);
            return Vector3.Normalize(Vector3.Cross(a * Height(a) - middle, b * Height(b) - middle));
        }
    }
}
