/*
 * Builds a breakable brick wall as an object tree and writes the meshes around it: ground, ball,
 * bricks, half bricks and pillar. Run writes one whole and one half mesh for each clay colour, and
 * Wall refers to them by the same NameOf, so file names and references stay in step. Wall lays the
 * rows from the bottom up and keeps the spans of the row beneath, from which it finds the bricks
 * that each new brick must be joined to.
 */
namespace Ostra.Player.Art;

/// <summary>The wall that balls break in the gallery: each brick is joined to those beside and below it.</summary>
sealed class JointModels : Generator
{
    const string Folder = "gallery/joints/";
    const int Columns = 6, Rows = 9;
    const float Width = 1, Height = 0.5f, Depth = 0.5f;

    static readonly Color Ink = new(0.24f, 0.17f, 0.28f), Cream = new(1, 0.95f, 0.86f);
    static readonly Color[] clay = [new(0.95f, 0.5f, 0.36f), new(0.98f, 0.6f, 0.42f), new(0.9f, 0.42f, 0.34f)];

    public override void Run(GeneratorOutput output)
    {
        Color stage = new(0.5f, 0.46f, 0.72f);
        // The profile ends 0.6 above its origin at -0.6, so the top of the ground lies at y 0,
        // where the lowest row of bricks stands.
        output.Markup(Folder + "ground.xml", new Model()
            .Turned(new(0, -0.6f, 0), stage, 64, (0, 0), (8.6f, 0), (9, 0.2f), (9, 0.5f), (8.9f, 0.6f), (0, 0.6f)).ToElement());
        output.Markup(Folder + "ball.xml", new Model().Ball(default, new(0.42f), Ink, 24).Ring(default, 0.4f, 0.05f, Cream).ToElement());
        for (int i = 0; i < clay.Length; i++)
            foreach (bool half in (ReadOnlySpan<bool>)[false, true])
            {
                Vector3 size = new(half ? Width / 2 : Width, Height, Depth);
                // The mesh is 0.03 smaller than the collider that Wall gives the brick, which
                // leaves visible seams between bricks whose colliders touch.
                output.Markup($"{Folder}{NameOf(i, half)}.xml", new Model().Box(default, size - new Vector3(0.03f), clay[i]).ToElement());
            }
        output.Markup(Folder + "pillar.xml", new Model().Box(new(0, 2.4f, 0), new(0.7f, 4.8f, 0.8f), new(0.62f, 0.58f, 0.8f))
            .Box(new(0, 4.9f, 0), new(0.95f, 0.25f, 1.05f), Cream).Box(new(0, 0.1f, 0), new(0.95f, 0.25f, 1.05f), Cream).ToElement());
        output.Markup(Folder + "Wall.xml", Wall());
    }

    static string NameOf(int color, bool half) => (half ? "half" : "brick") + color;

    static Element Wall()
    {
        Element wall = new("object");
        List<(string Name, float From, float To)> below = [];
        for (int row = 0; row < Rows; row++)
        {
            List<(string Name, float From, float To)> bricks = [];
            float end = Columns * Width / 2;
            // The row runs from -3 to 3; the tolerance keeps a rounding remainder from becoming
            // one more sliver of a brick.
            for (float from = -end; from < end - 0.01f;)
            {
                // Odd rows begin with a half brick, and Min cuts their last one to a half as well:
                // -3 to -2.5, five whole bricks, then 2.5 to 3.
                float to = MathF.Min(from + (row % 2 == 1 && bricks.Count == 0 ? Width / 2 : Width), end);
                string name = $"brick{row}-{bricks.Count}";
                bool half = to - from < Width - 0.01f;
                // The remainder must stay below the number of clay colours, or the name has no
                // mesh; neighbours in a row get different colours.
                string mesh = $"./{NameOf((row * 2 + bricks.Count) % 3, half)}.xml";
                Element brick = new("object", ("name", name), ("position", new Vector3((from + to) / 2, (row + 0.5f) * Height, 0)))
                {
                    new Element("MeshRenderer", ("mesh", mesh), ("materials", "./clay.xml")),
                    new Element("BoxCollider3D", ("size", new Vector3(to - from, Height, Depth)), ("friction", 0.6f)),
                    new Element("Body3D", ("mass", half ? 0.5f : 1)),
                };
                if (row == 0) brick.Add(Joint("", -Height / 2));
                else
                    foreach ((string other, float left, float right) in below)
                        if (left < to - 0.01f && right > from + 0.01f) brick.Add(Joint(other, -Height / 2));
                if (bricks.Count > 0) brick.Add(Joint(bricks[^1].Name, 0));
                if (row > 0 && (bricks.Count == 0 || to > end - 0.01f)) brick.Add(Joint("", 0)); // to the pillars
                wall.Add(brick);
                bricks.Add((name, from, to));
                from = to;
            }
            // The next row needs this list, so each row fills a new one instead of clearing it.
            below = bricks;
        }
        return wall;

        static Element Joint(string other, float down)
        {
            Element joint = new("FixedJoint3D", ("anchor", new Vector3(0, down, 0)), ("breakForce", 200), ("breakTorque", 300));
            if (other.Length > 0) joint.Attributes.Add(new("connected", "#" + other));
            return joint;
        }
    }
}
