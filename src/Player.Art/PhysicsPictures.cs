/*
 * Paints four pictures for a scene with physics: a ball, a crate, a lamp and a soft light. Each is
 * drawn from back to front in a callback handed to the output, and the order of the calls decides
 * what stays visible. Paint makes the brushes, which each callback disposes of itself.
 */
namespace Ostra.Player.Art;

/// <summary>The things that the gallery's page of physics lets fall, a hundred pixels for a unit.</summary>
sealed class PhysicsPictures : Generator
{
    public override void Run(GeneratorOutput output)
    {
        output.Picture("gallery/physics/ball.png", 100, 100, c =>
        {
            using SKPaint white = Paint("#ffffff"), shade = Paint("#c9d0de"), shine = Paint("#ffffff", 150);
            c.DrawCircle(50, 50, 49, white);
            // Three wedges of 60 degrees start at 0, 120 and 240, leaving equal white ones between
            // them; the disc drawn next hides the point where they meet.
            for (int i = 0; i < 3; i++) c.DrawArc(new SKRect(1, 1, 99, 99), i * 120, 60, true, shade);
            c.DrawCircle(50, 50, 12, white);
            c.DrawOval(34, 26, 13, 8, shine);
        });
        output.Picture("gallery/physics/crate.png", 100, 100, c =>
        {
            using SKPaint wood = Paint("#c98d4b"), dark = Paint("#9a6630"), light = Paint("#dda566"), line = Paint("#85542a");
            c.DrawRoundRect(0, 0, 100, 100, 8, 8, dark);
            c.DrawRect(12, 12, 76, 76, wood);
            line.StrokeWidth = 3;
            // The lines cut the 76 pixels of wood into four boards of 19 each.
            foreach (int y in (int[])[31, 50, 69]) c.DrawLine(12, y, 88, y, line);
            using SKPaint beam = Paint("#b57a3c");
            beam.StrokeWidth = 14;
            c.DrawLine(17, 83, 83, 17, beam);
            c.DrawRect(4, 4, 92, 4, light);
        });
        output.Picture("gallery/physics/lamp.png", 100, 100, c =>
        {
            using SKPaint glass = Paint("#ffffff"), socket = Paint("#5b6377"), shine = Paint("#ffffff", 130);
            // The socket reaches down to 26 and the glass begins at 22, so the glass, drawn later,
            // covers the joint.
            c.DrawRect(36, 0, 28, 26, socket);
            c.DrawCircle(50, 58, 36, glass);
        });
        output.Picture("gallery/physics/light.png", 256, 256, c =>
            Glow(c, 128, 128, 128, SKColors.White, SKColors.White.WithAlpha(74), SKColors.White.WithAlpha(36),
                SKColors.White.WithAlpha(0)));
    }

    static SKPaint Paint(string color, byte alpha = 255) => new() { Color = SKColor.Parse(color).WithAlpha(alpha), IsAntialias = true };
}
