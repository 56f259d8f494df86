/*
 * Builds a riddle whose typed answer is day 29, the day before the pond is full. The template
 * scatters lilies from a small array, sets a frog on one of them and lists the accepted answers.
 * The painter draws a single lily, which all of them share in different sizes, and the pond.
 */
namespace ryxTessolin.Art;

/// <summary>Half of the pond after half of the time? What doubles does most of its work on the last day.</summary>
static class LilyPond
{
    const string Pictures = "casualgame/tessolin/riddles/lilies/";

    /// <summary>
    /// Has to stand above Riddle, whose template reads it while static fields are set in textual
    /// order. Every x is below 0, the pond's middle, so the right side stays free. The frog's place
    /// is written separately and follows the second lily: move both together.
    /// </summary>
    static readonly (string Place, float Size)[] lilies =
        [("-2 1.6 0", 0.9f), ("-0.9 0.2 0", 1.1f), ("-2.3 -0.2 0", 0.8f), ("-0.7 1.9 0", 0.7f)];

    /// <summary>
    /// Besides the number, ordinals and phrases such as "one day earlier" count. "en el día veinte
    /// y nueve" has 24 characters, as many as the limit of the answer field, so longer wording
    /// would not fit. The lilies' colliders are outside the scaled picture and keep the radius 0.5
    /// whatever the size.
    /// </summary>
    public static readonly Riddle Riddle = new(80, "lilies",
        new("荷叶每天多一倍，第30天铺满池塘。第几天铺满一半？", "Lilies double every day. On day 30 the pond is full. When was it half full?",
            "Los nenúfares se duplican cada día. El 30 llenan el lago. ¿Cuándo llenaban la mitad?", "Os nenúfares dobram a cada dia. No dia 30 enchem o lago. Quando enchiam a metade?"),
        new("从最后一天往回想。", "Begin with the last day, and go back.", "Empieza por el último día.", "Comece pelo último dia."),
        new("前一天还有一半空着呢！", "Only a day before, half of it was free!", "¡Un día antes aún quedaba la mitad!", "Um dia antes, metade ainda estava livre!"),
        "PS_Emotion01",
        $"""
        <object>
          {TypedAnswer.Rules(29, new("(第|)#(天|日|号|)", "(on |)(the |)(day |)#", "(en |)(el |al |)(día |)#", "(no |)(dia |)#"),
              "(on |)(the |)(29th|twenty-ninth|twenty ninth)( day|)", "(no |o |)(29º|29o)( dia|)", "(a |one |1 |the )day (before|earlier)",
              "(un |1 |el )día (antes|anterior)", "(um |1 |o |no )dia (antes|anterior)", "(前|提前|早)一天")}
          {Stage.Backdrop("meadow")}
          {Stage.Still("pond", "0 0.6 0", Pictures + "pond.png", 2)}
          {string.Concat(lilies.Select(static (lily, i) =>
              Stage.Living($"lily{i}", lily.Place, Pictures + "lily.png", 4, "<TouchSound/><CircleCollider2D radius=\"0.5\"/>", lily.Size)))}
          {Stage.Living("frog", "-0.9 0.1 0", Stage.Thing("frog"), 6, "", 0.36f)}
          {TypedAnswer.Field("0 -3.4 0")}
        </object>
        """,
        static painter =>
        {
            painter.Save("pond", 700, 470, static c =>
            {
                Outlined(c, 4.5f, static c => Solid(c, new(0xc8, 0xb0, 0x84), "M20 240 C10 90 180 14 370 18 C560 20 690 110 682 250 C676 390 520 456 340 452 C160 450 30 380 20 240 Z", 8));
                // The water is a smaller outline painted over the sand, which leaves a rim of
                // about 26 as the bank.
                Light(c, "M46 240 C38 110 190 42 370 44 C540 46 660 130 654 250 C648 370 510 428 340 424 C170 422 54 360 46 240 Z",
                    new(0, 40), new(0, 430), new(0x6c, 0xc4, 0xe4), new(0x2c, 0x84, 0xb8));
                Stroke(c, SKColors.White.WithAlpha(110), 6, "M430 130 q30 -12 60 0 M480 260 q36 -14 72 0 M380 350 q30 -12 60 0 M560 190 q20 -8 40 0");
            });
            painter.Save("lily", 130, 110, static c =>
            {
                // The outline closes from its last point, 84 14, straight to 64 58 near the
                // middle, which cuts the leaf's notch.
                Outlined(c, 4, static c => Solid(c, new(0x52, 0xa8, 0x4a), "M64 58 L118 34 C134 74 104 100 64 100 C26 100 8 80 10 56 C12 26 44 10 84 14 Z", 6));
                Stroke(c, new(0x3a, 0x84, 0x38), 4, "M62 60 L28 44 M62 60 L30 78 M62 60 L74 90 M62 60 L104 72");
            });
        });
}
