namespace Ostra.Battle.Art;

/// <summary>
/// A hero: a skeleton, pictures that lie on its bones, and its moves. It is drawn as a whole, looking to the right, in pixels with the
/// ground between its feet at 0, 0 and y pointing down as on every canvas. What is drawn later lies before the rest; parts of one group
/// share an outline, so that a limb is one shape however it bends.
/// </summary>
sealed class Figure
{
    const int Room = 1600, Ground = 1200; // of the canvas that a part is drawn on, and where the feet are on it
    const float Line = 4.5f;
    public const float PixelsPerUnit = 75;

    /// <param name="Bones">One that carries it, or a chain that bends it.</param>
    sealed record Part(string Group, Bone[] Bones, Action<SKCanvas> Draw, bool Outlined);

    /// <summary>A piece of the sheet, and where it lies in the drawing.</summary>
    sealed record Piece(SKImage Picture, SKPointI Place, Bone[] Bones)
    {
        public SKPointI On { get; set; }
    }

    readonly List<Part> parts = [];

    public Skeleton Skeleton { get; } = new();
    public List<Move> Moves { get; } = [];

    /// <summary>In units, as a card's config has them: the middle of the head, where effects begin, and where they hit.</summary>
    public Vector2 Head { get; init; } = new(0.1f, 5.6f);
    public Vector2 Source { get; init; } = new(1.6f, 3.6f);
    public Vector2 Target { get; init; } = new(0.1f, 3.2f);

    public void Bone(string name, string parent, float x, float y, bool hidden = false, bool switched = false, Softness? soft = null) =>
        Skeleton.Add(name, parent, x, -y, hidden, switched, soft);

    public void Draw(string group, string bones, Action<SKCanvas> draw, bool outlined = true) =>
        parts.Add(new(group, [.. bones.Split(' ').Select(b => Skeleton[b])], draw, outlined));

    // ---- pictures ----

    public SKImage Sheet { get; private set; } = null!;
    public List<Vector2> Places { get; } = [];
    public List<Vector2> OnSheet { get; } = [];
    public List<(int A, int B, float Share)> Weights { get; } = []; // the share of bone A
    public List<int> Triangles { get; } = [];

    /// <summary>Draws all parts onto one sheet, and cuts it into a mesh.</summary>
    public void Make()
    {
        List<Piece> pieces = [];
        for (int i = 0; i < parts.Count;)
        {
            int end = i + 1;
            while (end < parts.Count && parts[end].Group == parts[i].Group) end++;
            Part[] group = [.. parts[i..end]];
            Piece[] cut = [.. group.Select(Cut)];
            for (int n = 0; n < cut.Length; n++)
                if (group[n].Outlined) pieces.Add(Silhouette(cut[n]));
            pieces.AddRange(cut);
            i = end;
        }
        Arrange(pieces);
        foreach (Piece p in pieces) AddMesh(p);
        drawn = pieces;
    }

    List<Piece> drawn = [];

    /// <summary>As it stands by itself, in the pixels of its drawing.</summary>
    public void Paint(SKCanvas c)
    {
        foreach (Piece p in drawn)
            if (!p.Bones.Any(static bone => bone.Hidden))
                c.DrawImage(p.Picture, p.Place.X, p.Place.Y, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
    }

    static Piece Cut(Part part)
    {
        using SKSurface surface = Canvas(Room, Room);
        surface.Canvas.Translate(Room / 2, Ground);
        part.Draw(surface.Canvas);
        using SKPixmap pixels = surface.PeekPixels();
        ReadOnlySpan<uint> all = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, uint>(pixels.GetPixelSpan());
        SKRectI box = new(Room, Room, 0, 0);
        for (int y = 0; y < Room; y++)
        {
            ReadOnlySpan<uint> row = all.Slice(y * Room, Room);
            int from = row.IndexOfAnyExcept(0u);
            if (from < 0) continue;
            box = new(Math.Min(box.Left, from), Math.Min(box.Top, y), Math.Max(box.Right, row.LastIndexOfAnyExcept(0u) + 1), y + 1);
        }
        if (box.Left >= box.Right) throw new InvalidOperationException($"nothing is drawn on the bone '{part.Bones[0].Name}'");
        return new(surface.Snapshot(box), new(box.Left - Room / 2, box.Top - Ground), part.Bones);
    }

    /// <summary>The same shape in ink, a little larger.</summary>
    static Piece Silhouette(Piece of)
    {
        const int edge = 6, around = 24;
        using SKSurface larger = Canvas(of.Picture.Width + edge * 2, of.Picture.Height + edge * 2);
        using SKPaint ink = new() { ColorFilter = SKColorFilter.CreateBlendMode(Palette.Ink, SKBlendMode.SrcIn) };
        for (int i = 0; i < around; i++)
        {
            (float y, float x) = MathF.SinCos(i * MathF.Tau / around);
            larger.Canvas.DrawImage(of.Picture, edge + x * Line, edge + y * Line, new SKSamplingOptions(SKFilterMode.Linear), ink);
        }
        return new(larger.Snapshot(), new(of.Place.X - edge, of.Place.Y - edge), of.Bones);
    }

    static SKSurface Canvas(int width, int height) =>
        SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));

    /// <summary>In rows, the highest pieces first.</summary>
    void Arrange(List<Piece> pieces)
    {
        const int gap = 4;
        int width = 1024, x = gap, y = gap, high = 0;
        foreach (Piece p in pieces.OrderByDescending(p => p.Picture.Height))
        {
            if (x + p.Picture.Width + gap > width) (x, y, high) = (gap, y + high + gap, 0);
            p.On = new(x, y);
            x += p.Picture.Width + gap;
            high = Math.Max(high, p.Picture.Height);
        }
        using SKSurface sheet = Canvas(width, (y + high + gap + 63) / 64 * 64);
        foreach (Piece p in pieces) sheet.Canvas.DrawImage(p.Picture, p.On.X, p.On.Y, SKSamplingOptions.Default);
        Sheet = sheet.Snapshot();
    }

    void AddMesh(Piece p)
    {
        int width = p.Picture.Width, height = p.Picture.Height, first = Places.Count;
        (int columns, int rows) = p.Bones.Length == 1 ? (1, 1) : (Math.Max(2, width / 45), Math.Max(2, height / 30));
        for (int row = 0; row <= rows; row++)
            for (int column = 0; column <= columns; column++)
            {
                Vector2 inside = new(width * column / (float)columns, height * row / (float)rows);
                Vector2 place = new(p.Place.X + inside.X, -p.Place.Y - inside.Y);
                Places.Add(place);
                OnSheet.Add(new(p.On.X + inside.X, p.On.Y + inside.Y));
                Weights.Add(WeightOf(p.Bones, place));
                if (row == rows || column == columns) continue;
                int corner = first + row * (columns + 1) + column, below = corner + columns + 1;
                Triangles.AddRange([corner, corner + 1, below + 1, below + 1, below, corner]);
            }
    }

    /// <summary>
    /// Which bones carry a point. What lies along a chain turns with the bone that it begins at, and bends around the next one; between
    /// bones of which none holds the other it stretches.
    /// </summary>
    (int, int, float) WeightOf(Bone[] chain, Vector2 point)
    {
        bool bends = chain.Length > 1 && chain[1].Parent == chain[0];
        Vector2[] middles = [.. chain.Select((b, i) => !bends ? b.Place : i + 1 < chain.Length ? (b.Place + chain[i + 1].Place) / 2
            : b.Place + (b.Place - chain[i - 1].Place) / 2)];
        (int A, int B, float Share) best = (0, 0, 1);
        float nearest = float.MaxValue;
        for (int i = 0; i + 1 < chain.Length; i++)
        {
            Vector2 way = middles[i + 1] - middles[i];
            float at = Math.Clamp(Vector2.Dot(point - middles[i], way) / way.LengthSquared(), 0, 1);
            float distance = Vector2.Distance(point, middles[i] + way * at);
            if (distance >= nearest) continue;
            nearest = distance;
            best = (i, i + 1, bends ? 1 - at * at * (3 - 2 * at) : 1 - at);
        }
        return (Skeleton.IndexOf(chain[best.A]), Skeleton.IndexOf(chain[best.B]), best.Share);
    }

    // ---- as content ----

    /// <summary>The object with all bones below it, and the mesh on them.</summary>
    public Element ToElement(string sheet, string material, string layer)
    {
        Element root = new("object", ("layer", layer));
        Dictionary<Bone, Element> made = new() { [Skeleton.Bones[0]] = root };
        foreach (Bone b in Skeleton.Bones.Skip(1))
        {
            Element e = new("object", ("name", b.Name), ("position", (b.Place - b.Parent!.Place) / PixelsPerUnit));
            if (b.Hidden) e.Attributes.Add(new("scale", "0 0 1"));
            made[b.Parent].Add(made[b] = e);
        }
        Vector2 size = new(Sheet.Width, Sheet.Height);
        Element mesh = new("Mesh",
            ("vertices", Places.Select(p => new Vector3(p / PixelsPerUnit, 0))),
            ("uv", OnSheet.Select(p => new Vector2(p.X / size.X, 1 - p.Y / size.Y))),
            ("boneWeights", Weights.Select(w => FormattableString.Invariant($"{w.A} {w.B} 0 0 {w.Share:0.###} {1 - w.Share:0.###} 0 0"))),
            ("bindPoses", Skeleton.Bones.Select(b =>
                FormattableString.Invariant($"1 0 0 0 0 1 0 0 0 0 1 0 {-b.Place.X / PixelsPerUnit} {-b.Place.Y / PixelsPerUnit} 0 1"))),
            ("triangles", Triangles));
        root.Add(new Element("object", ("name", "figure"), ("layer", layer))
        {
            new Element("SpriteMeshInstance", ("sprite", sheet), ("materials", material),
                ("bones", Skeleton.Bones.Select(b => b.Parent is null ? "#/" : "#" + b.Path)))
            {
                new Element("mesh") { mesh },
            },
        });
        return root;
    }

    public Element Controller()
    {
        Element e = new("AnimatorController", ("scattered", true),
            ("triggers", Moves.Where(m => !m.Loop && m.Idly == 0).Select(m => m.Name)));
        e.Add(Moves.Select(m => new Element("state", ("name", m.Name)) { new Element("clip") { m.ToElement(Skeleton, PixelsPerUnit) } }));
        foreach (Move m in Moves.Where(m => !m.Loop))
        {
            e.Add(m.Idly == 0 ? new Element("transition", ("to", m.Name), ("when", m.Name), ("fade", 0.06f))
                : new Element("transition", ("from", Moves[0].Name), ("to", m.Name), ("after", m.Idly), ("fade", 0.2f)));
            if (!m.Stays) e.Add(new Element("transition", ("from", m.Name), ("to", Moves[0].Name), ("after", 1), ("fade", 0.2f)));
        }
        return e;
    }
}
