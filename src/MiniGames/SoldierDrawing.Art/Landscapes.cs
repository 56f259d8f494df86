/*
 * Builds the three levels: ground, scenery, shadows and the tree of named objects. For each level
 * Run has Ground paint, Land fill one model per stretch and a list of shadows, Shadows turn that
 * list into a mesh, and Level write the objects that show these meshes. Houses and the planes of
 * way and meadow are written once for all levels. This works because Field counts back from the
 * last field, which has the same place everywhere.
 */
namespace TraxenEnter.Art;

/// <summary>The three landscapes: what stands in them, and where things are that the game looks for by name.</summary>
sealed class Landscapes : Generator
{
    const float Y = Kit.Ground;

    /// <summary>What is robbed at the end: where each house stands, whereto it looks, and which of the three models it is.</summary>
    static readonly (Vector3 At, float Yaw, int Kind)[] houses = [(new(-5.6f, Y, 36), 160, 0), (new(-1.4f, Y, 39.5f), 176, 1),
        (new(3, Y, 38), 190, 2), (new(6.6f, Y, 34.5f), 215, 0), (new(-5, Y, 43.5f), 168, 2), (new(5.4f, Y, 43.5f), 190, 1)];

    public override void Run(GeneratorOutput output)
    {
        for (int level = 1; level <= Landscape.All.Length; level++)
        {
            Landscape look = Landscape.All[level - 1];
            // Two fields for levels 1 and 2, three for the last.
            int fields = level > 2 ? 3 : 2;
            Ground.Paint(output, look.Name, look);
            List<(Vector3 At, float Size)> shadows = [];
            // Land also fills the list of shadows, so it must run before Shadows reads it.
            Model[] stretches = Land(look, level, fields, shadows);
            for (int n = 0; n < stretches.Length; n++) output.Markup($"{Kit.Folder}mesh/land{level}-{n}.xml", stretches[n].ToElement());
            output.Markup($"{Kit.Folder}mesh/shadows{level}.xml", Shadows(shadows));
            output.Markup($"{Kit.Folder}Level{level}.xml", Level(look, level, fields));
        }
        // The houses are the same for all levels; Land merely keeps their places free and sets
        // things before them.
        output.Markup(Kit.Folder + "Houses.xml", new Element("object")
        {
            houses.Select(static (house, n) => new Element("object", ("template", Kit.Folder + "House.xml"), ("name", "house" + (n + 1)),
                ("position", house.At), ("rotation", new Vector3(0, house.Yaw, 0))) { Kit.Shown("house" + house.Kind) }),
        });
        // Twelve wide, as the way's picture is; the two halves of the meadow start where it ends,
        // so no planes overlap.
        output.Markup(Kit.Folder + "mesh/way.xml", new Model().Face(Color.White, Corners(Kit.Middle - 6, Kit.Middle + 6)).ToElement());
        output.Markup(Kit.Folder + "mesh/meadow.xml", new Model().Face(Color.White, Corners(Kit.Middle - 66, Kit.Middle - 6))
            .Face(Color.White, Corners(Kit.Middle + 6, Kit.Middle + 66)).ToElement());

        // The order of the corners decides which side is seen; it is that of the floor in
        // FieldThings.
        static Vector3[] Corners(float left, float right) => [new(left, Y, -90), new(left, Y, 85), new(right, Y, 85), new(right, Y, -90)];
    }

    /// <summary>
    /// Fields count from 1. With three of them they lie at z = -44, -20 and 4; with two, at -20 and
    /// 4.
    /// </summary>
    static Vector3 Field(int field, int fields) => new(Kit.Middle, Kit.Height, Kit.LastField - (fields - field) * Kit.FieldsApart);

    /// <summary>As many as there are fields, and one for the village: what the camera doesn't see isn't drawn.</summary>
    static Model[] Land(Landscape look, int level, int fields, List<(Vector3 At, float Size)> shadows)
    {
        Model[] stretches = [.. Enumerable.Range(0, fields + 1).Select(static _ => new Model())];
        List<(Vector3 At, float Size)> built = []; // nothing grows there
        // The last field is left out: the rampart and the village follow it instead of a stream
        // and a camp.
        for (int field = 1; field < fields; field++)
        {
            Vector3 middle = Field(field, fields) with { Y = Y };
            // The stream doesn't go through Stand, so IsFree keeps its place clear with the same
            // 8.2; change both.
            Pieces.Stream(stretches[field - 1], middle + new Vector3(0, 0, 8.2f), look);
            foreach (int side in (ReadOnlySpan<int>)[-1, 1])
            {
                Stand(middle + new Vector3(side * 6.7f, 0, 15.5f), 3.6f, (land, at) => Pieces.Tent(land, at, Palette.Red));
                Stand(middle + new Vector3(side * 4.9f, 0, 11.4f), 0.8f, (land, at) => Pieces.Flag(land, at, Palette.Red, side));
                Stand(middle + new Vector3(side * 5, 0, 5.6f), 0.8f, (land, at) => Pieces.Flag(land, at, Palette.Blue, side));
            }
            // The last Place sets the model back to the origin, as other things are added to the
            // same stretch later.
            Stand(middle + new Vector3(-5.3f, 0, 13.3f), 1.2f, (land, at) => land.Place(at, 20).Add(Props.Crate(0.8f)).Place(default));
            Stand(middle + new Vector3(5.2f, 0, 13.4f), 1.1f, (land, at) => land.Place(at).Add(Props.Barrel(0.9f)).Place(default));
        }
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            // The walls leave 5.5 units between them for the door, which is 4.4 wide. The second
            // pair goes on where the first ends and bends back by 3.
            stretches[^1].Rampart(new(Kit.Middle + side * 2.75f, Y, Kit.Door), new(Kit.Middle + side * 15, Y, Kit.Door), 3.2f, look.Roof);
            stretches[^1].Rampart(new(Kit.Middle + side * 15, Y, Kit.Door), new(Kit.Middle + side * 30, Y, Kit.Door + 3), 3.2f, look.Roof);
            Stand(new(Kit.Middle + side * 7.8f, Y, Kit.Door - 6.5f), 3.6f, (land, at) => Pieces.Tent(land, at, Palette.Red));
            Stand(new(Kit.Middle + side * 5.4f, Y, Kit.Door - 3), 0.9f, (land, at) => Pieces.Flag(land, at, Palette.Red, side));
        }
        foreach ((Vector3 at, float yaw, int kind) in houses)
        {
            // Nothing is added, but the place is kept free and the house gets its shadow.
            Stand(at, 4.4f, static (_, _) => { });
            // The direction the house looks to, and one square to it on the ground: at a yaw of
            // 180 front is -z and aside is -x.
            Vector3 front = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(0, yaw, 0)), aside = new(front.Z, 0, -front.X);
            Stand(at + front * 1.7f + aside * 1.25f, 1.3f, (land, chest) => land.Place(chest,
                yaw - 12).Add(Props.Chest(0.9f)).Place(default));
            if (kind == 1) Stand(at + front * 1.6f - aside * 1.5f, 1, (land,
                barrel) => land.Place(barrel).Add(Props.Barrel(0.8f)).Place(default));
            if (look.HasSnow) Pieces.SnowOnRoof(stretches[^1], at, yaw);
        }
        RandomSource random = new((uint)level * 7);
        for (float z = Field(1, fields).Z - 9; z < 64; z += 2)
            foreach (int side in (ReadOnlySpan<int>)[-1, 1])
                for (int row = 0; row < 3; row++)
                {
                    // The three rows lie between 6.2 and 14.6 units from the middle, clear of the
                    // way, whose dark rim ends below 4.
                    Vector3 at = new(Kit.Middle + side * (6.2f + row * 3.1f + random.Range(0f, 2.2f)), Y, z + random.Range(-0.8f, 0.8f));
                    (int kind, float size, bool grows) = (random.Range(0, 10), random.Range(0.8f, 1.25f), random.Value < 0.74f);
                    // Kinds 0 to 4 become 5 to 9, so the front row has twice as many of those.
                    if (row == 0 && kind < 5) kind += 5; // trees stand back, so that they hide nobody
                    // All random numbers are drawn before the tests, so a place that isn't free
                    // doesn't shift what grows after it. Grow adds the thing and gives the width
                    // of its shadow.
                    if (grows && IsFree(at)) shadows.Add((at, look.Grow(Stretch(at), at, size, kind)));
                }
        return stretches;

        // Each stretch begins 9 before a field. With two fields the first runs from z = -29 to -5,
        // the second to 19, and the last takes all beyond; the clamp catches what strays over the
        // ends.
        Model Stretch(Vector3 at) => stretches[Math.Clamp((int)((at.Z - Field(1, fields).Z + 9) / Kit.FieldsApart), 0, fields)];

        void Stand(Vector3 at, float size, Action<Model, Vector3> add)
        {
            add(Stretch(at), at);
            // The one size serves twice, as the room kept free and as the width of the shadow.
            built.Add((at, size));
            shadows.Add((at, size));
        }

        bool IsFree(Vector3 at)
        {
            // Free of growth are a strip along the rampart and the passage from the door to the
            // houses.
            if (MathF.Abs(at.Z - Kit.Door) < 2.5f || at.Z > Kit.Door && at.Z < 34 && MathF.Abs(at.X) < 6) return false;
            for (int field = 1; field < fields; field++)
                if (MathF.Abs(at.Z - Field(field, fields).Z - 8.2f) < 2.6f) return false; // the stream
            // A house of 4.4 keeps others 3.32 away. Grown things are not in this list, so they
            // may stand in each other.
            return built.TrueForAll(each => Vector3.Distance(each.At, at) > each.Size * 0.55f + 0.9f);
        }
    }

    /// <summary>One soft spot for each, seen from above.</summary>
    static Element Shadows(List<(Vector3 At, float Size)> spots)
    {
        List<Vector3> corners = [];
        List<int> triangles = [];
        foreach ((Vector3 at, float size) in spots)
        {
            // Taken before the corners are added: the second spot starts at 4 and gets the
            // triangles 4, 5, 6 and 4, 6, 7.
            int first = corners.Count;
            // Raised by 0.03 so as not to flicker in the ground, and moved a little to the side,
            // as if light came slantwise.
            Vector3 middle = at + new Vector3(size * 0.12f, 0.03f, -size * 0.06f), x = new(size * 0.62f, 0, 0), z = new(0, 0, size * 0.5f);
            corners.AddRange([middle - x - z, middle - x + z, middle + x + z, middle + x - z]);
            triangles.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
        // Normals, uv and colours need one entry for each corner, and the uv must follow the order
        // in which the corners were added.
        return new("Mesh", ("vertices", corners), ("normals", Enumerable.Repeat(Vector3.UnitY, corners.Count)),
            ("uv", Enumerable.Repeat<Vector2[]>([new(0, 0), new(0, 1), new(1, 1), new(1, 0)], spots.Count).SelectMany(static each => each)),
            ("colors", Enumerable.Repeat(Color.White, corners.Count)), ("triangles", triangles));
    }

    // ---- the object tree ----

    static Element Level(Landscape look, int level, int fields)
    {
        Vector3 last = Field(fields, fields);
        // WallProxy finds the walls by path, so the names "walls", "left" and "right" further down
        // must stay.
        Element root = new("object")
        {
            new Element("WallProxy", ("wallList", "#walls/left; #walls/right")),
            Kit.Object("meadow", default, Kit.Shown("meadow", look.Name + "-meadow")),
            Kit.Object("way", default, Kit.Shown("way", look.Name + "-way")),
            Kit.Object("shadows", default, Kit.Shown("shadows" + level, "shadows")),
            Kit.Object("land", default, [.. Enumerable.Range(0, fields + 1).Select(n => Kit.Object("land" + n, default,
                Kit.Shown($"land{level}-{n}")))]),
            Kit.Object("DrawRangeParent", last - new Vector3(0, 0, 4.75f)),
        };
        for (int n = 1; n <= fields; n++)
        {
            Vector3 field = Field(n, fields), camera = n == fields ? new(-0.1f, 18, -9.6f) : new(-0.1f, 13.6f, -8.6f);
            // Half a unit larger on every side than the field's own collider below.
            Element box = new("BoxCollider3D", ("size", new Vector3(9.3f, 0.1f, 10.5f)), ("trigger", true));
            Element surface = Kit.Object("surface", new(0, -0.05f, 0), box).Set("layer", "L12");
            // Floor and shade lie at heights 2.17 and 2.16, in this order above the ground at
            // 2.12, so that none hides the wrong one.
            Element floor = Kit.Object("floor", new(0, -0.03f, 0), Kit.Shown("floor", "Line"),
                Kit.Object("shade", new(0, -0.01f, -0.13f), Kit.Shown("floor-shade", "floor-shade")));
            root.Add(Kit.Object("DrawRange" + n, field, new Element("BoxCollider3D", ("size", new Vector3(8.3f, 0.1f, 9.5f)),
                ("offset", new Vector3(0, -0.4f, 0)), ("trigger", true)), surface, floor));
            root.Add(Kit.Object("EnemyBirthRange" + n, field + new Vector3(0, -0.2f, 14),
                new Element("MeshRenderer", ("mesh", Kit.Folder + "mesh/area.xml"), ("enabled", false))));
            root.Add(Kit.Object("CameraPos" + n, field + camera));
            root.Add(Kit.Object("KingPos" + n, field + new Vector3(-3.3f, 0, -3.5f)));
        }
        root.Add(Kit.Object("CameraMovePos", new(Kit.Middle - 0.1f, Kit.Height + 15, Kit.Door - 5)));
        root.Add(Kit.Object("BossPos", last + new Vector3(0, 0, 18)).Set("rotation", new Vector3(0, 180, 0)));
        // Both stand at z = 4 + 23 = 27, which is Kit.Door written out again; the rampart and
        // walls use the constant. The pieces start switched off.
        root.Add(Placed("Door", "Door", last + new Vector3(0, 0, 23)));
        root.Add(Placed("Pieces", "Door_root", last + new Vector3(0, 0, 23)).Set("active", false));
        Element we = Kit.Object("we", default, Placed("King", "King", default), Placed("King112", "King112", default).Set("active", false));
        root.Add(we);
        Element walls = Kit.Object("walls", default);
        // Thirteen wide around 9.2, so each wall's inner edge is 2.7 from the middle, next to the
        // opening in the rampart.
        foreach ((string name, int side) in ((string, int)[])[("left", -1), ("right", 1)])
            walls.Add(Kit.Object(name, new(Kit.Middle + side * 9.2f, Kit.Height + 1.5f, Kit.Door), new Element("BoxCollider3D",
                ("size", new Vector3(13, 3, 1.2f)))).Set("tag", "Wall"));
        root.Add(walls);
        return root;
    }

    /// <summary>
    /// Unlike Kit.Object, this writes the position even when it is zero.
    /// </summary>
    static Element Placed(string template, string name, Vector3 place) =>
        new("object", ("template", $"{Kit.Folder}{template}.xml"), ("name", name), ("position", place));
}
