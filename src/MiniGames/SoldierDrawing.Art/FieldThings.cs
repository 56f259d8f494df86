/*
 * Writes the meshes, signs and small pictures of a playing field into the kit's folder. Run names
 * them all and passes them to three local functions: Save turns a Model into a mesh, Sign draws on
 * an outlined canvas of 200 pixels, Dot on a square of a given size. Signs are put together from
 * the stroke helpers below Run, each placed by the x of its middle. The sizes of the floor and of
 * the area are tied to the level that Landscapes builds.
 */
namespace TraxenEnter.Art;

/// <summary>What lies in a field: points, gates, coins; and what the effects and the line are painted with.</summary>
sealed class FieldThings : Generator
{
    static readonly SKColor good = new(0x3f, 0xc4, 0x6a), great = new(0x2f, 0x9a, 0xf0), bad = Palette.Red;

    public override void Run(GeneratorOutput output)
    {
        Save("coin", Props.Coin(0.42f));
        // The stone band is 0.02 wider and 0.04 deeper than the wood, so its faces stand out
        // instead of lying in the same plane and flickering.
        Save("plank", new Model().Box(default, new(0.72f, 1.1f, 0.26f), Kit.Tone(Palette.Wood))
            .Box(new(0, 0.2f, 0), new(0.74f, 0.16f, 0.3f), Kit.Tone(Palette.Stone)));
        Save("door", Door());
        Save("marker", new Model().Rod(default, Vector3.UnitY, Kit.Tone(SKColors.White), 10, (0.2f, 0), (0.2f, 0.05f), (0, 0.08f)));
        Save("slam", Slam());
        // Landscapes hangs this face, 8 by 6, on the renderer of EnemyBirthRange, which is
        // switched off there.
        Save("area", new Model().Face(Kit.Tone(Palette.Earth), new(-4, 0, -3), new(-4, 0, 3), new(4, 0, 3), new(4, 0, -3)));
        // Half sizes: the floor is 8.3 by 9.5, the same as the collider of DrawRange in
        // Landscapes. Change both, or what is seen and what is touched differ.
        output.Markup(Kit.Folder + "mesh/floor.xml", Floor(4.15f, 4.75f, 0.25f));
        output.Markup(Kit.Folder + "mesh/floor-shade.xml", Floor(5.5f, 6.2f, 1));
        Save("house0", House(Palette.Red, null));
        Save("house1", House(Palette.Blue, Palette.Bone));
        Save("house2", House(Palette.Amber, null));
        Save("pad-good", Pad(good));
        Save("pad-great", Pad(great));
        Save("pad-bad", Pad(bad));
        Save("pad-point", Pad(Palette.Gold));

        Sign("plus5", c => { Plus(c, 60); Five(c, 136); });
        Sign("plus10", c => { Plus(c, 40); One(c, 100); Zero(c, 158); });
        Sign("minus10", c => { Minus(c, 40); One(c, 100); Zero(c, 158); });
        Sign("times2", c => { Write(c, "M44 80 L88 124 M88 80 L44 124"); Two(c, 142); });
        Sign("half", c =>
        {
            Minus(c, 62);
            // Lines one pixel long, drawn 18 wide, come out as dots; above and below the minus
            // they make a sign of division, so the whole reads as divided by two.
            Write(c, "M62 72 L62 73 M62 127 L62 128");
            Two(c, 142);
        });
        output.Picture(Kit.Folder + "star.png", 200, 200, static c =>
        {
            const string star = "M100 30 L121 76 L171 82 L134 116 L144 166 L100 141 L56 166 L66 116 L29 82 L79 76 Z";
            // The dark star is drawn 7 lower, then the canvas goes back by 10, so the bright one
            // lies 3 above the first place and leaves a dark edge of 10 below.
            c.Translate(0, 7);
            Shape(c, Darker(Palette.Amber, 0.8f), star);
            c.Translate(0, -10);
            Solid(c, Palette.Cream, star, 4);
        });

        Dot("puff", 128, static c =>
        {
            // The white circle is shifted by (-6, -8), which is 10, and is 10 smaller, so it
            // touches the rim at the upper left and never leaves it. The drop does the same with a
            // shift of 5 and radii 28 and 23.
            c.DrawCircle(64, 64, 60, Fill(new(0xd8, 0xd2, 0xe6)));
            c.DrawCircle(58, 56, 50, Fill(SKColors.White));
        });
        Dot("drop", 64, static c =>
        {
            c.DrawCircle(32, 32, 28, Fill(new(0xc8, 0xc8, 0xc8)));
            c.DrawCircle(29, 28, 23, Fill(SKColors.White));
        });
        Dot("spark", 64, static c => Shape(c, SKColors.White, "M32 2 L39 25 L62 32 L39 39 L32 62 L25 39 L2 32 L25 25 Z"));
        Dot("flash", 128, static c =>
        {
            const string star = "M64 4 L76 36 L106 18 L94 50 L126 62 L94 76 L108 108 L76 92 L64 126 L52 92 L20 108 L34 76 L2 62 L34 50 L22 18 L52 36 Z";
            Shape(c, Palette.Gold, star);
            // 24 + 64 * 0.625 = 64, so the small star keeps the middle of the large one. If the
            // scale changes, the shift must be 64 * (1 - scale).
            c.Translate(24, 24);
            c.Scale(0.625f);
            Shape(c, SKColors.White, star);
        });
        Dot("chip", 64, static c => Solid(c, Palette.Wood, "M6 24 L40 20 L60 28 L46 40 L10 42 Z", 5));
        Dot("scrap", 32, static c => c.DrawRoundRect(4, 8, 24, 16, 3, 3, Fill(SKColors.White)));
        // The two round drops end 0.1 beside their start, because an SVG arc whose ends are the
        // same point is left out.
        Dot("stain", 128, static c => Shape(c, SKColors.White,
            "M30 50 C20 30 44 22 54 34 C60 14 84 18 82 38 C102 28 116 44 102 58 C122 66 112 90 92 84 C92 106 66 110 62 92 C44 108 22 94 34 78 C12 78 10 56 30 50 Z "
            + "M108 20 A8 8 0 1 0 108.1 20 Z M18 104 A6 6 0 1 0 18.1 104 Z"));
        Dot("shade", 64, c => c.DrawCircle(32, 32, 31, Round(32, 32, 31, Palette.Plum.WithAlpha(150), Palette.Plum.WithAlpha(0))));
        Dot("cloud", 256, static c =>
        {
            SKPaint soft = new() { Color = Palette.Plum.WithAlpha(46), MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 7) };
            using SKPath cloud = SKPath.ParseSvgPathData("M50 170 C14 166 16 118 54 120 C52 76 108 60 126 96 C150 62 206 82 196 124 C236 122 238 168 204 170 Z");
            c.DrawPath(cloud, soft);
        });
        Dot("floor", 128, c =>
        {
            c.Clear(SKColors.White);
            // Two tinted squares on the diagonal are enough for a chequered floor, as the picture
            // repeats.
            foreach (int at in (ReadOnlySpan<int>)[0, 64]) c.DrawRect(at, at, 64, 64, Fill(new(0xf1, 0xed, 0xe4)));
            // The dots at the corners are cut to quarters; the neighbouring repeats supply the
            // rest.
            foreach ((int x, int y) in ((int, int)[])[(0, 0), (64, 64), (128, 0), (0, 128), (128, 128)])
                c.DrawCircle(x, y, 5, Fill(new(0xdc, 0xd2, 0xbe)));
        });
        output.Text(Kit.Folder + "floor.png.xml", """<Texture wrap="Repeat" mipmaps="true"/>""");
        // The dark square covers 96 of 128 pixels, three quarters. On the mesh of 11 by 12.4 that
        // is 8.25 by 9.3, about the floor itself, so what shows around the floor is mostly the
        // blurred edge.
        Dot("floor-shade", 128, static c => c.DrawRoundRect(16, 16, 96, 96, 6, 6,
            new() { Color = Palette.Plum.WithAlpha(150), MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 6) }));

        void Save(string name, Model model) => output.Markup($"{Kit.Folder}mesh/{name}.xml", model.ToElement());
        void Dot(string name, int size, Action<SKCanvas> draw) => output.Picture($"{Kit.Folder}{name}.png", size, size, draw);
        // The helpers rely on this canvas: their strokes are centred on y = 100, half of its
        // height.
        void Sign(string name, Action<SKCanvas> draw) => output.Picture($"{Kit.Folder}{name}.png", 200, 200, c => Outlined(c, 8, draw));
    }

    // ---- signs, 200 wide, written with one thick stroke ----

    static void Write(SKCanvas c, string path) => Stroke(c, SKColors.White, 18, path);
    /// <summary>
    /// As x is a whole number, no decimal comma of some culture can get into the path.
    /// </summary>
    static void Plus(SKCanvas c, int x) => Write(c, $"M{x - 22} 100 L{x + 22} 100 M{x} 78 L{x} 122");
    static void Minus(SKCanvas c, int x) => Write(c, $"M{x - 20} 100 L{x + 20} 100");
    static void One(SKCanvas c, int x) => Write(c, $"M{x - 14} 74 L{x} 62 L{x} 138");
    /// <summary>
    /// The control points lie 30 aside, but such a curve reaches three quarters of that: Zero(c,
    /// 158) spans 135.5 to 180.5 before the stroke's width.
    /// </summary>
    static void Zero(SKCanvas c, int x) => Write(c, $"M{x} 62 C{x - 30} 62 {x - 30} 138 {x} 138 C{x + 30} 138 {x + 30} 62 {x} 62 Z");
    static void Two(SKCanvas c, int x) =>
        Write(c, $"M{x - 24} 80 C{x - 20} 54 {x + 26} 56 {x + 22} 84 C{x + 20} 104 {x - 10} 118 {x - 26} 138 L{x + 26} 138");
    static void Five(SKCanvas c, int x) =>
        Write(c, $"M{x + 22} 62 L{x - 18} 62 L{x - 22} 96 C{x + 4} 82 {x + 28} 92 {x + 26} 114 C{x + 24} 140 {x - 12} 146 {x - 26} 130");

    // ---- models ----

    /// <summary>A field seen from above, half so wide and so deep; its picture goes on along z.</summary>
    /// <param name="share">Of the picture that lies across, where the material repeats it more often than along.</param>
    static Element Floor(float x, float z, float share) =>
        new("Mesh", ("vertices", (Vector3[])[new(-x, 0, -z), new(-x, 0, z), new(x, 0, z), new(x, 0, -z)]),
            ("normals", Enumerable.Repeat(Vector3.UnitY, 4)), ("colors", Enumerable.Repeat(Color.White, 4)),
            ("uv", (Vector2[])[new(0, 0), new(1, 0), new(1, share), new(0, share)]), ("triangles", (int[])[0, 1, 2, 0, 2, 3]));

    /// <summary>A thick disc that looks to -z.</summary>
    static Model Pad(SKColor color) => new Model()
        .Rod(new(0, 0, 0.1f), -Vector3.UnitZ, Kit.Tone(color, 0.7f), 26, (0, 0), (0.8f, 0), (0.86f, 0.06f), (0.86f, 0.12f))
        .Rod(new(0, 0, -0.02f), -Vector3.UnitZ, Kit.Tone(Palette.Cream), 26, (0.86f, 0), (0.82f, 0.06f), (0.72f, 0.07f))
        .Rod(new(0, 0, -0.08f), -Vector3.UnitZ, Kit.Tone(color), 26, (0.72f, 0), (0, 0.02f));

    static Model House(SKColor roof, SKColor? walls) => new Model().House(default, new(2.6f, 1.7f, 2), roof, 0, walls);

    /// <summary>Two wings of planks, 4.4 wide; the origin lies on the ground in their middle.</summary>
    static Model Door()
    {
        Model door = new();
        // Planks 0.69 wide at steps of 0.73 leave gaps of 0.04. The outer middles lie at 1.825 to
        // each side, which makes 4.34 in all, just less than the beams; half the height as y sets
        // them on the ground.
        for (int i = 0; i < 6; i++)
            door.Box(new((i - 2.5f) * 0.73f, 1.65f, 0), new(0.69f, 3.3f, 0.26f), Kit.Tone(Palette.Wood, i % 2 == 0 ? 1 : 0.9f));
        foreach (float y in (ReadOnlySpan<float>)[0.6f, 2.6f]) door.Box(new(0, y, 0), new(4.4f, 0.24f, 0.34f), Kit.Tone(Palette.Stone));
        // The rings lie at z = -0.2, before the beams, whose front is at -0.17, so that nothing
        // hides them.
        return door.Ring(new(-0.34f, 1.5f, -0.2f), 0.2f, 0.05f, Kit.Tone(Palette.Gold))
            .Ring(new(0.34f, 1.5f, -0.2f), 0.2f, 0.05f, Kit.Tone(Palette.Gold));
    }

    /// <summary>Cracks and a rim of earth around a blow, seen from -z. Many of them at one place look like one.</summary>
    static Model Slam()
    {
        Model slam = new();
        // A fixed seed, so that the mesh comes out alike each time. Another draw put into the loop
        // would change all that follow it.
        RandomSource random = new(3);
        // The spokes are 20 degrees apart and stray by less than 6, so neighbours can't change
        // places.
        for (int i = 0; i < 18; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 18 + random.Range(-0.1f, 0.1f));
            float far = random.Range(0.8f, 1);
            Color earth = Kit.Tone(Palette.Earth, i % 2 == 0 ? 1.1f : 0.8f);
            float crack = i % 3 == 0 ? 0.66f : i % 3 == 1 ? 0.4f : 0.2f;
            slam.Bar(new(0, 0, -0.005f), new(cos * crack, sin * crack, -0.005f), 0.07f, Kit.Tone(Palette.Cave), 0.01f, pointed: true);
            // The rim starts at 0.72, beyond the longest crack of 0.66, and its outer end lies
            // deeper along z, away from the viewer.
            slam.Bar(new Vector3(cos, sin, 0) * 0.72f, new(cos * far, sin * far, 0.16f), 0.13f, earth, 0.1f, pointed: true);
        }
        return slam;
    }
}
