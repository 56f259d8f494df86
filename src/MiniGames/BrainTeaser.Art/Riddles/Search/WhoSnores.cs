/*
 * Declares a riddle in a dark bedroom where the torch has to be brought to a slipper with a
 * sleeping mouse in it. Lit wraps whatever is visible only inside the torch's mask, and also sets
 * the size of its picture. The snoring doesn't go through Lit, so it can be seen in the dark and
 * shows the way. The callback paints the pictures of this riddle's own folder; room and cat come
 * from Stage.
 */
namespace ryxTessolin.Art;

/// <summary>The boy in the bed sleeps, so it must be him. But the snoring rises from a slipper.</summary>
static class WhoSnores
{
    const string Pictures = "casualgame/tessolin/riddles/snore/";

    /// <summary>
    /// The target is called sleeper but shows the slipper, while the boy is merely part of the
    /// bed's picture. The snoring stands above the slipper and has order 9, one more than the
    /// torch's rim, so that the rim never covers it.
    /// </summary>
    public static readonly Riddle Riddle = new(30, "snore",
        new("是谁在打呼噜？", "Who is snoring?", "¿Quién está roncando?", "Quem está roncando?"),
        new("呼噜声是从哪里飘上来的？照照那里。", "Where does the snoring rise from? Shine there.", "¿De dónde suben los ronquidos? Alumbra ahí.",
            "De onde vem o ronco? Ilumine ali."),
        new("个子小，嗓门大！", "So small, and so loud!", "¡Tan pequeño y tan ruidoso!", "Tão pequeno e tão barulhento!"),
        "PS_Emotion01",
        $"""
        <object>
          <SearchLevelBehavior1 Mask="#torch" Target="#sleeper" limit="0.3"/>
          {Stage.Backdrop("bedroom", "#34305a")}
          {Lit("room", "0 0", Stage.Thing("backdrop-bedroom"), -1)}
          {Lit("bed", "-0.7 -0.4", Pictures + "bed.png", 2)}
          {Lit("cat", "2.6 0.3", Stage.Thing("cat"), 3, 0.42f)}
          {Lit("sleeper", "1.7 -3.5", Pictures + "slipper.png", 4)}
          {Stage.Living("snoring", "2.4 -1.8", Pictures + "snoring.png", 9, moves: "hovering")}
          <object name="torch" position="-2.2 -4 -1"><SpriteMask sprite="{Pictures}light.png"/><CircleCollider2D radius="1.3"/><TouchSound/>
            <object name="rim"><SpriteRenderer sprite="{Pictures}rim.png" sortingOrder="8"/></object></object>
        </object>
        """,
        static painter =>
        {
            painter.Save("light", 260, 260, static c => c.DrawCircle(130, 130, 126, Fill(SKColors.White)));
            painter.Save("rim", 300, 300, static c =>
            {
                Glow(c, 150, 150, 130, Palette.Gold.WithAlpha(50));
                c.DrawCircle(150, 150, 130, Line(Palette.Ink, 16));
                c.DrawCircle(150, 150, 130, Line(Palette.Gold, 9));
            });
            painter.Save("bed", 520, 330, static c => Outlined(c, 5, static c =>
            {
                Solid(c, Palette.Wood, "M14 20 H44 V310 H14 Z M478 110 H508 V310 H478 Z M40 230 H480 V270 H40 Z", 6);
                Solid(c, SKColors.White, "M40 130 Q100 100 190 140 V230 H40 Z", 6);
                // Painted between pillow and blanket: the head lies on the one, and the other
                // covers the body. The copy with closed eyes leaves the shared boy unchanged.
                At(c, 124, 268, 0.6f, (People.Boy with { Mood = Mood.Asleep }).Draw);
                Solid(c, Palette.Blue, "M46 156 Q250 130 480 170 V250 H46 Z", 9);
            }));
            painter.Save("slipper", 260, 200, static c =>
            {
                Outlined(c, 5, static c => Solid(c, Palette.Red, "M10 150 Q10 110 50 110 H190 Q250 116 250 150 Q250 184 200 186 H50 Q10 186 10 150 Z", 8));
                // The mouse comes after the slipper's sole and before its upper, and therefore
                // seems to be inside. Joining the two red shapes into one step would put it in
                // front or behind.
                At(c, 92, 176, 0.42f, (Animals.Mouse with { Mood = Mood.Asleep }).Draw);
                Outlined(c, 5, static c => Solid(c, Palette.Rose, "M120 186 C110 100 170 84 216 112 C250 130 252 184 200 186 Z", 8));
            });
            painter.Save("snoring", 200, 260, static c =>
            {
                // The signs grow as they rise: 0.6 at the lower left, then 0.85, and 1.2 at the
                // upper right.
                foreach ((int x, int y, float size) in ((int, int, float)[])[(20, 200, 0.6f), (66, 120, 0.85f), (116, 20, 1.2f)])
                    At(c, x, y, size, static c => Outlined(c, 5, static c => Stroke(c, Palette.Cream, 11, "M8 8 H50 L8 60 H50")));
            });
        });

    /// <summary>Something that is only seen in the light.</summary>
    static string Lit(string name, string place, string picture, int order, float size = 0.8f)
    {
        // A negative order is only a mark for the background layer, where order 2 is used instead.
        string layer = order < 0 ? "sortingLayer=\"Background\" sortingOrder=\"2\"" : $"sortingOrder=\"{order}\"";
        // Size counts only for pictures from elsewhere, such as the cat with 0.42. Pictures of
        // this riddle are already painted to measure and keep scale 1, as does the background, so
        // a size passed for them has no effect.
        float scale = picture.StartsWith(Pictures, StringComparison.Ordinal) || order < 0 ? 1 : size;
        // Scales such as 0.42 need a decimal point in the markup, whatever the culture of the
        // machine.
        return FormattableString.Invariant($"""
            <object name="{name}" position="{place}"><object name="picture" scale="{scale} {scale} 1"><SpriteRenderer sprite="{picture}" {layer} maskInteraction="VisibleInside"/></object></object>
            """);
    }
}
