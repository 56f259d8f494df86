namespace TraxenEnter.Art;

/// <summary>The three landscapes: what they look like, and where things stand that the game looks for by name.</summary>
sealed class Landscapes : Generator
{
    static readonly SKColor sand = new(0xf0, 0xd0, 0x8a), snow = new(0xee, 0xf6, 0xff), grass = new(0x86, 0xcc, 0x52);

    /// <param name="Soil">Of the ways and the fields.</param>
    sealed record Look(SKColor Ground, SKColor Soil, SKColor Roof, Action<Model, Vector3, float, int> Grow);

    static readonly Look[] looks =
    [
        new(grass, new(0xe6, 0xc8, 0x92), Palette.Blue, static (land, at, size, kind) =>
        {
            if (kind < 4) land.Tree(at, 2.6f * size);
            else if (kind == 4) land.Pine(at, 3.2f * size);
            else if (kind < 7) land.Bush(at, 1.3f * size);
            else if (kind == 7) land.Rock(at, 1.2f * size);
            else land.Flower(at, 0.6f * size, kind == 8 ? Palette.Red : SKColors.White);
        }),
        new(sand, new(0xd8, 0x9a, 0x5c), Palette.Red, static (land, at, size, kind) =>
        {
            if (kind < 4) Cactus(land, at, 1.9f * size);
            else if (kind < 8) land.Rock(at, 1.7f * size, new(0xc8, 0x7a, 0x4a));
            else land.Bush(at, 0.9f * size, new(0xb0, 0xa8, 0x4a));
        }),
        new(snow, new(0xb8, 0xcc, 0xe4), Palette.Plum, static (land, at, size, kind) =>
        {
            if (kind < 6) land.Pine(at, 3.4f * size, new(0x4f, 0x9a, 0x92));
            else if (kind == 6) SnowMan(land, at, 0.8f * size);
            else if (kind < 9) land.Rock(at, 1.4f * size, new(0xc4, 0xdc, 0xf4));
            else land.Ball(at, new Vector3(1.3f, 0.5f, 1.1f) * size, Kit.Tone(SKColors.White), 10);
        }),
    ];

    public override void Run(GeneratorOutput output)
    {
        for (int level = 1; level <= looks.Length; level++)
        {
            int fields = level > 2 ? 3 : 2;
            output.Markup($"{Kit.Folder}mesh/land{level}.xml", Land(looks[level - 1], level, fields).ToElement());
            output.Markup($"{Kit.Folder}Level{level}.xml", Level(level, fields));
        }
    }

    static Vector3 Field(int field, int fields) => new(Kit.Middle, Kit.Height, Kit.LastField - (fields - field) * Kit.FieldsApart);

    static Model Land(Look look, int level, int fields)
    {
        Model land = new();
        const float y = Kit.Ground;
        land.Face(Kit.Tone(look.Ground), new(-60, y, -90), new(-60, y, 85), new(60, y, 85), new(60, y, -90));
        land.Path(6.4f, look.Soil, new(Kit.Middle, y, -90), new(Kit.Middle + 0.6f, y, -40), new(Kit.Middle - 0.5f, y, -8),
            new(Kit.Middle, y, 14), new(Kit.Middle, y, 36), new(Kit.Middle + 1, y, 84));
        for (int field = 1; field <= fields; field++)
        {
            Vector3 camp = Field(field, fields) with { Y = y } + new Vector3(0, 0, 14);
            if (field == fields) continue;
            foreach (int side in (ReadOnlySpan<int>)[-1, 1])
            {
                Tent(land, camp + new Vector3(side * 6.6f, 0, 1.5f), look.Roof);
                Flag(land, camp + new Vector3(side * 5, 0, -3.4f), Palette.Red);
                Flag(land, camp + new Vector3(side * 5, 0, -17.8f), Palette.Blue);
            }
        }
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            land.Rampart(new(Kit.Middle + side * 2.75f, y, Kit.Door), new(Kit.Middle + side * 15, y, Kit.Door), 3.2f, look.Roof);
            land.Rampart(new(Kit.Middle + side * 15, y, Kit.Door), new(Kit.Middle + side * 30, y, Kit.Door + 3), 3.2f, look.Roof);
        }
        RandomSource random = new((uint)level * 7);
        for (float z = -80; z < 80; z += 1.9f)
            foreach (int side in (ReadOnlySpan<int>)[-1, 1])
                for (int row = 0; row < 3; row++)
                {
                    Vector3 at = new(Kit.Middle + side * (6.6f + row * 3.6f + random.Range(0f, 2.4f)), y, z + random.Range(-0.8f, 0.8f));
                    int kind = random.Range(0, 10);
                    bool built = MathF.Abs(at.Z - Kit.Door) < 2.5f || at.Z > Kit.Door && row == 0 || InCamp(at, fields);
                    if (!built && random.Value < 0.72f) look.Grow(land, at, random.Range(0.8f, 1.25f), kind);
                }
        return land;
    }

    static bool InCamp(Vector3 at, int fields)
    {
        for (int field = 1; field < fields; field++)
            if (MathF.Abs(at.Z - Field(field, fields).Z - 15) < 2.6f && MathF.Abs(at.X) < 9) return true;
        return false;
    }

    static void Cactus(Model land, Vector3 at, float height)
    {
        Color green = Kit.Tone(new(0x4f, 0xa8, 0x5c));
        float r = height * 0.13f;
        land.Rod(at, Vector3.UnitY, green, 9, (r, 0), (r, height * 0.9f), (r * 0.6f, height), (0, height * 1.03f));
        foreach ((int side, float up) in ((int, float)[])[(-1, 0.4f), (1, 0.55f)])
        {
            Vector3 elbow = at + new Vector3(side * r * 2.6f, height * up, 0);
            land.Rod(at + new Vector3(0, height * up, 0), new(side, 0, 0), green, 7, (r * 0.7f, 0), (r * 0.7f, r * 2.6f), (0, r * 3.2f));
            land.Rod(elbow, Vector3.UnitY, green, 7, (0, -r * 0.7f), (r * 0.7f, 0), (r * 0.7f, height * 0.26f), (0, height * 0.34f));
        }
        land.Ball(at + new Vector3(0, height * 1.03f, 0), new(r * 0.7f), Kit.Tone(Palette.Rose), 7);
    }

    static void SnowMan(Model land, Vector3 at, float size)
    {
        Color white = Kit.Tone(SKColors.White), ink = Kit.Tone(Palette.Ink);
        foreach ((float up, float radius) in ((float, float)[])[(0.5f, 0.7f), (1.4f, 0.5f), (2.1f, 0.36f)])
            land.Ball(at + new Vector3(0, up * size, 0), new(radius * size), white, 12);
        Vector3 nose = at + new Vector3(0, 2.1f, -0.3f) * size, hat = at + new Vector3(0, 2.35f * size, 0);
        land.Rod(nose, -Vector3.UnitZ, Kit.Tone(Palette.Amber), 7, (0.09f * size, 0), (0, 0.4f * size));
        land.Rod(hat, Vector3.UnitY, ink, 12, (0.45f * size, 0), (0.45f * size, 0.06f), (0.28f * size, 0.06f), (0.28f * size, 0.45f * size),
            (0, 0.45f * size));
    }

    static void Tent(Model land, Vector3 at, SKColor color) => land
        .Rod(at, Vector3.UnitY, Kit.Tone(Palette.Cream), 8, (1.3f, 0), (1.15f, 0.8f))
        .Rod(at + new Vector3(0, 0.8f, 0), Vector3.UnitY, Kit.Tone(color), 8, (1.45f, 0), (0.1f, 1.3f), (0, 1.32f))
        .Ball(at + new Vector3(0, 2.15f, 0), new(0.12f), Kit.Tone(Palette.Gold), 7);

    static void Flag(Model land, Vector3 at, SKColor color)
    {
        land.Rod(at, Vector3.UnitY, Kit.Tone(Palette.Wood), 7, (0.07f, 0), (0.05f, 2.6f), (0, 2.6f));
        land.Ball(at + new Vector3(0, 2.65f, 0), new(0.1f), Kit.Tone(Palette.Gold), 7);
        land.Bar(at + new Vector3(0.05f, 2.2f, 0), at + new Vector3(1.2f, 2.05f, 0), 0.7f, Kit.Tone(color), 0.05f, pointed: true);
    }

    // ---- the object tree ----

    static Element Level(int level, int fields)
    {
        Vector3 last = Field(fields, fields);
        Element root = new("object")
        {
            new Element("WallProxy", ("wallList", "#walls/left; #walls/right")),
            Kit.Object("land", default, Kit.Shown("land" + level, "land")),
            Kit.Object("DrawRangeParent", last - new Vector3(0, 0, 4.75f)),
        };
        for (int n = 1; n <= fields; n++)
        {
            Vector3 field = Field(n, fields), camera = n == fields ? new(-0.1f, 18, -9.6f) : new(-0.1f, 13.6f, -8.6f);
            Element box = new("BoxCollider3D", ("size", new Vector3(9.3f, 0.1f, 10.5f)), ("trigger", true));
            Element surface = Kit.Object("surface", new(0, -0.05f, 0), box).Set("layer", "L12");
            Element floor = Kit.Object("floor", new(0, -0.03f, 0), Kit.Shown("floor", "Line"));
            root.Add(Kit.Object("DrawRange" + n, field, new Element("BoxCollider3D", ("size", new Vector3(8.3f, 0.1f, 9.5f)),
                ("offset", new Vector3(0, -0.4f, 0)), ("trigger", true)), surface, floor));
            root.Add(Kit.Object("EnemyBirthRange" + n, field + new Vector3(0, -0.2f, 14),
                new Element("MeshRenderer", ("mesh", Kit.Folder + "mesh/area.xml"), ("enabled", false))));
            root.Add(Kit.Object("CameraPos" + n, field + camera));
            root.Add(Kit.Object("KingPos" + n, field + new Vector3(-3.5f, 0, -3.5f)));
        }
        root.Add(Kit.Object("CameraMovePos", new(Kit.Middle - 0.1f, Kit.Height + 15, Kit.Door - 5)));
        root.Add(Kit.Object("BossPos", last + new Vector3(0, 0, 18)).Set("rotation", new Vector3(0, 180, 0)));
        root.Add(Placed("Door", "Door", last + new Vector3(0, 0, 23)));
        root.Add(Placed("Pieces", "Door_root", last + new Vector3(0, 0, 23)).Set("active", false));
        Element we = Kit.Object("we", default, Placed("King", "King", default), Placed("King112", "King112", default).Set("active", false));
        root.Add(we);
        Element walls = Kit.Object("walls", default);
        foreach ((string name, int side) in ((string, int)[])[("left", -1), ("right", 1)])
            walls.Add(Kit.Object(name, new(Kit.Middle + side * 9.2f, Kit.Height + 1.5f, Kit.Door), new Element("BoxCollider3D",
                ("size", new Vector3(13, 3, 1.2f)))).Set("tag", "Wall"));
        root.Add(walls);
        return root;
    }

    static Element Placed(string template, string name, Vector3 place) =>
        new("object", ("template", $"{Kit.Folder}{template}.xml"), ("name", name), ("position", place));
}
