/*
 * Builds a matching riddle in which bird, dog and slug are dragged to nest, kennel and a shell
 * half hidden in grass. `Riddle` joins the texts, the scene as XML and the delegate that paints
 * its pictures; object names tie the matching lists to the scene, and file names tie the scene to
 * the painting. `Slug` and `Shell` each draw one part and are used alone for the separate pictures
 * and together for the finished snail, so the parts look the same before and after.
 */
namespace ryxTessolin.Art;

/// <summary>Two houses for three. The slug has lost the one that it carries about.</summary>
static class EveryoneHome
{
    const string Pictures = "casualgame/tessolin/riddles/home/";

    /// <summary>
    /// The three lists in MatchLevelBehavior1 belong together by place: the third entries say that
    /// #slug goes to #shell and rests at #in-shell. A change of order in one list needs the same
    /// change in the others. The layer numbers matter as well: the nest's 4 is above the bird's 3,
    /// so the bird sits behind the rim, and the grass's 5 is above the shell's 3, so it hides the
    /// shell. The snail picture waits inactive inside in-shell, on layer 8, above both slug and
    /// shell.
    /// </summary>
    public static readonly Riddle Riddle = new(16, "home",
        new("送大家回家！", "Take everybody home!", "¡Lleva a todos a casa!", "Leve todos para casa!"),
        new("有的房子是背在背上的。", "Some carry their house on their back.", "Algunos llevan la casa a cuestas.", "Alguns levam a casa nas costas."),
        new("蜗牛的家，一直在草地里！", "The snail's house lay in the grass!", "¡La casa del caracol estaba en la hierba!", "A casa do caracol estava na grama!"),
        "PS_Emotion01",
        $"""
        <object>
          <MatchLevelBehavior1 ItemSpeed="10" Targets="#nest; #kennel; #shell" Items="#bird; #dog; #slug" ItemPoses="#in-nest; #in-kennel; #in-shell"/>
          {Stage.Backdrop("meadow")}
          {Stage.Still("tree", "-2.3 1.9 0", Pictures + "tree.png", 1)}
          {Stage.Still("nest", "-1.6 1.7 0", Pictures + "nest.png", 4)}
          {Stage.Still("kennel", "1.9 0.7 0", Pictures + "kennel.png", 2)}
          {Stage.Still("shell", "2.5 -2.2 0", Pictures + "shell.png", 3)}
          {Stage.Still("grass", "2.5 -2.6 0", Pictures + "grass.png", 5)}
          <object name="in-nest" position="-1.6 2.25 0"/>
          <object name="in-kennel" position="1.9 0.3 0"/>
          <object name="in-shell" position="2.3 -2.2 0"><object name="done" position="0 0.26 0" active="false"><SpriteRenderer sprite="{Pictures}snail.png" sortingOrder="8"/></object></object>
          {Pieces.Piece("bird", "-2.4 -3.6 0", Pictures + "bird.png", "1.6 1.6", 3, Stage.EndsHand)}
          {Pieces.Piece("dog", "-0.4 -3.7 0", Pictures + "dog.png", "1.8 1.8", 6, Stage.EndsHand)}
          {Pieces.Piece("slug", "0.4 -1.4 0", Pictures + "slug.png", "1.8 1.3", 6, Stage.EndsHand)}
          {Stage.Hand("-2.2 -4 0", "in-nest")}
        </object>
        """,
        static painter =>
        {
            painter.Save("tree", 340, 560, static c => Outlined(c, 5, static c =>
            {
                Limb(c, Palette.Wood, 60, "M110 540 V250");
                Limb(c, Palette.Wood, 30, "M110 350 Q190 330 250 300");
                Solid(c, new(0x4d, 0x97, 0x55), "M30 250 C-10 190 20 110 70 110 C70 40 160 10 200 60 C270 40 310 120 270 170 C290 230 200 260 160 230 C120 270 60 270 30 250 Z", 14);
            }));
            painter.Save("nest", 190, 100, static c => Outlined(c, 4.5f, static c =>
            {
                Solid(c, Palette.Earth, "M10 30 C40 50 150 50 180 30 C180 80 140 92 95 92 C50 92 10 80 10 30 Z", 8);
                // The twigs are stroked after the bowl, or its fill would cover them.
                Stroke(c, Palette.Wood, 5, "M24 50 Q90 74 166 50 M40 74 Q95 90 150 70 M14 30 L2 22 M178 32 L188 20");
            }));
            painter.Save("kennel", 290, 300, static c => Outlined(c, 5, static c =>
            {
                Solid(c, Palette.Wood, "M44 130 H246 V286 H44 Z", 8);
                Solid(c, Palette.Red, "M145 14 L282 140 L260 160 L145 56 L30 160 L8 140 Z", 8);
                Shape(c, Palette.Cave, "M90 286 V200 C90 140 200 140 200 200 V286 Z");
            }));
            painter.Save("shell", 170, 150, static c => Shell(c, 85, 78));
            painter.Save("grass", 220, 90, static c =>
            {
                // Blade i is worked out from i alone, so the tuft is the same on each run. Its
                // foot is at x 16 to 196, its tip leans from -14 to 14 and it stands 44 to 66
                // high. For i = 4 the path is "M64 84 q0 -30 14 -48", as 4 * 7 % 24 is 4.
                for (int i = 0; i < 16; i++) Stroke(c, i % 2 == 0 ? new(0x3c, 0x84, 0x46) : new(0x5a, 0xa0, 0x4c), 9, $"M{16 + i * 12} 84 q{i % 3 * 5 - 5} -30 {i % 5 * 7 - 14} {-44 - i * 7 % 24}");
            });
            painter.Save("bird", 160, 160, static c => At(c, 82, 154, 0.46f, Animals.Bird));
            painter.Save("dog", 180, 180, static c => At(c, 84, 174, 0.5f, Animals.Dog.Draw));
            painter.Save("slug", 190, 130, static c => Slug(c));
            painter.Save("snail", 230, 190, static c =>
            {
                // The shell reaches 66 above its own origin, so on the slug's back at y 36 its top
                // would be at -30, outside the picture. Moving all down by 56 brings it to 26.
                c.Translate(20, 56);
                Slug(c);
                // After the slug, so that the shell lies on its back. Its own shift adds to the
                // one above and puts its origin at 98, 92.
                Shell(c, 78, 36);
            });
        });

    /// <summary>
    /// Draws the shell around the point x, y, which lets the caller place it both alone and on the
    /// slug.
    /// </summary>
    static void Shell(SKCanvas c, float x, float y)
    {
        // The save and the restore at the end keep the shift from reaching whatever the caller
        // draws next. The spiral uses the same shifted coordinates, so it must stay before the
        // restore.
        c.Save();
        c.Translate(x, y);
        Outlined(c, 4.5f, static c =>
            Solid(c, Palette.Amber, "M-68 50 C-90 -20 -40 -68 10 -66 C66 -62 84 -10 60 32 C50 56 20 62 -68 50 Z", 9));
        Stroke(c, Palette.Earth, 8, "M48 40 C76 -20 20 -60 -18 -40 C-56 -16 -40 34 -4 30 C26 26 26 -12 0 -12 C-14 -12 -18 6 -4 8");
        c.Restore();
    }

    static void Slug(SKCanvas c)
    {
        SKColor skin = new(0xd8, 0xb8, 0x8c);
        Outlined(c, 4.5f, c =>
        {
            // The feelers come before the body, which then covers their lower ends.
            Stroke(c, skin, 9, "M146 50 L136 16 M164 50 L172 16");
            Solid(c, skin, "M6 118 C40 100 70 76 116 78 C126 40 182 36 182 72 C184 108 160 122 130 122 H12 Z", 8);
        });
        // The eyes sit on the tips of the feelers, at x 136 and 172. If a feeler is moved, its eye
        // must move with it.
        foreach (int x in (int[])[136, 172]) c.DrawCircle(x, 14, 7, Fill(Palette.Ink));
        Stroke(c, Palette.Ink, 4.5f, "M150 90 Q162 82 172 88");
    }
}
