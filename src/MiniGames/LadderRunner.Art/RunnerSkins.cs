/*
 * Writes the material and the three object documents with which the shop shows its goods. Stick
 * builds a pair of legs from meshes, Rider wraps a rider's template, and Save gathers such parts
 * under one root. The large display gets sticks of two cubes with an extra "Shown" object, while
 * the cells get sticks of one cube followed by the riders. Parts are named by number, which ties
 * them to the index they were built from.
 */
namespace VelkorEnter.Art;

/// <summary>Sticks and riders as the shop shows them: before its canvas, without a road.</summary>
sealed class RunnerSkins : Generator
{
    /// <summary>
    /// Stick 0 is named 3001 and rider 2 is named 3103. The two ranges stay apart for up to 100
    /// sticks.
    /// </summary>
    const int FirstStick = 3001, FirstRider = 3101;
    const float Spread = 24, CubeHeight = 1.8f;

    public override void Run(GeneratorOutput output)
    {
        output.Markup(Kit.Folder + "shelf.xml", new Element("Material", ("shader", "Inked")));
        Save("ShelfSticks", Enumerable.Range(0, RunnerModels.Sticks).Select(i =>
        {
            Element stick = Stick(i, 2);
            stick.Add(Kit.Thing("Shown", default));
            return stick;
        }));
        Save("ShelfRiders", Enumerable.Range(0, Cast.RiderCount).Select(Rider));
        Save("ShelfCells", [.. Enumerable.Range(0, RunnerModels.Sticks).Select(i => Stick(i, 1)), .. Enumerable.Range(0, Cast.RiderCount)
            .Select(Rider)]);

        void Save(string name, IEnumerable<Element> parts) => output.Markup($"{Kit.Folder}{name}.xml", new Element("object") { parts });
    }

    /// <summary>Stands on its wheels, with its seat at the origin.</summary>
    static Element Stick(int which, int cubes)
    {
        Element stick = new("object", ("name", FirstStick + which)) { Part("seat", "seat", default) };
        // The side gives the sign for both the offset and the lean, so the legs start 0.12 left
        // and right of the seat and are turned 24 degrees in opposite directions.
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            Element leg = new("object", ("name", side < 0 ? "left" : "right"), ("position", new Vector3(side * 0.12f, 0, 0)),
                ("rotation", new Vector3(0, 0, side * Spread)));
            for (int i = 0; i < cubes; i++) leg.Add(Part("cube" + i, "cube", new(0, -i * CubeHeight, 0)));
            // The wheel sits below the last cube: with two cubes at -2 * 1.8 - 0.35 = -3.95. Its
            // opposite turn cancels the lean of the leg, so it stands upright.
            leg.Add(Part("wheel", "wheel", new(0, -cubes * CubeHeight - 0.35f, 0)).Set("rotation", new Vector3(0, 0, -side * Spread)));
            stick.Add(leg);
        }
        return stick;

        // The mesh file is chosen by kind and stick index, such as cube0.xml, while the object's
        // name may carry a running number of its own.
        Element Part(string name, string mesh, Vector3 place) => Kit.Object(name, place,
            new Element("MeshRenderer", ("mesh", $"{Kit.Folder}mesh/{mesh}{which}.xml"), ("materials", Kit.Folder + "shelf.xml"),
                ("sortingOrder", 1)));
    }

    static Element Rider(int which) =>
        new("object", ("name", FirstRider + which))
        {
            new Element("object", ("template", $"{Kit.Folder}rider{which}.xml"), ("name", "rider"), ("scale", new Vector3(1.5f)))
            {
                new Element("object", ("name", "body03")) { new Element("SkinnedMeshRenderer", ("sortingOrder", 1)) },
            },
        };
}
