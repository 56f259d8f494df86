/*
 * Writes Roads.xml, Track.xml and the road's deck picture from the table All. Run turns each Piece
 * into an inactive object with a spline made of its Points. A solid piece gets a surface, several
 * views of scenery and the tag Road; a rail piece gets what Rails builds, which also goes into
 * Track.xml. Rails are built straight but to the length Way, measured on the bent spline, so that
 * they fit it once they are bent.
 */
namespace VelkorEnter.Art;

/// <summary>
/// The pieces that roads are laid of. Each begins at 0 towards z, ends level and straight, and brings what lies below it. Pieces with
/// rails are made twice: as they are, and straight below "Track", from where the game bends what lies on them.
/// </summary>
sealed class RoadPieces : Generator
{
    /// <param name="Turn">Degrees, to the right.</param>
    /// <param name="Rise">How much higher its end lies.</param>
    /// <param name="Hill">How much higher its middle lies than it would otherwise.</param>
    /// <param name="Rails">Has no surface, but two rails.</param>
    /// <param name="Gap">Where the rails are broken off for a moment.</param>
    /// <param name="Coins">How far out on the rails coins lie; 0 for none.</param>
    public sealed record Piece(string Name, float Length, float Turn = 0, float Rise = 0, float Hill = 0, bool Rails = false, float Gap = 0,
        float Coins = 0)
    {
        /// <summary>
        /// Straight and level for Lead at both ends, so that pieces join without a kink; Step is
        /// only the wished spacing of points.
        /// </summary>
        const float Lead = 3, Step = 2.5f;

        public List<Vector3> Points
        {
            get
            {
                List<Vector3> points = [];
                Vector3 at = default;
                // Rounded to whole steps, then the step is fitted: 42 / 2.5 = 16.8 gives 17 steps
                // of about 2.47, hence 18 points.
                int count = (int)MathF.Round(Length / Step);
                float step = Length / count, heading = 0;
                for (int i = 0; i <= count; i++)
                {
                    // `along` runs from 0 to 1 between the leads and is held there within them.
                    // `soft` has no slope at 0 or 1, so a rise starts and ends level; halfway it
                    // is 0.5.
                    float along = Math.Clamp((i * step - Lead) / (Length - 2 * Lead), 0, 1), soft = along * along * (3 - 2 * along);
                    // Height is set afresh from `along` and never added to `at`. The cosine term
                    // is 0 at both ends and 1 halfway, so Hill 5 lifts the middle by 5 and leaves
                    // the end where Rise puts it.
                    points.Add(at with { Y = Rise * soft + Hill * (1 - MathF.Cos(along * MathF.Tau)) / 2 });
                    float next = Math.Clamp(((i + 1) * step - Lead) / (Length - 2 * Lead), 0, 1);
                    // The coming stretch takes the mean of the headings at its two ends, so the
                    // turn is spread evenly and the last stretch has the full Turn.
                    heading = Turn * Angles.ToRadians * (along + next) / 2;
                    at += new Vector3(MathF.Sin(heading), 0, MathF.Cos(heading)) * step;
                }
                return points;
            }
        }

        /// <summary>
        /// Longer than Length where the piece rises or dips, since Length is measured on the flat.
        /// </summary>
        public float Way => new SplineShape([.. Points]).Length;
    }

    /// <summary>
    /// Order counts: the index names the track, seeds the scenery and picks out 0 for the quay and
    /// 1 for the extra views. Here it equals the number in each name.
    /// </summary>
    public static readonly Piece[] All =
    [
        new("Road_0_start", 40),
        new("Road_1_line", 40),
        new("Road_2_left", 42, -36),
        new("Road_3_right", 42, 36),
        new("Road_4_left", 52, -46, Rise: 3),
        new("Road_5_right", 52, 46, Rise: 3),
        new("Road_6_left", 40, -28, Rise: -4),
        new("Road_7_Right", 40, 28, Rise: -4),
        new("Road_8_track", 36, Rails: true, Coins: 1.8f),
        new("Road_9_trackLeft", 42, -32, Rails: true, Coins: 1.8f),
        new("Road_10_trackRight", 42, 32, Rails: true, Coins: 1.8f),
        new("Road_11_track_updown", 44, Hill: 5, Rails: true, Coins: 1.8f),
        new("Road_12_track_updown", 52, Hill: -6, Rails: true),
        new("Road_13_track", 32, Rails: true, Gap: 2.4f),
        new("Road_14_track", 48, Rails: true, Coins: 1.8f),
        new("Road_15_track", 40, Hill: 2.5f, Rails: true),
        new("Road_16_trackLeft", 48, 40, Rails: true),
        new("Road_17_trackRight", 48, -40, Rails: true),
        new("Road_18_track", 40, Rails: true, Gap: 3.2f, Coins: 1.8f),
        new("Road_19_trackLeft", 44, -34, Rise: -3, Rails: true),
        new("Road_20_trackRight", 44, 34, Rise: -3, Rails: true),
        new("Road_21_track", 56, Hill: -4, Rails: true, Coins: 1.8f),
        new("Road_22_track", 36, Hill: 3.5f, Rails: true, Gap: 2.4f),
        new("Road_23_trackUp", 48, Rise: 7, Rails: true, Coins: 1.8f),
        new("Road_24_trackDown", 48, Rise: -7, Rails: true, Coins: 1.8f),
    ];

    /// <summary>
    /// Cross-section in x and y, starting at the left kerb. The road surface is the flat side from
    /// -3.65 to 3.65 at height 0; the kerbs stand 0.2 above it.
    /// </summary>
    static readonly Vector2[] deck =
        [new(-4.15f, 0.2f), new(-3.75f, 0.2f), new(-3.65f, 0), new(3.65f, 0), new(3.75f, 0.2f), new(4.15f, 0.2f), new(4.15f, -0.35f),
            new(2.6f, -1.15f), new(-2.6f, -1.15f), new(-4.15f, -0.35f)];
    /// <summary>
    /// One for each side of `deck`, from point i to the next, so both need the same count.
    /// Transparent marks the surface, which Deck leaves to Top.
    /// </summary>
    static readonly SKColor[] tones =
        [Palette.Cream, Palette.Cream, SKColors.Transparent, Palette.Cream, Palette.Cream, Palette.Cream,
            Mix(Palette.Mauve, Palette.Dusk, 0.3f),
            Palette.Dusk, Mix(Palette.Mauve, Palette.Dusk, 0.3f), Palette.Cream];

    const string Rail = "-0.5 -0.1; -0.42 0; 0.42 0; 0.5 -0.1; 0.5 -0.3; 0.16 -0.5; -0.16 -0.5; -0.5 -0.3";

    public override void Run(GeneratorOutput output)
    {
        output.Picture(Kit.Folder + "deck.png", 1024, 512, Deck);
        output.Text(Kit.Folder + "deck.png.xml", """<Texture wrap="Repeat" mipmaps="true"/>""");

        Element roads = new("object"), track = new("object");
        for (int i = 0; i < All.Length; i++)
        {
            Piece piece = All[i];
            Element road = new("object", ("name", piece.Name), ("active", false)) { new Element("Spline", ("points", piece.Points)) };
            roads.Add(road);
            if (piece.Rails)
            {
                string name = "Track_" + i;
                road.Add(new Element("SplineProxy"));
                Element made = Rails(piece, name);
                made.Add(Scenery(piece, i));
                road.Add(made);
                track.Add(made);
                // The tag stands on the rails themselves and the scenery is already in, so the
                // rest is for solid pieces.
                continue;
            }
            road.Set("tag", "Road");
            Surface(road);
            int views = i == 1 ? 7 : 2; // the straight piece comes most often
            Element below = new("object", ("name", "scenery")) { new Element("Scenery") };
            // Views differ by their seed: piece 1 uses the numbers 1, 5, 9 and so on up to 25.
            for (int n = 0; n < views; n++) below.Add(new Element("object", ("name", "view" + n)) { Scenery(piece, i + n * 4) });
            road.Add(below);
            if (i == 0)
            {
                Element quay = Kit.Object("quay", default, new Element("Spline", ("points", "0 0 -10; 0 0 0")));
                Surface(quay.Set("tag", "Road"));
                road.Add(quay);
                road.Add(Kit.Thing("Gate", new(0, 0, 22)));
            }
        }
        output.Markup(Kit.Folder + "Roads.xml", roads);
        output.Markup(Kit.Folder + "Track.xml", track);
    }

    static void Surface(Element road)
    {
        road.Add(new Element("SplineMesh", ("outline", deck), ("closed", true), ("pieceLength", 2), ("textureLength", 8)));
        road.Add(new Element("MeshRenderer", ("materials", Kit.Folder + "deck.xml")));
        road.Add(new Element("MeshCollider3D"));
    }

    /// <summary>Straight; the game places each part of it along the piece.</summary>
    static Element Rails(Piece piece, string name)
    {
        Element made = new("object", ("name", name)) { new Element("TrackProxy") };
        float way = piece.Way, middle = way / 2;
        (float From, float To)[] parts = piece.Gap > 0 ? [(0, middle - piece.Gap / 2), (middle + piece.Gap / 2, way)] : [(0, way)];
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
            foreach ((float from, float to) in parts)
            {
                // Points lie at most 3 apart and count from the part's own start, as the object is
                // placed at `from`: a part 14.8 long gets 5 stretches of 2.96.
                int count = (int)MathF.Ceiling((to - from) / 3);
                IEnumerable<Vector3> line = Enumerable.Range(0, count + 1).Select(n => new Vector3(side * 1.8f, 0,
                    (to - from) * n / count));
                made.Add(Kit.Object("rail", new(0, 0, from), new("Spline", ("points", line.ToList())),
                    new("SplineMesh", ("outline", Rail), ("closed", true), ("pieceLength", 2)),
                    new("MeshRenderer", ("materials", Kit.Folder + "rail.xml")), new("MeshCollider3D")).Set("tag", "Road"));
            }
        // Ties keep half a unit off a gap: with a way of 40 and a Gap of 3.2, those at 18 and 22
        // are left out.
        for (float z = 2; z < way - 1; z += 4)
            if (piece.Gap == 0 || MathF.Abs(z - middle) > piece.Gap / 2 + 0.5f) made.Add(Kit.Thing("Tie", new(0, 0, z)));
        // on rails, too, legs grow: on every second piece, which has no coins
        if (piece.Coins == 0 && piece.Gap == 0)
            for (float z = 7; z < way - 6; z += 2)
                foreach (int side in (ReadOnlySpan<int>)[-1, 1]) made.Add(Kit.Thing("Pad", new(side * 1.8f, 0, z)));
        // Sides alternate, as z % 5 swings between 3 and 0.5: 8 lies left, 10.5 right, 13 left.
        // Coins keep 1.5 clear of a gap, more than the ties do.
        if (piece.Coins > 0)
            for (float z = 8; z < way - 6; z += 2.5f)
                if (piece.Gap == 0 || MathF.Abs(z - middle) > piece.Gap / 2 + 1.5f)
                    made.Add(Kit.Thing("Coin", new(z % 5 < 2.5f ? piece.Coins : -piece.Coins, 0, z)));
        return made;
    }

    /// <summary>Islands, clouds and balloons below the road and beside it, never where it could lead.</summary>
    static List<Element> Scenery(Piece piece, int number)
    {
        // The calls below draw from one seeded sequence, so adding or moving one changes what
        // comes after it.
        RandomSource random = new((uint)number * 7 + 3);
        string[] islands = ["IslandWood", "IslandHouse", "IslandRock", "IslandMill", "IslandWood", "IslandPond"];
        List<Element> made = [];
        float way = piece.Length;
        int side = number % 2 == 0 ? 1 : -1;
        Add(islands[number % islands.Length], new(side * random.Range(17f, 26f), random.Range(-19f, -12f), way * 0.3f),
            random.Range(0.9f, 1.3f));
        // Three further on in the list, and on the other side, so the two islands of a view differ
        // in kind.
        Add(islands[(number + 3) % islands.Length], new(-side * random.Range(28f, 48f), random.Range(-34f, -22f), way * 0.75f),
            random.Range(1.4f, 2f));
        Add("Cloud", new(-side * random.Range(14f, 30f), random.Range(-26f, -14f), way * random.Value), random.Range(1f, 2f));
        Add("Cloud", new(side * random.Range(4f, 20f), random.Range(-44f, -30f), way * random.Value), random.Range(1.8f, 3f));
        Add("Cloud", new(side * random.Range(40f, 70f), random.Range(-20f, 6f), way * random.Value), random.Range(1.5f, 2.6f));
        if (number % 3 == 0) Add("Balloon", new(-side * random.Range(20f, 34f), random.Range(2f, 12f), way * 0.5f),
            random.Range(0.9f, 1.3f));
        return made;

        void Add(string thing, Vector3 place, float size) => made.Add(Kit.Thing(thing, place).Set("scale", new Vector3(size)));
    }

    /// <summary>All around the road: a band for each side of its outline.</summary>
    static void Deck(SKCanvas c)
    {
        float length = 0, at = 0;
        for (int i = 0; i < deck.Length; i++) length += Vector2.Distance(deck[i], deck[(i + 1) % deck.Length]);
        for (int i = 0; i < deck.Length; i++)
        {
            // A band is as wide as its side's share of the outline: the surface, 7.3 of about
            // 18.3, gets some 408 of the 1024 pixels.
            float wide = Vector2.Distance(deck[i], deck[(i + 1) % deck.Length]) / length * 1024;
            // One pixel over on both sides, so that no gap shows between bands.
            if (tones[i] != SKColors.Transparent) c.DrawRect(at - 1, 0, wide + 2, 512, Fill(tones[i]));
            else Top(at, wide);
            if (i is 0 or 4)
                for (int n = 0; n < 4; n++) c.DrawRect(at - 1, n * 128, wide + 2, 64, Fill(Palette.Red));
            at += wide;
        }

        void Top(float left, float wide)
        {
            SKColor ground = new(0x8f, 0x86, 0xc4), light = Lighter(ground, 0.1f);
            c.DrawRect(left, 0, wide, 512, Fill(ground));
            // Four rows, an even number, so the chequers carry on unbroken where the picture
            // repeats.
            for (int n = 0; n < 4; n++)
                for (int k = 0; k < 4; k++)
                    if ((n + k) % 2 == 0) c.DrawRect(left + wide * k / 4, n * 128, wide / 4, 128, Fill(light));
            SKPaint line = Fill(SKColors.White.WithAlpha(150));
            c.DrawRect(left + 8, 0, 7, 512, line);
            c.DrawRect(left + wide - 15, 0, 7, 512, line);
        }
    }
}
