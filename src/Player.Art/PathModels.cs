/*
 * Writes the meshes for a scene about finding paths, and an animated doll to walk in it. Run
 * builds each model from boxes and turned profiles and saves it under gallery/paths; only the wall
 * has a method of its own, because its merlons come from a loop. The models stand on y 0, so a
 * scene can place them on the meadow without an offset.
 */
namespace Ostra.Player.Art;

/// <summary>What the gallery's page of paths is made of: a meadow, a wall with a gate, and who wants to get through.</summary>
sealed class PathModels : Generator
{
    static readonly Color Grass = new(0.47f, 0.74f, 0.45f), Earth = new(0.5f, 0.36f, 0.33f), Stone = new(0.93f, 0.84f, 0.75f),
        Shade = new(0.76f, 0.63f, 0.62f), Roof = new(0.9f, 0.36f, 0.36f), Wood = new(0.72f, 0.47f, 0.33f);

    public override void Run(GeneratorOutput output)
    {
        // The grass is 0.3 thick around y -0.15, so its top is y 0 and its underside meets the
        // earth at -0.3.
        output.Markup("gallery/paths/meadow.xml", new Model()
            .Box(new(0, -0.15f, 0), new(13, 0.3f, 21), Grass).Box(new(0, -0.8f, 0), new(12.6f, 1, 20.6f), Earth).ToElement());
        output.Markup("gallery/paths/wall.xml", Wall().ToElement());
        output.Markup("gallery/paths/tower.xml", new Model()
            .Turned(default, Stone, 24, (0.62f, 0), (0.55f, 2.5f), (0.7f, 2.7f), (0.7f, 3), (0, 3))
            .Turned(new(0, 3, 0), Roof, 24, (0.85f, 0), (0, 1.3f)).ToElement());
        output.Markup("gallery/paths/crate.xml", new Model()
            .Box(new(0, 0.5f, 0), new(0.94f, 0.94f, 0.94f), Wood).Box(new(0, 0.06f, 0), new(1, 0.12f, 1), Shade)
            .Box(new(0, 0.94f, 0), new(1, 0.12f, 1), Shade).ToElement());
        output.Markup("gallery/paths/flag.xml", new Model()
            .Turned(default, Stone, 12, (0.05f, 0), (0.05f, 1.9f), (0, 1.95f)).Box(new(0.38f, 1.6f, 0), new(0.7f, 0.46f, 0.05f), Roof)
            .ToElement());
        // The disc floats 0.012 to 0.014 above the ground, since two surfaces in the same plane
        // would flicker.
        output.Markup("gallery/paths/shade.xml", new Model()
            .Turned(default, new(0.3f, 0.52f, 0.34f), 16, (0.34f, 0.012f), (0, 0.014f)).ToElement());
        new Doll(1.1f, Build.Small, new() { Hat = Hat.Cap, HatColor = null, Scarf = Palette.Cream, Trousers = Palette.Plum })
            .Write(output, "gallery/paths/folk", Moves.Idle, Moves.Run.As("Move"));
    }

    /// <summary>Five units long, with merlons.</summary>
    static Model Wall()
    {
        Model wall = new Model().Box(new(0, 0.8f, 0), new(5, 1.6f, 0.6f), Stone).Box(new(0, 0.12f, 0), new(5, 0.24f, 0.76f), Shade);
        // Box changes the model itself, so its result can be ignored. Six merlons of 0.5 span
        // -2.45 to 2.45, inside the wall's five units, and sit on its top at 1.6.
        for (int i = 0; i < 6; i++) wall.Box(new(-2.2f + i * 0.88f, 1.8f, 0), new(0.5f, 0.4f, 0.6f), Stone);
        return wall;
    }
}
