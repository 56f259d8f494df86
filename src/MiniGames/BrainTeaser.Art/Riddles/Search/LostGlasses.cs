/*
 * Declares a riddle in a dark bedroom where a movable torch uncovers what lies under it. Lit
 * writes the objects that are visible only inside the torch's mask; a dark backdrop and a dim
 * grandfather remain visible around it. The level behavior compares the torch with the invisible
 * place called forehead. The object Done, inactive at first, holds man and glasses without a mask,
 * so they show in full wherever the torch is.
 */
namespace ryxTessolin.Art;

/// <summary>They lie neither in the bed nor on the shelf. Whoever looks for his glasses wears them on his forehead.</summary>
static class LostGlasses
{
    const string Pictures = "casualgame/tessolin/riddles/glasses/";

    /// <summary>
    /// The grandfather appears three times at one position: dim at order 3, lit at 4, and found at
    /// 6. The rising orders let the lit one cover the dim one, and the found one cover both.
    /// Glasses are always one order above the man they belong to.
    /// </summary>
    public static readonly Riddle Riddle = new(30, "glasses",
        new("照一照，爷爷的眼镜在哪儿？", "Shine a light: where are Grandpa's glasses?", "Alumbra: ¿dónde están las gafas del abuelo?",
            "Ilumine: onde estão os óculos do vovô?"),
        new("不用的时候，他把眼镜推到哪儿？", "Where does he push them when he doesn't need them?", "¿Adónde se las sube cuando no las usa?",
            "Para onde ele os empurra quando não precisa?"),
        new("骑驴找驴，戴着眼镜找眼镜！", "He wore them all the time!", "¡Las llevaba puestas todo el rato!", "Estavam com ele o tempo todo!"),
        "PS_Emotion07",
        $"""
        <object>
          <SearchLevelBehavior1 Mask="#torch" Target="#forehead" limit="0.9"/>
          {Stage.Backdrop("bedroom", "#34305a")}
          {Lit("room", "0 0", Stage.Thing("backdrop-bedroom"), -1)}
          {Lit("shelf", "-2.1 2.1", Pictures + "shelf.png", 2)}
          {Lit("bed", "-1.1 -1.7", Pictures + "bed.png", 2)}
          <object name="Before">{Stage.Still("dim", "2.3 -2.9", Pictures + "grandfather.png", 3, color: "#4c466c")}</object>
          {Lit("grandfather", "2.3 -2.9", Pictures + "grandfather.png", 4)}
          {Lit("glasses", "2.3 -2.9", Pictures + "glasses.png", 5)}
          <object name="Done" active="false">{Stage.Still("found", "2.3 -2.9", Pictures + "grandfather.png", 6)}{Stage.Still("worn", "2.3 -2.9", Pictures + "glasses.png", 7)}</object>
          {Stage.Place("forehead", "2.3 0.12 0")}
          <object name="torch" position="-2.2 -4.6 -1"><SpriteMask sprite="{Pictures}light.png"/><CircleCollider2D radius="1.3"/><TouchSound/>
            <object name="rim"><SpriteRenderer sprite="{Pictures}rim.png" sortingOrder="8"/></object></object>
        </object>
        """,
        static painter =>
        {
            painter.Save("light", 260, 260, static c => c.DrawCircle(130, 130, 126, Fill(SKColors.White)));
            // The ring has a radius of 130 and a stroke of 16, so it covers 122 to 138 and hides
            // the mask's edge at 126.
            painter.Save("rim", 300, 300, static c =>
            {
                Glow(c, 150, 150, 130, Palette.Gold.WithAlpha(50));
                c.DrawCircle(150, 150, 130, Line(Palette.Ink, 16));
                c.DrawCircle(150, 150, 130, Line(Palette.Gold, 9));
            });
            painter.Save("bed", 440, 300, static c => Outlined(c, 5, static c =>
            {
                Solid(c, Palette.Wood, "M14 20 H44 V290 H14 Z M398 110 H428 V290 H398 Z M40 210 H400 V250 H40 Z", 6);
                Solid(c, SKColors.White, "M40 130 Q90 100 160 134 V210 H40 Z", 6);
                Solid(c, Palette.Blue, "M130 146 Q280 126 400 160 V230 H130 Z", 9);
                Solid(c, Palette.Red, "M206 96 L270 84 L334 100 V140 L270 126 L206 136 Z", 4); // a book
            }));
            painter.Save("shelf", 260, 150, static c => Outlined(c, 4, static c =>
            {
                Solid(c, Palette.Wood, "M10 116 H250 V138 H10 Z", 5);
                Solid(c, Palette.Green, "M30 40 H58 V116 H30 Z", 4);
                Solid(c, Palette.Amber, "M60 26 H84 V116 H60 Z", 4);
                Solid(c, Palette.Rose, "M92 50 L116 44 L134 112 L110 118 Z", 4);
                Solid(c, Palette.Cream, "M166 66 H216 V116 H166 Z", 5);
            }));
            // A changed copy; the shared grandfather keeps his mood and details for other
            // pictures. Details are emptied here because the glasses are a picture of their own,
            // which can lie in a separate order.
            Person seeking = People.Grandfather with { Mood = Mood.Puzzled, Details = null };
            // The pivot is the figure's origin: 142 / 300 is 0.473, and 8 units above the lower
            // edge of 410 is about 0.02.
            painter.Save("grandfather", 300, 410, c => At(c, 142, 402, 1, seeking.Draw), "0.473 0.02");
            // Canvas size and pivot equal the grandfather's, so both pictures fit when put at the
            // same position. The origin is 342 instead of his 402, which lifts the glasses by 60
            // units, up to the forehead.
            painter.Save("glasses", 300, 410, static c => At(c, 142, 342, 1, static c =>
            {
                foreach (int x in (int[])[-34, 34])
                {
                    c.DrawCircle(x, -282, 24, Fill(SKColors.White.WithAlpha(110)));
                    c.DrawCircle(x, -282, 24, Line(Palette.Plum, 6));
                }
                // Joins the inner edges of the lenses: centres at -34 and 34 with radius 24 leave
                // the gap from -10 to 10.
                Stroke(c, Palette.Plum, 6, "M-10 -286 Q0 -292 10 -286");
            }), "0.473 0.02");
        });

    /// <summary>Something that is only seen in the light.</summary>
    static string Lit(string name, string place, string picture, int order)
    {
        // A negative order only means background; its value isn't written. So -1 gives order 2 in
        // the layer Background, while 4 gives plain order 4.
        string layer = order < 0 ? "sortingLayer=\"Background\" sortingOrder=\"2\"" : $"sortingOrder=\"{order}\"";
        return $"""<object name="{name}" position="{place}"><SpriteRenderer sprite="{picture}" {layer} maskInteraction="VisibleInside"/></object>""";
    }
}
