/*
 * Builds a scene in which one of four foods has to be dragged to the place of a mouth, and paints
 * the plate and the foods. Unlike the riddles with cards or cuts, it writes its markup itself. The
 * level is given only the banana and the mouth, by their names, and the other three foods are
 * added as decoys. The shapes carry the riddle: what matters is which way each food bends.
 */
namespace ryxTessolin.Art;

/// <summary>A face of food has lost its mouth. The croissant fits as well, but only one of them smiles.</summary>
static class BananaSmile
{
    const string Pictures = "casualgame/tessolin/riddles/smile/";

    /// <summary>
    /// The ids "#banana" and "#mouth" have to match the names given to Drags.Loose and Stage.Place
    /// below. The mouth is 1.35 under the plate's middle, about pixel 415 of its picture, so it
    /// falls between the nose, which ends at 300, and the ring at 486.
    /// </summary>
    public static readonly Riddle Riddle = new(23, "smile",
        new("让他笑一笑！", "Make him smile!", "¡Hazlo sonreír!", "Faça ele sorrir!"),
        new("看看，哪样吃的自己就在笑？", "Which of these smiles by itself?", "¿Cuál de estos sonríe solo?", "Qual destes já sorri sozinho?"),
        new("笑得真甜！", "What a sweet smile!", "¡Qué sonrisa tan dulce!", "Que sorriso doce!"),
        "PS_Emotion01",
        $"""
        <object>
          <DragLevelBehavior4 matchTotalNum="1" MergeSpeed="9" Precision="1.2" useNewPoses="false" IsReturn="true" DragBehaviors="#banana" TargetPoses="#mouth"/>
          {Stage.Backdrop("table")}
          {Stage.Living("plate", "0 1 0", Pictures + "plate.png", 3)}
          {Stage.Place("mouth", "0 -0.35 0")}
          {Drags.Loose("banana", "-1.9 -3.2 0", Pictures + "banana.png", 8, "2.4 1.2")}
          {Drags.Decoy("croissant", "1.8 -3.1 0", Pictures + "croissant.png", 7, "2.4 1.3")}
          {Drags.Decoy("sausage", "-1.5 -5.1 0", Pictures + "sausage.png", 6, "2.5 0.8")}
          {Drags.Decoy("apple", "1.1 -5 0", Pictures + "apple.png", 6, "1.3 1.4")}
        </object>
        """,
        static painter =>
        {
            painter.Save("plate", 620, 560, static c =>
            {
                // A full circle around 310, 280, written as an arc that ends 0.1 beside its start,
                // because it would vanish if the two points were equal. The nose is made the same
                // way.
                Outlined(c, 5, static c => Solid(c, SKColors.White, "M310 14 a266 266 0 1 0 0.1 0 Z", 12));
                c.DrawCircle(310, 280, 206, Line(Palette.Day.WithAlpha(120), 8));
                // Each egg is drawn from its x alone, so both eyes have the same shape and aren't
                // mirrored. Yolk and shine come after the white, which would cover them otherwise.
                foreach (int x in (int[])[222, 398])
                {
                    Outlined(c, 4, c => Solid(c, Palette.Cream, $"M{x} 130 c50 -4 64 40 58 74 c-6 40 -90 46 -112 6 c-16 -40 10 -78 54 -80 Z", 7));
                    c.DrawCircle(x, 180, 27, Fill(Palette.Gold));
                    c.DrawCircle(x - 8, 172, 8, Fill(Palette.Cream));
                }
                Outlined(c, 4, static c => Solid(c, Palette.Red, "M310 236 a32 32 0 1 0 0.1 0 Z", 7));
            });
            // Both tips are near the top and the belly hangs down to 130, so the banana smiles
            // just as it is drawn. Turning this picture over would spoil the answer and the hint.
            painter.Save("banana", 270, 140, static c =>
            {
                Outlined(c, 4.5f, static c => Solid(c, new(0xff, 0xdc, 0x4c), "M14 26 L30 12 C60 84 190 92 236 18 L256 30 C240 110 180 130 132 130 C80 130 30 104 14 26 Z", 9));
                Stroke(c, Palette.Wood, 9, "M18 24 L28 16 M242 20 L252 28");
            });
            // The opposite of the banana: its tips point down to 136 and its back rises to 10. It
            // is about as wide as the banana, but as a mouth it would look sad.
            painter.Save("croissant", 270, 150, static c =>
            {
                Outlined(c, 4, static c => Solid(c, new(0xe6, 0x9c, 0x4c), "M12 136 C4 60 80 10 135 12 C190 10 266 60 258 136 Q236 142 214 104 C180 78 90 78 56 104 Q34 142 12 136 Z", 9));
                Stroke(c, Darker(new(0xe6, 0x9c, 0x4c), 0.75f), 5, "M52 102 L38 64 M98 84 L84 26 M172 84 L186 26 M218 102 L232 64");
            });
            // Straight, with equal edges above and below, so it makes neither a smile nor a frown.
            painter.Save("sausage", 270, 100, static c =>
            {
                Outlined(c, 4, static c => Solid(c, new(0xc8, 0x60, 0x48), "M40 20 H230 C264 22 264 78 230 80 H40 C6 78 6 22 40 20 Z", 8));
                Stroke(c, Palette.Plum.WithAlpha(120), 5, "M80 34 L96 66 M130 34 L146 66 M180 34 L196 66");
            });
            // The stalk is drawn before the fruit, which then covers its lower end at 75, 44.
            painter.Save("apple", 150, 160, static c => Outlined(c, 4.5f, static c =>
            {
                Stroke(c, Palette.Wood, 8, "M75 44 Q74 20 88 10");
                Solid(c, Palette.Green, "M75 44 C100 20 146 40 140 92 C134 136 100 158 75 146 C50 158 16 136 10 92 C4 40 50 20 75 44 Z", 9);
            }));
        });
}
