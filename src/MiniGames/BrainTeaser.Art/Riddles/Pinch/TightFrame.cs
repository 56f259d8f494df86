/*
 * Declares one riddle as a static field: its texts in four languages, its scene as markup, and a
 * callback that paints the two pictures the scene refers to. The frame can be stretched and the
 * portrait dragged. The level behavior finds both by object name, so a name changed in one place
 * has to change in the other.
 */
namespace ryxTessolin.Art;

/// <summary>The portrait is too large for its frame, and nobody may cut it. So the frame has to grow.</summary>
static class TightFrame
{
    const string Pictures = "casualgame/tessolin/riddles/portrait/";

    /// <summary>
    /// With 100 picture units to a scene unit, the frame's opening is 1.78 by 2.28 at scale 1, too
    /// small for the portrait's 3.1 by 3.7. At the maximum of 1.64 it reaches about 2.92 by 3.74,
    /// and the frame's higher sorting order lets its border cover the portrait's edges.
    /// </summary>
    public static readonly Riddle Riddle = new(49, "portrait",
        new("把奶奶的画像装进画框！", "Put Grandma's portrait into the frame!", "¡Mete el retrato de la abuela en el marco!", "Ponha o retrato da vovó na moldura!"),
        new("画框太小？用两根手指：Shift键加鼠标。", "Frame too small? Use two fingers: Shift and the mouse.", "¿Es pequeño el marco? Usa dos dedos: Shift y el ratón.", "A moldura é pequena? Use dois dedos: Shift e o mouse."),
        new("奶奶可不用减肥！", "Grandma needn't lose an inch!", "¡La abuela no tiene que adelgazar!", "A vovó não precisa encolher!"),
        "PS_Emotion01",
        $"""
        <object>
          <ScaleLevelBehavior Target="#portrait" Container="#frame"/>
          {Stage.Backdrop("room")}
          <object name="frame" position="0 1.4 0"><TouchToScale MinScale="1 1 1" MaxScale="1.64 1.64 1" ScaleFactor="0.5"/><TouchSound/><BoxCollider2D size="2.5 3"/><SpriteRenderer sprite="{Pictures}frame.png" sortingOrder="7"/></object>
          <object name="portrait" position="-1.5 -3 0"><DragBehavior/><TouchSound/><BoxCollider2D size="3.1 3.7"/><SpriteRenderer sprite="{Pictures}portrait.png" sortingOrder="5"/></object>
        </object>
        """,
        static painter =>
        {
            // The inner outline runs the opposite way round to the outer one, so the winding rule
            // leaves the opening unfilled.
            painter.Save("frame", 250, 300, static c =>
            {
                using SKPath frame = SKPath.ParseSvgPathData("M8 8 H242 V292 H8 Z M36 36 V264 H214 V36 Z");
                string path = frame.ToSvgPathData();
                Outlined(c, 4, c => Solid(c, Palette.Gold, path, 7));
                Stroke(c, Palette.Amber, 4, "M22 22 H228 V278 H22 Z");
            });
            painter.Save("portrait", 310, 370, static c =>
            {
                Outlined(c, 4, static c => Solid(c, new(0x8c, 0xb8, 0xb0), "M8 8 H302 V362 H8 Z", 5));
                Within(c, "M14 14 H296 V356 H14 Z", () =>
                {
                    Glow(c, 155, 150, 190, SKColors.White.WithAlpha(130));
                    // Puts the origin 82 units below the lower edge of the 370 high picture. The
                    // figure is drawn upwards from there, so only its upper part shows.
                    c.Translate(155, 452);
                    c.Scale(0.98f);
                    People.Grandmother.Draw(c);
                });
            });
        });
}
