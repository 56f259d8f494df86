/*
 * Shows a tap above four buckets, with pipes of which only the second carries water to its end.
 * The same path strings in ways give the walls, the glass and the shine of the pipes, and Flow and
 * Standing trace the water for the final picture. Bucket writes one bucket into the layout, and
 * the second one also holds that picture, switched off until the end.
 */
namespace ryxTessolin.Art;

/// <summary>The water falls straight into one bucket, if it weren't for a cork. Each pipe wants to be followed to its end.</summary>
static class FirstBucket
{
    const string Pictures = "casualgame/tessolin/riddles/pipes/";

    /// <summary>From the tap to each bucket: through a hole, the right one, into a cork, and over a hill.</summary>
    static readonly string[] ways =
        ["M410 150 H90 V560", "M410 330 H250 V560", "M410 40 V560", "M410 420 H530 V110 H640 V560"];

    /// <summary>
    /// Standing water fills the main pipe down to 484, just above the cork at 486, and rises in the
    /// side pipe to 330. That is the height where the second pipe branches off, so the water leaves
    /// there and never climbs to the fourth pipe's bend at 110.
    /// </summary>
    const string Flow = "M410 40 V330 H250 V560", Standing = "M410 330 V484 M410 420 H530 V330";

    static readonly SKColor glass = new(0xe2, 0xf2, 0xf6), water = new(0x3c, 0xa4, 0xe8);

    /// <summary>
    /// The flow must lie exactly on the pipes at 0, 0.4, and its offset from the second bucket does
    /// this: -1.25 + 1.25 = 0 and -2.9 + 3.3 = 0.4.
    /// </summary>
    public static readonly Riddle Riddle = new(26, "pipes",
        new("哪只桶最先装满水？", "Which bucket fills up first?", "¿Qué cubo se llena primero?", "Qual balde enche primeiro?"),
        new("每根水管都看到底。", "Follow each pipe to its end.", "Sigue cada tubo hasta el final.", "Siga cada cano até o fim."),
        new("别的水管不是堵就是漏！", "One is corked, one leaks, one climbs!", "¡Uno tapado, otro roto y otro sube!",
            "Um tapado, um furado e um que sobe!"),
        "PS_Emotion01",
        $"""
        <object>
          <ClickLevelBehavior0 MainItem="#two" OtherItems="#one; #three; #four"/>
          {Stage.Backdrop("kitchen", "#f0ecd8")}
          {Stage.Still("tap", "0.2 3.75 0", Pictures + "tap.png", 7)}
          {Stage.Still("pipes", "0 0.4 0", Pictures + "pipes.png", 3)}
          {Bucket("one", -2.85f)}
          {Bucket("two", -1.25f, $"""<object name="Done" active="false" position="1.25 3.3 0"><SpriteRenderer sprite="{Pictures}flow.png" sortingOrder="6"/></object>""")}
          {Bucket("three", 0.35f)}
          {Bucket("four", 2.65f)}
        </object>
        """,
        static painter =>
        {
            painter.Save("pipes", 750, 640, static c =>
            {
                Outlined(c, 4, static c => Array.ForEach(ways, way => Stroke(c, Palette.Stone, 50, way)));
                // Glass and shine each get a loop of their own after the walls. If the pipes were
                // finished one by one, the wall of a later one would cut across the glass at a
                // junction. The widths of 50 and 38 leave a wall of 6 pixels.
                foreach (string way in ways) Stroke(c, glass, 38, way);
                foreach (string way in ways) Stroke(c, SKColors.White, 6, way);
                Outlined(c, 4, static c => Solid(c, Palette.Wood, "M388 486 H432 V534 H388 Z", 5));
                // a piece of the first one has broken off
                using SKPath gap = SKPath.ParseSvgPathData("M54 350 L78 366 L98 346 L126 362 V430 L104 418 L82 436 L54 420 Z");
                // Clear erases what is painted so far, so the backdrop shows through the break. It
                // needs the finished pipes, and the ink line then redraws the torn edges.
                c.DrawPath(gap, new() { BlendMode = SKBlendMode.Clear });
                Stroke(c, Palette.Ink, 4, "M60 352 L78 366 L98 346 L120 360 M120 428 L104 418 L82 436 L60 422");
            });
            painter.Save("flow", 750, 640, static c =>
            {
                Stroke(c, water, 34, Standing);
                Stroke(c, water, 34, Flow);
                Stroke(c, Lighter(water, 0.6f), 6, Flow);
                // The water's surface fits the dark opening of the second bucket, whose picture
                // lies below the flow.
                c.DrawOval(250, 603, 51, 8, Fill(water));
            });
            painter.Save("tap", 230, 130, static c => Outlined(c, 4, static c =>
            {
                Solid(c, Palette.Steel, "M8 50 H120 C160 50 160 80 160 120 H100 C100 100 100 96 84 96 H8 Z", 7);
                Solid(c, Palette.Red, "M56 12 H120 V32 H96 V52 H80 V32 H56 Z", 5);
            }));
            painter.Save("bucket", 150, 160, static c => Outlined(c, 4, static c =>
            {
                Solid(c, Palette.Blue, "M10 16 H140 L122 150 H28 Z", 8);
                Shape(c, Darker(Palette.Blue, 0.5f), "M20 24 H130 L128 40 H22 Z");
            }));
        });

    /// <summary>
    /// The x has to match the end of the pipe: 90 in a picture 750 wide is (90 - 375) / 100 =
    /// -2.85. Invariant formatting keeps the decimal point in cultures that write a comma.
    /// </summary>
    static string Bucket(string name, float x, string more = "") => Stage.Touchable(name, FormattableString.Invariant($"{x} -2.9 0"),
        "BoxCollider2D size=\"1.5 2\"", Pictures + "bucket.png", 5, more);
}
