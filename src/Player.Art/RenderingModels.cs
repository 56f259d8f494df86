/*
 * Writes the toys for a scene about rendering and paints the picture of light that lies on their
 * slab. Run saves simple models directly and takes the figure from Figure, which stacks turned
 * profiles and balls from the coat up to the bobble. Evening is handed over as a callback and
 * paints light falling through a window.
 */
namespace Ostra.Player.Art;

/// <summary>What the gallery's page of rendering shows: toys on a slab, and the evening light that was baked for it.</summary>
sealed class RenderingModels : Generator
{
    const int Size = 256;

    static readonly Color Coat = new(0.25f, 0.46f, 0.88f), Skin = new(1, 0.8f, 0.66f), Dark = new(0.24f, 0.17f, 0.28f),
        Red = new(0.9f, 0.32f, 0.36f), Green = new(0.35f, 0.75f, 0.5f), Cream = new(1, 0.95f, 0.86f);

    public override void Run(GeneratorOutput output)
    {
        output.Markup("gallery/rendering/lamp.xml", new Model().Ball(default, new(0.28f), new(1, 0.93f, 0.7f)).ToElement());
        // The top of the slab lies at -0.01 instead of 0, so the undersides of the blocks standing
        // at 0 do not share its plane.
        output.Markup("gallery/rendering/slab.xml", new Model()
            .Box(new(0, -0.31f, 0), new(8, 0.6f, 8), new(0.42f, 0.36f, 0.6f)).ToElement());
        output.Markup("gallery/rendering/figure.xml", Figure().ToElement());
        output.Markup("gallery/rendering/blocks.xml", new Model()
            .Box(new(-0.55f, 0.5f, 0), new(1, 1, 1), Red).Box(new(0.55f, 0.5f, 0.1f), new(1, 1, 1), Cream)
            .Box(new(0, 1.45f, 0), new(0.9f, 0.9f, 0.9f), Green).ToElement());
        output.Markup("gallery/rendering/ring.xml", new Model().Ring(new(0, 1, 0), 0.78f, 0.22f, Green, sides: 40).ToElement());
        output.Picture("gallery/rendering/baked.png", Size, Size, Evening);
    }

    static Model Figure()
    {
        Model figure = new Model()
            .Turned(default, Coat, 28, (0.3f, 0.2f), (0.62f, 0.35f), (0.66f, 0.7f), (0.5f, 1.2f), (0.3f, 1.5f))
            .Turned(default, Red, 28, (0.36f, 1.36f), (0.46f, 1.46f), (0.34f, 1.58f))
            .Ball(new(0, 2.15f, 0), new(0.74f, 0.7f, 0.7f), Skin, 28)
            .Turned(new(0, 2.4f, 0), Coat, 28, (0.8f, 0), (0.82f, 0.12f), (0.66f, 0.16f), (0.5f, 0.5f), (0, 0.66f))
            .Ball(new(0, 3.1f, 0), new(0.16f), Cream);
        // Eyes, shoes and hands are mirrored by the sign of x. The figure looks towards negative
        // z: the eyes sit at -0.66, on the surface of the head, and would sink in if the head
        // grew.
        foreach (int side in (int[])[-1, 1])
            figure.Ball(new(side * 0.24f, 2.14f, -0.66f), new(0.075f, 0.11f, 0.05f), Dark)
                .Ball(new(side * 0.28f, 0.14f, -0.08f), new(0.24f, 0.16f, 0.32f), Dark)
                .Ball(new(side * 0.7f, 0.95f, -0.1f), new(0.17f), Skin);
        return figure;
    }

    /// <summary>Dusk, and what falls through a window with four panes.</summary>
    static void Evening(SKCanvas canvas)
    {
        canvas.Clear(new(0xff6a5a9a));
        using SKMaskFilter soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 3);
        using SKPaint light = new() { Color = new(0xffffd9a0), IsAntialias = true, MaskFilter = soft };
        // The skew must come before the panes, as it affects only later drawing. It moves a point
        // left by 0.35 of its y, so the lower left corner at (92, 208) lands near x 19, still
        // inside the picture.
        canvas.Skew(-0.35f, 0);
        // Steps of 74 and 84 with panes of 64 by 74 leave bars of 10 pixels both ways.
        for (int x = 0; x < 2; x++)
            for (int y = 0; y < 2; y++) canvas.DrawRect(92 + x * 74, 50 + y * 84, 64, 74, light);
    }
}
