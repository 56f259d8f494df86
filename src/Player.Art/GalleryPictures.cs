/*
 * Draws a white panel, knob and tick, and describes the panel's stretchable borders in an XML text
 * beside it. The panel and knob callbacks share one paint that is disposed when Run returns, so
 * they have to be run before that.
 */
namespace Ostra.Player.Art;

/// <summary>The plain shapes that the gallery's controls are made of, white to be tinted.</summary>
sealed class GalleryPictures : Generator
{
    const int Size = 48, Corner = 16;

    public override void Run(GeneratorOutput output)
    {
        using SKPaint white = new() { Color = SKColors.White, IsAntialias = true };
        output.Picture("gallery/panel.png", Size, Size, canvas => canvas.DrawRoundRect(0, 0, Size, Size, Corner, Corner, white));
        // A radius of 23 in a half size of 24 leaves one pixel for the smoothed edge.
        output.Picture("gallery/knob.png", Size, Size, canvas => canvas.DrawCircle(Size / 2f, Size / 2f, Size / 2f - 1, white));
        output.Picture("gallery/tick.png", Size, Size, canvas =>
        {
            using SKPaint line = new() { Color = SKColors.White, IsAntialias = true, IsStroke = true, StrokeWidth = 8,
                StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round };
            using SKPathBuilder path = new();
            path.MoveTo(10, 25);
            path.LineTo(20, 36);
            path.LineTo(38, 12);
            using SKPath tick = path.Detach();
            canvas.DrawPath(tick, line);
        });
        // The border equals the corner's radius, so the middle 16 of 48 pixels stretch and the
        // corners keep their shape.
        output.Text("gallery/panel.png.xml",
            $"<Texture><sprite name=\"panel\" area=\"0 0 {Size} {Size}\" border=\"{Corner} {Corner} {Corner} {Corner}\"/></Texture>");
    }
}
