/*
 * Ties three signs of weather to what comes with them, and paints the six cards through Save,
 * which fixes their size. The hand is switched on here, so Board.Of adds one that shows how a line
 * is drawn, and gives each card what ends it. Sun and snowflake are made by turning a single part
 * around the middle of the picture, and the other cards are drawn shape by shape.
 */
namespace ryxTessolin.Art;

/// <summary>A rainbow comes with the rain, it seems. But this umbrella drips, and there is no rainbow without the sun.</summary>
static class WeatherPairs
{
    const string Pictures = "casualgame/tessolin/riddles/weather/";

    /// <summary>
    /// By their places, "0 1" ties the cloud to the umbrella, "1 0" the sun to the rainbow and "2
    /// 2" the snowman to the snowflake. Only this last line runs straight across.
    /// </summary>
    public static readonly Riddle Riddle = new(12, "weather",
        new("把相配的连起来！", "Connect what belongs together!", "¡Une lo que va junto!", "Ligue o que combina!"),
        Words.Of("level$tips_i18n$1"),
        new("没有太阳，哪来彩虹！", "No sun, no rainbow!", "¡Sin sol no hay arco iris!", "Sem sol não há arco-íris!"),
        "PS_Emotion01",
        Board.Of(Stage.Backdrop("sky"), Pictures, ["cloud", "sun", "snowman"], ["rainbow", "umbrella", "snowflake"],
            "0 1; 1 0; 2 2", hand: true),
        static painter =>
        {
            Save("cloud", static c =>
            {
                Stroke(c, Palette.Blue, 9, "M72 158 l-12 32 M112 158 l-12 32 M152 158 l-12 32");
                Outlined(c, 5, static c => Solid(c, Palette.Stone, "M56 140 C14 138 16 88 54 84 C58 40 112 32 126 66 C156 46 190 70 180 100 C206 108 202 142 168 140 Z", 8));
            });
            Save("sun", static c => Outlined(c, 5, static c =>
            {
                for (int i = 0; i < 8; i++)
                {
                    // Each ray is turned from the upright position, so the canvas has to be put
                    // back after every one. Otherwise the turns would add up, and the third ray
                    // would stand at 135 degrees instead of 90.
                    c.Save();
                    c.RotateDegrees(i * 45, 110, 120);
                    Solid(c, Palette.Amber, "M94 62 L110 28 L126 62 Z", 3);
                    c.Restore();
                }
                // The arc ends one pixel beside its start, because an arc between two equal points
                // draws nothing. Its radius of 50 puts the middle at about 110, 120, the point
                // that the rays turn around.
                Solid(c, Palette.Gold, "M110 70 A50 50 0 1 1 109 70 Z", 8);
            }));
            Save("snowman", static c =>
            {
                // From back to front: arms, body, head, hat. The head reaches 12 pixels into the
                // body and the hat 10 into the head, so the order decides which edge is seen.
                Outlined(c, 5, static c =>
                {
                    Stroke(c, Palette.Wood, 8, "M60 140 L24 112 M160 140 L196 112");
                    Solid(c, SKColors.White, "M110 108 A54 54 0 1 1 109 108 Z", 9);
                    Solid(c, SKColors.White, "M110 44 A38 38 0 1 1 109 44 Z", 7);
                    Solid(c, Palette.Ink, "M76 54 H144 V44 H130 V14 H90 V44 H76 Z", 3);
                });
                Shape(c, Palette.Amber, "M108 78 L146 88 L108 94 Z");
                foreach ((int x, int y) in ((int, int)[])[(98, 74), (122, 74), (110, 140), (110, 168)])
                    c.DrawCircle(x, y, 5, Fill(Palette.Ink));
            });
            Save("rainbow", static c =>
            {
                SKColor[] bows = [Palette.Red, Palette.Apricot, Palette.Gold, Palette.Green, Palette.Blue];
                Outlined(c, 4, c =>
                {
                    for (int i = 0; i < bows.Length; i++)
                    {
                        // The radii are 86, 74, 62, 50 and 38. The bows are 13 wide but only 12
                        // apart, so they overlap by a pixel and no gap shows between the colours.
                        int r = 86 - i * 12;
                        c.DrawPath(SKPath.ParseSvgPathData($"M{110 - r} 166 A{r} {r} 0 0 1 {110 + r} 166"), Line(bows[i], 13));
                    }
                });
                // The left ends of the bows lie between 24 and 72 and the right ones between 148
                // and 196. The clouds sit at the middle of each, 48 and 172, and are drawn
                // afterwards to hide the ends.
                foreach (int x in (int[])[48, 172]) Cloud(c, SKColors.White, x, 174, 0.8f);
            });
            Save("umbrella", static c =>
            {
                // The stick goes first, so that the canopy covers its top, and the ribs are laid
                // over the canopy.
                Outlined(c, 5, static c =>
                {
                    Stroke(c, Palette.Wood, 10, "M110 40 V184 Q110 206 92 204 Q80 202 80 188");
                    Solid(c, Palette.Red, "M18 124 C20 20 200 20 202 124 Q180 104 156 124 Q134 104 110 124 Q86 104 64 124 Q40 104 18 124 Z", 8);
                    Stroke(c, Palette.Cream, 6, "M110 48 Q62 70 64 120 M110 48 Q158 70 156 120");
                });
                // it comes from the rain
                foreach ((int x, int y) in ((int, int)[])[(20, 138), (34, 178), (64, 146), (156, 140), (148, 190), (200, 148), (188, 186)])
                    Outlined(c, 2.6f, c => Solid(c, Palette.Blue, $"M{x} {y} q12 18 0 22 q-12 -4 0 -22 Z", 2));
            });
            Save("snowflake", static c => Outlined(c, 4, static c =>
            {
                for (int i = 0; i < 6; i++)
                {
                    c.Save();
                    // Six arms, 60 degrees apart, each with two pairs of twigs. As with the sun,
                    // the canvas is put back each time so that the turns don't add up.
                    c.RotateDegrees(i * 60, 110, 120);
                    Stroke(c, new(0x9c, 0xd6, 0xf4), 11, "M110 120 V40 M110 66 L88 48 M110 66 L132 48 M110 94 L92 80 M110 94 L128 80");
                    c.Restore();
                }
            }));

            void Save(string name, Action<SKCanvas> draw) => painter.Save(name, 220, 240, draw);
        });
}
