/*
 * Builds a riddle with one blue shoe and a pile of four cards, of which the blue shoe for the
 * other foot is right. `Riddle` joins the texts, the scene from `Pile.Of` and the delegate that
 * paints the cards. `Shoe` draws both feet from one set of paths and mirrors them for the right
 * one, so the answer differs from the shown shoe in nothing but its side.
 */
namespace ryxTessolin.Art;

/// <summary>The shoe that looks the same is for the same foot. A pair needs the other one.</summary>
static class OtherShoe
{
    const string Pictures = "casualgame/tessolin/riddles/shoes/";

    /// <summary>
    /// The 2 counts from zero and means "other". "same" has the right colour but the wrong side,
    /// "green" the right side but the wrong colour.
    /// </summary>
    public static readonly Riddle Riddle = new(76, "shoes",
        new("哪只鞋能和它配成一双？", "Which shoe makes a pair with this one?", "¿Qué zapato forma un par con este?", "Qual sapato forma um par com este?"),
        new("人有两只左脚吗？", "Have you got two left feet?", "¿Tienes dos pies izquierdos?", "Você tem dois pés esquerdos?"),
        new("一左一右，才是一双！", "One left, one right: that's a pair!", "Uno izquierdo y uno derecho, ¡un par!", "Um esquerdo e um direito: um par!"),
        "PS_Emotion01",
        $"""
        <object>
          {Stage.Backdrop("table")}
          {Stage.Living("shoe", "-1.8 0.9 0", Pictures + "shoe.png", 3)}
          {Pile.Of(Pictures, 2, "same", "green", "other", "sandal")}
        </object>
        """,
        static painter =>
        {
            // This picture has the size of a card, 280 by 380, so the same coordinates fit on
            // both.
            painter.Save("shoe", 280, 380, static c => Shoe(c, Palette.Blue, false));
            SKColor paper = new(0xff, 0xec, 0xc8);
            Pile.Card(painter, "same", paper, static c => Shoe(c, Palette.Blue, false));
            Pile.Card(painter, "green", paper, static c => Shoe(c, Palette.Green, true));
            Pile.Card(painter, "other", paper, static c => Shoe(c, Palette.Blue, true));
            Pile.Card(painter, "sandal", paper, static c =>
            {
                Outlined(c, 5, static c => Solid(c, Palette.Wood, "M150 40 C206 44 216 120 200 190 C190 240 204 280 190 320 C170 352 104 352 90 316 C76 260 88 220 82 160 C78 90 100 40 150 40 Z", 8));
                // The straps follow the sole, or its fill would cover them.
                Stroke(c, Palette.Red, 20, "M84 170 Q144 110 204 160 M94 280 Q144 250 194 280");
            });
        });

    /// <summary>Seen from above, the toes upwards; the large toe's side is longer.</summary>
    static void Shoe(SKCanvas c, SKColor color, bool right)
    {
        c.Save();
        // Mirrors around x 140, the middle of the picture, so x becomes 280 - x: the toe at 166
        // moves to 114 and the shoe stays in its frame. Save and restore keep the flip from
        // whatever is drawn next.
        if (right) c.Scale(-1, 1, 140, 0);
        Outlined(c, 5, c =>
        {
            // From the bottom up: white sole, coloured upper, dark opening. Each is smaller than
            // the one before and leaves a rim of it to see.
            Solid(c, SKColors.White, "M166 34 C224 36 226 120 210 196 C198 246 212 286 196 330 C176 362 104 362 88 326 C74 270 82 230 70 176 C52 110 96 30 166 34 Z", 7);
            Solid(c, color, "M164 50 C208 52 210 120 196 192 C184 246 198 282 184 320 C168 346 112 346 100 318 C88 266 96 230 84 174 C70 116 104 46 164 50 Z", 9);
            Solid(c, Palette.Plum, "M120 210 C130 196 162 196 172 210 C174 250 180 286 168 310 C156 324 126 324 116 308 C110 280 116 246 120 210 Z", 0);
        });
        // The laces must come before the restore, or they would not be mirrored with the shoe.
        Stroke(c, SKColors.White, 9, "M110 130 L176 112 M108 156 L182 138 M112 182 L180 166");
        c.Restore();
    }
}
