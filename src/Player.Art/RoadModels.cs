/*
 * Writes a repeating texture of planks, three dotted balls and a beetle for a scene of roads. The
 * local function Ball builds and saves one ball in the colours it is given, while Planks paints
 * the texture from a fixed seed, so each run gives the same grain.
 */
namespace Ostra.Player.Art;

/// <summary>What the gallery's page of roads is made of.</summary>
sealed class RoadModels : Generator
{
    const int Size = 128;

    public override void Run(GeneratorOutput output)
    {
        output.Picture("gallery/roads/planks.png", Size, Size, Planks);
        output.Text("gallery/roads/planks.png.xml", """<Texture wrap="Repeat" mipmaps="true"/>""");
        Ball("yellow", new(1, 0.8f, 0.25f), new(0.95f, 0.4f, 0.3f));
        Ball("blue", new(0.35f, 0.7f, 1), Color.White);
        Ball("green", new(0.45f, 0.85f, 0.5f), new(1, 0.95f, 0.6f));

        Color shell = new(0.9f, 0.25f, 0.3f), dark = new(0.16f, 0.12f, 0.2f);
        Model beetle = new Model().Ball(new(0, 0.2f, 0), new(0.26f, 0.2f, 0.34f), shell)
            .Ball(new(0, 0.17f, 0.32f), new(0.15f, 0.13f, 0.13f), dark);
        // The height falls with the distance from the middle to follow the curved shell: at (0.12,
        // 0.14) it is about 0.323, which leaves just the top of the dot showing.
        foreach ((float x, float z) in ((float, float)[])[(0.12f, 0.14f), (-0.12f, 0.14f), (0.14f, -0.1f), (-0.14f, -0.1f)])
            beetle.Ball(new(x, 0.35f - z * z - x * x / 2, z), new(0.06f, 0.04f, 0.06f), dark, 8);
        output.Markup("gallery/roads/beetle.xml", beetle.ToElement());

        void Ball(string name, Color color, Color dots)
        {
            Model ball = new Model().Ball(default, new(0.45f), color, 24);
            // A dot on both ends of each axis, flattened along it from 0.22 to 0.075. It reaches
            // 0.39 + 0.075 = 0.465, just beyond the ball's radius of 0.45.
            foreach (Vector3 way in (Vector3[])[Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ])
                foreach (int side in (int[])[-1, 1]) ball.Ball(side * 0.39f * way, new Vector3(0.22f) - 0.145f * way, dots, 12);
            output.Markup($"gallery/roads/{name}.xml", ball.ToElement());
        }
    }

    /// <summary>Two boards across the road, each with its grain.</summary>
    static void Planks(SKCanvas c)
    {
        Random random = new(3);
        c.Clear(new(0x8a, 0x5a, 0x3c));
        for (int board = 0; board < 2; board++)
        {
            SKColor wood = board == 0 ? new(0xe9, 0xb8, 0x7e) : new(0xdd, 0xa8, 0x6c);
            // Each board leaves two pixels dark above and below, so the groove is four wide
            // between the boards and also where the texture repeats.
            c.DrawRect(0, board * Size / 2 + 2, Size, Size / 2 - 4, Fill(wood));
            // Grain starts 6 to 55 pixels into its board and is two high, so it stays on the wood.
            // It runs the full width and therefore repeats without a seam.
            for (int line = 0; line < 5; line++)
                c.DrawRect(0, board * Size / 2 + 6 + random.Next(Size / 2 - 14), Size, 2, Fill(Darker(wood, 0.93f)));
        }
    }
}
