/*
 * Writes the markup of the game's templates and three small pictures. Run fills one root element,
 * first with the fixed objects and then with a cube and a stick per skin, and writes it once it is
 * complete. The meshes are referred to by path and come from RunnerModels, whose count of sticks
 * drives the loop.
 */
namespace VelkorEnter.Art;

/// <summary>All templates that the game asks for under its own name: the road's, the rider, and a stick with its cubes for each
/// skin.</summary>
sealed class RunnerParts : Generator
{
    const int FirstStick = 3001;

    public override void Run(GeneratorOutput output)
    {
        Element all = new("object")
        {
            Kit.Thing("Roads", default), Kit.Thing("Track", default), Kit.Thing("Items", default, "Item"), Kit.Thing("Player", default),
            new Element("object", ("name", "Road"), ("active", false)) { new Element("QuenlarRoad") },
        };
        for (int i = 0; i < RunnerModels.Sticks; i++)
        {
            // The first skin's cube has no number: the names run StickCube, StickCube3002,
            // StickCube3003 and so on, while the sticks start at RollerStick3001. The stick's
            // stickCubeName below takes the same variable, which keeps the pair together.
            string cube = "StickCube" + (i == 0 ? "" : FirstStick + i);
            all.Add(new Element("object", ("template", Kit.Folder + "Cube.xml"), ("name", cube)) { Mesh("cube", i) });
            Element wheels = new("object", ("name", "Wheel"));
            foreach (string wheel in (ReadOnlySpan<string>)["wheelL", "wheelR"])
                wheels.Add(new Element("object", ("name", wheel)) { new Element("object", ("name", "disc")) { Mesh("wheel", i) } });
            all.Add(new Element("object", ("template", Kit.Folder + "Stick.xml"), ("name", "RollerStick" + (FirstStick + i)))
            {
                new Element("RollerStickProxy", ("stickCubeName", cube)),
                new Element("object", ("name", "Center")) { new Element("object", ("name", "seat")) { Mesh("seat", i) } },
                wheels,
            });
        }
        output.Markup(Kit.Folder + "Quenlar.xml", all);

        output.Picture(Kit.Folder + "spark.png", 64, 64, c =>
        {
            Glow(c, 32, 32, 30, SKColors.White);
            c.DrawCircle(32, 32, 9, Fill(SKColors.White));
        });
        // The shape stays at least 10 pixels from the picture's edges, which leaves room for the
        // outline of 9.
        output.Picture(Kit.Folder + "hand.png", 160, 190, c => Outlined(c, 9, c =>
        {
            const string palm = "M62 100 L62 34 C62 16 88 16 88 34 L88 82 C92 74 108 76 110 88 C116 80 132 84 132 96 C140 92 150 98 150 110 L150 130 "
                + "C150 160 132 176 104 176 C80 176 70 164 58 146 L34 116 C26 104 40 92 52 102 Z";
            Solid(c, Palette.Cream, palm, 6);
        }));
        // A double arrow, mirrored about x 310. The heads overlap the bar by 10 so that they join
        // into one outline.
        output.Picture(Kit.Folder + "way.png", 620, 90, c => Outlined(c, 8, c =>
        {
            SKColor gold = Palette.Gold;
            Shape(c, gold, "M60 36 L560 36 L560 54 L60 54 Z");
            Shape(c, gold, "M18 45 L70 14 L70 76 Z");
            Shape(c, gold, "M602 45 L550 14 L550 76 Z");
        }));
    }

    /// <summary>
    /// Must give the path under which RunnerModels saves, such as mesh/cube0.xml.
    /// </summary>
    static Element Mesh(string part, int stick) => new("MeshRenderer", ("mesh", $"{Kit.Folder}mesh/{part}{stick}.xml"));
}
