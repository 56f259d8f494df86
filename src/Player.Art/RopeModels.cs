/*
 * Writes a repeating rope texture and a peg made of three turned profiles, each starting where the
 * one before it ends. Twisted computes the texture pixel by pixel.
 */
namespace Ostra.Player.Art;

/// <summary>What the gallery's page of ropes is made of.</summary>
sealed class RopeModels : Generator
{
    const int Width = 64, Height = 64, Strands = 3;

    public override void Run(GeneratorOutput output)
    {
        output.Picture("gallery/ropes/strands.png", Width, Height, Twisted);
        output.Text("gallery/ropes/strands.png.xml", """<Texture wrap="Repeat" mipmaps="true"/>""");
        output.Markup("gallery/ropes/peg.xml", new Model()
            .Turned(default, Color.White, 28, (0.22f, 0), (0.22f, 1.5f)).Turned(default, Color.White, 28, (0.22f, 1.5f), (0.3f, 1.5f))
            .Turned(default, Color.White, 28, (0.3f, 1.5f), (0.34f, 1.54f), (0.34f, 1.66f), (0.3f, 1.7f), (0, 1.72f)).ToElement());
    }

    /// <summary>Strands that run around a rope as they run along it, dark where they meet.</summary>
    static void Twisted(SKCanvas c)
    {
        using SKPaint paint = new();
        for (int y = 0; y < Height; y++)
            for (int x = 0; x < Width; x++)
            {
                // Position within a strand, from 0 to below 1, so the sine is not negative and its
                // root is defined. Across the width it passes three whole strands and down the
                // height one, which lets the texture repeat both ways; Strands must stay whole.
                float across = ((float)x / Width * Strands + (float)y / Height) % 1, round = MathF.Sin(across * MathF.PI);
                float fibre = 0.03f * MathF.Sin((across * 5 + (float)y / Height) * MathF.Tau);
                // At a strand's edge the grey starts around 0.55. At its middle the fibre can lift
                // it to 1.03, which would not fit in a byte without the clamp.
                byte grey = (byte)(255 * Math.Clamp(0.55f + 0.45f * MathF.Sqrt(round) + fibre, 0, 1));
                paint.Color = new(grey, grey, grey);
                c.DrawPoint(x, y, paint);
            }
    }
}
