/*
 * Builds a riddle with the same table in the evening and in the morning, where five things differ.
 * Table paints both pictures, and its flag picks the later state of each thing that changes. The
 * changes table gives the middle of each such thing, and the Riddle field shifts it by Evening and
 * by Morning to get the two lists for Spots.Of. Drawing and table are linked only by their numbers
 * and must be kept in step.
 */
namespace ryxTessolin.Art;

/// <summary>In the evening and in the morning: whoever isn't asleep eats, drinks and burns down.</summary>
static class Overnight
{
    const string Pictures = "casualgame/tessolin/riddles/overnight/";
    /// <summary>
    /// The pictures are 3.9 high, so middles 4 apart leave a gap of 0.1.
    /// </summary>
    const float Evening = 2f, Morning = -2f;

    /// <summary>
    /// Offsets from a picture's middle at 360 195, with y upwards and 100 pixels to a unit: candle,
    /// milk, cheese, flower and fish. The candle's x of 85 gives (85 - 360) / 100 = -2.75. Riddle
    /// reads this while it is being set, so the table has to come first.
    /// </summary>
    static readonly (float X, float Y)[] changes = [(-2.75f, -0.1f), (-1.35f, -0.35f), (0.35f, -0.45f), (2.55f, -0.15f), (1.5f, 1.1f)];

    public static readonly Riddle Riddle = new(32, "overnight",
        new("一夜之间变了5处。在下面的图里点出来！", "5 things changed overnight. Touch them in the lower picture!", "5 cosas cambiaron de noche. ¡Tócalas abajo!",
            "5 coisas mudaram à noite. Toque nelas embaixo!"),
        new("other", "other", "other", "other"),
        new("猫说它什么也没看见！", "The cat says she saw nothing!", "¡El gato dice que no vio nada!", "O gato diz que não viu nada!"),
        "PS_Emotion01",
        $"""
        <object>
          <FindLevelBehavior0 Item="#first" Target="#second"/>
          {Stage.Backdrop("bedroom", "#b8c4ec")}
          {Stage.Still("evening", FormattableString.Invariant($"0 {Evening}"), Pictures + "evening.png", 2)}
          {Stage.Still("morning", FormattableString.Invariant($"0 {Morning}"), Pictures + "morning.png", 2)}
          {Spots.Of([.. changes.Select(static at => (at.X, Evening + at.Y))], [.. changes.Select(static at => (at.X, Morning + at.Y))], "1.3 1.5", marked: true)}
          {Stage.Living("cat", "-1.6 -6.2", Stage.Thing("cat"), 6, size: 0.5f)}
        </object>
        """,
        static painter =>
        {
            painter.Save("evening", 720, 390, static c => Table(c, false));
            painter.Save("morning", 720, 390, static c => Table(c, true));
        });

    static void Table(SKCanvas c, bool later)
    {
        Outlined(c, 5, static c => Solid(c, Palette.Bone, "M12 12 H708 V378 H12 Z", 7));
        c.DrawRect(28, 28, 664, 240, Fill(new(0x8c, 0xb4, 0xc0)));
        Light(c, "M28 262 H692 V362 H28 Z", new(0, 262), new(0, 362), new(0xd0, 0x98, 0x64), new(0xa8, 0x70, 0x48));
        Outlined(c, 4, c =>
        {
            // a picture on the wall, and one of a fish that looks the other way
            Solid(c, Palette.Wood, "M440 40 H580 V130 H440 Z", 5);
            c.DrawRect(452, 52, 116, 66, Fill(Palette.Day));
            // The morning's path is the evening's, mirrored about x = 510, so the fish turns round
            // without leaving its place. The heart beside it stays the same in both.
            Solid(c, Palette.Cream, later ? "M478 85 Q504 60 530 85 L546 70 V100 L530 85 Q504 110 478 85 Z" : "M542 85 Q516 60 490 85 L474 70 V100 L490 85 Q516 110 542 85 Z", 3);
            Solid(c, Palette.Red, "M180 40 H250 V130 H180 Z", 5);
            Solid(c, Palette.Cream, "M215 112 C184 90 192 66 206 68 Q214 70 215 78 Q216 70 224 68 C238 66 246 90 215 112 Z", 3);
            // the candle
            int top = later ? 236 : 170;
            Solid(c, Palette.Cream, $"M70 {top} H100 V290 H70 Z", 4);
            Solid(c, Palette.Apricot, $"M85 {top - 42} C104 {top - 20} 98 {top - 4} 85 {top - 4} C72 {top - 4} 66 {top - 20} 85 {top - 42} Z", 3);
            Solid(c, Palette.Steel, "M46 286 H124 L112 304 H58 Z", 4);
            // the milk
            Solid(c, new(0xd8, 0xec, 0xf4), "M190 180 H260 L252 300 H198 Z", 4);
            // The glass is painted either way and only its contents are missing in the morning.
            if (!later) Solid(c, SKColors.White, "M194 204 H256 L250 294 H200 Z", 4);
            // the cheese
            Solid(c, Palette.Gold, later ? "M340 300 L350 262 Q376 282 392 250 L440 236 V300 Z" : "M330 300 L440 226 V300 Z", 6);
            // The holes are the same in both pictures, and so must lie in the part of the cheese
            // that is left.
            foreach ((int x, int y) in ((int, int)[])[(420, 272), (400, 290)]) c.DrawCircle(x, y, 7, Fill(Palette.Amber));
            // teapot
            Stroke(c, Palette.Rose, 10, "M470 240 Q450 236 452 214 M540 236 C566 226 566 280 540 276");
            Solid(c, Palette.Rose, "M470 230 Q505 200 540 230 V290 Q505 312 470 290 Z", 6);
            // the flower
            Stroke(c, Palette.Green, 8, "M615 270 V196 M615 236 Q640 226 644 210");
            // The bud opens into six petals around 615 182. SinCos gives the sine first, hence y
            // before x: petal 0 is at 639 182, petal 1 at about 627 203. Neighbours are 24 apart
            // with a radius of 16, so they overlap into one blossom.
            if (later)
                for (int i = 0; i < 6; i++)
                {
                    (float y, float x) = MathF.SinCos(i * MathF.Tau / 6);
                    c.DrawCircle(615 + x * 24, 182 + y * 24, 16, Fill(Palette.Red));
                }
            else Solid(c, Palette.Red, "M615 150 C636 170 634 200 615 200 C596 200 594 170 615 150 Z", 4);
            // Comes after the petals, to lie on top of them where they meet.
            if (later) c.DrawCircle(615, 182, 15, Fill(Palette.Amber));
            Solid(c, Palette.Earth, "M584 256 H646 L636 306 H594 Z", 5);
        });
    }
}
