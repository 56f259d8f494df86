namespace ryxTessolin.Art;

/// <summary>Who pours water into a bucket with a hole pours for ever. With a cork in it, the rain does the rest.</summary>
static class LeakyBucket
{
    const string Pictures = "casualgame/tessolin/riddles/bucket/";

    public static readonly Riddle Riddle = new(20, "bucket",
        new("把水桶装满！", "Fill the bucket!", "¡Llena el cubo!", "Encha o balde!"),
        new("雨一直在下，桶为什么是空的？", "It rains all day. Why is it empty?", "Llueve todo el día. ¿Por qué está vacío?", "Chove o dia todo. Por que está vazio?"),
        new("堵住洞，雨水自己会装满！", "No hole, and the rain does the rest!", "Sin agujero, ¡la lluvia hace el resto!", "Sem furo, a chuva faz o resto!"),
        "PS_Emotion01",
        $"""
        <object>
          {Stage.Backdrop("meadow", "#c4d2dc")}
          <object name="rain" position="0 5.5 0" rotation="0 0 184"><Particles sprite="{Pictures}drop.png" rate="42" life="1.1 1.3" speed="8 10" size="0.3 0.5" sortingOrder="1"><shape form="Box" size="7.6 0.2 0"/></Particles></object>
          {Stage.Living("cloud", "0 3.5 0", Pictures + "cloud.png", 3, moves: "hovering")}
          {Stage.Still("Before", "0 -0.2 0", Pictures + "bucket.png", 1)}
          <object name="Done" active="false">{Stage.Still("full", "0 -0.2 0", Pictures + "full.png", 1)}</object>
          {Pieces.Choice(Pictures, 2, "0 -0.62 0", "1.9 1.9", [("can", "-2.3 -3.7 0"), ("bottle", "0 -3.7 0"), ("cork", "2.3 -3.3 0")], Stage.EndsHand)}
          {Stage.Hand("-1.1 -4.2 0", "slot")}
        </object>
        """,
        static painter =>
        {
            painter.Save("drop", 20, 60, static c => Shape(c, new SKColor(0xd8, 0xee, 0xff).WithAlpha(210), "M10 2 L14 48 Q10 60 6 48 Z"));
            painter.Save("cloud", 560, 190, static c => Outlined(c, 5, static c =>
                Solid(c, new(0x9a, 0xa8, 0xc0), "M60 170 C-10 166 4 86 76 94 C84 30 180 10 220 58 C270 -10 400 10 404 74 C470 40 540 90 500 140 C490 166 470 172 440 172 Z", 12)));
            painter.Save("bucket", 330, 330, static c =>
            {
                Bucket(c, Darker(Palette.Blue, 0.5f));
                Oval(c, Palette.Ink, 165, 208, 66, 62); // the hole
                Shape(c, new(0x8f, 0xd4, 0xff), "M146 226 C140 280 150 316 165 320 C182 316 190 280 184 226 C176 238 154 238 146 226 Z");
            });
            painter.Save("full", 330, 330, static c =>
            {
                Bucket(c, new(0x8f, 0xd4, 0xff));
                Stroke(c, SKColors.White, 6, "M80 72 q20 -9 42 0 M190 80 q22 8 44 -2");
            });
            painter.Save("can", 200, 190, static c => Outlined(c, 4.5f, static c =>
            {
                Stroke(c, Palette.Green, 13, "M136 70 C190 60 196 150 140 150");
                Solid(c, Palette.Green, "M60 110 L18 56 L6 66 L52 150 Z", 5);
                Solid(c, Palette.Cream, "M2 70 L28 40 L36 50 L10 82 Z", 3);
                Solid(c, Palette.Green, "M50 62 H142 L150 176 H42 Z", 9);
                Solid(c, Palette.Day, "M52 62 C70 46 122 46 140 62 Z", 4);
            }));
            painter.Save("bottle", 130, 200, static c => Outlined(c, 4.5f, static c =>
            {
                Solid(c, Lighter(Palette.Day, 0.5f), "M48 36 H82 V66 C110 78 112 100 112 120 V182 C112 192 18 192 18 182 V120 C18 100 20 78 48 66 Z", 8);
                Solid(c, Palette.Blue, "M18 108 H112 V182 C112 192 18 192 18 182 Z", 7);
                Solid(c, Palette.Red, "M44 14 H86 V38 H44 Z", 4);
            }));
            painter.Save("cork", 120, 120, static c => Outlined(c, 4.5f, static c =>
            {
                Solid(c, new(0xd8, 0xa8, 0x70), "M16 40 H104 L92 108 C76 114 44 114 28 108 Z", 7);
                Oval(c, new(0xec, 0xc6, 0x94), 60, 38, 88, 34);
                Stroke(c, Palette.Earth, 4, "M42 64 v1 M66 84 v1 M80 60 v1 M52 92 v1");
            }));
        });

    static void Bucket(SKCanvas c, SKColor inside) => Outlined(c, 5, c =>
    {
        Stroke(c, Palette.Steel, 10, "M40 70 C50 -20 280 -20 290 70");
        Solid(c, Palette.Blue, "M30 70 H300 L266 312 C220 326 110 326 64 312 Z", 12);
        Oval(c, inside, 165, 72, 270, 54);
        Solid(c, Palette.Steel, "M36 118 H294 L291 140 H39 Z", 4);
    });
}
