/*
 * Builds the finish as Final.xml, along with the meshes and prize pictures it refers to. Run makes
 * thirteen coloured steps, one behind the other and each 1.12 higher than the last, then a long
 * deck as step14, then coins, a gate and scenery. Its local Add places a mesh with collider and
 * prize; the name it is given must be that of the mesh file written before, as Kit.Shown builds
 * the path from it.
 */
namespace VelkorEnter.Art;

/// <summary>The steps behind every road, with their prizes, and the deck of those who have cubes left on the last one.</summary>
sealed class FinalSteps : Generator
{
    const int Steps = 13;
    const float Length = 6.3f, Height = 1.12f, Deck = 57.5f;

    static readonly SKColor[] tones = [Palette.Day, Palette.Blue, new(0x7a, 0x5c, 0xe0), Palette.Rose, Palette.Red, Palette.Apricot,
        Palette.Amber];

    public override void Run(GeneratorOutput output)
    {
        Element final = new("object", ("active", false)) { new Element("FinalProxy") };
        for (int n = 1; n <= Steps; n++)
        {
            // Whole-number division gives two steps to a colour: n = 1 and 2 take tone 0, 3 and 4
            // take tone 1, and 13 alone takes tone 6.
            SKColor tone = Mix(tones[(n - 1) * (tones.Length - 1) / (Steps - 1)], Palette.Cream, 0.15f);
            Color top = Kit.Tone(tone), light = Kit.Tone(Lighter(tone, 0.35f)), dark = Kit.Tone(Darker(tone, 0.7f));
            // The origin is the front edge at the top: a slab 1.3 high centred at -0.65 ends at y
            // = 0, as the collider in Add does.
            Model step = new Model().Box(new(0, -0.65f, Length / 2), new(8.4f, 1.3f, Length), top)
                .Box(new(0, -0.12f, 0.2f), new(8.6f, 0.3f, 0.4f), light)
                .Box(new(0, -4, Length / 2), new(5, 6, Length * 0.7f), dark);
            output.Markup($"{Kit.Folder}mesh/step{n}.xml", step.ToElement());
            // Steps 1 and 2 both show ×1, step 3 shows ×2 and step 13 shows ×12.
            Add("step" + n, Length * (n - 1), Height * (n - 1), Length, Math.Max(n - 1, 1), 1);
        }
        Model deck = new Model().Box(new(0, -0.65f, Deck / 2), new(8.4f, 1.3f, Deck), Kit.Tone(Palette.Gold))
            .Box(new(-4.1f, 0.1f, Deck / 2), new(0.4f, 0.4f, Deck), Kit.Tone(Palette.Cream))
            .Box(new(4.1f, 0.1f, Deck / 2), new(0.4f, 0.4f, Deck), Kit.Tone(Palette.Cream));
        for (float z = 4; z < Deck; z += 12) deck.Box(new(0, -5, z), new(4, 8, 3), Kit.Tone(Darker(Palette.Amber, 0.75f)));
        output.Markup(Kit.Folder + "mesh/step14.xml", deck.ToElement());
        // It starts at z = 81.9 and y = 14.56, right behind step 13.
        Add("step14", Length * Steps, Height * Steps, Deck, 20, 2.2f);

        Element coins = new("object", ("name", "coin"));
        // Twelve rows, from 6 to 50 along the deck, leaving both ends free.
        for (float z = 6; z < Deck - 6; z += 4)
            foreach (int side in (ReadOnlySpan<int>)[-1, 1])
                coins.Add(Kit.Thing("Coin", new(side * 0.9f, Height * Steps, Length * Steps + z)));
        final.Add(coins);
        final.Add(Kit.Thing("Gate", new(0, Height * Steps, Length * Steps + Deck - 2)));
        final.Add(Kit.Thing("IslandMill", new(24, -14, 30)).Set("scale", new Vector3(1.6f)));
        final.Add(Kit.Thing("IslandHouse", new(-26, -12, 62)).Set("scale", new Vector3(1.7f)));
        final.Add(Kit.Thing("IslandWood", new(22, -8, 116)).Set("scale", new Vector3(1.8f)));
        final.Add(Kit.Thing("Cloud", new(-20, -24, 20)).Set("scale", new Vector3(2.6f)));
        final.Add(Kit.Thing("Cloud", new(14, -30, 90)).Set("scale", new Vector3(3)));
        final.Add(Kit.Thing("Balloon", new(-20, 12, 110)));
        output.Markup(Kit.Folder + "Final.xml", final);

        void Add(string mesh, float z, float y, float length, int prize, float size)
        {
            if (prize == 1 || size > 1 || prize > 1) Prize(output, prize);
            // The prize lies flat, 0.03 above the surface so that the two don't flicker through
            // each other.
            final.Add(Kit.Object(mesh, new(0, y, z), Kit.Shown(mesh),
                new Element("BoxCollider3D", ("size", new Vector3(8.4f, 1.3f, length)), ("offset", new Vector3(0, -0.65f, length / 2))),
                new Element("object", ("name", "prize"), ("position", new Vector3(0, 0.03f, size > 1 ? 10 : length * 0.5f)),
                    ("rotation", "90 0 0"), ("scale", new Vector3(size)))
                {
                    new Element("SpriteRenderer", ("sprite", $"{Kit.Folder}prize{prize}.png")),
                }).Set("tag", "Road"));
        }
    }

    static void Prize(GeneratorOutput output, int prize)
    {
        output.Picture($"{Kit.Folder}prize{prize}.png", 256, 160,
            c => Outlined(c, 9, c => Letters(c, Palette.Cream, 18, "×" + prize, 128, 124, 84)));
        output.Text($"{Kit.Folder}prize{prize}.png.xml", """<Texture mipmaps="true"><sprite pixelsPerUnit="48"/></Texture>""");
    }
}
