/*
 * Describes a click riddle with three right items, star, well and cake, and three wrong ones. Wish
 * builds the right ones alike: each has a picture, a glow and a text, the last two inactive at
 * first, and a click on the item switches its own text on. The painter draws one picture per wish
 * and a single glow that all three use. Frog, cat and wool take shared pictures and need nothing
 * from the painter.
 */
namespace ryxTessolin.Art;

/// <summary>Who touches the falling star three times has one wish. The others come true at the well and on the birthday cake.</summary>
static class ThreeWishes
{
    const string Pictures = "casualgame/tessolin/riddles/wishes/";

    /// <summary>
    /// A name given to Wish becomes the object, the target of its click and the picture: "well"
    /// gives #well, #well/text and well.png. The collider is passed without its angle brackets, and
    /// the text's place with two numbers, as Wish adds the third: "0 -1.65" becomes "0 -1.65 0".
    /// </summary>
    public static readonly Riddle Riddle = new(5, "wishes",
        new("许三个愿望吧！", "Make three wishes!", "¡Pide tres deseos!", "Faça três pedidos!"),
        new("流星只许一个愿。生日那天你对着什么许愿？", "A falling star grants one. What do you blow out on your birthday?",
            "La estrella fugaz cumple uno. ¿Qué soplas en tu cumpleaños?", "A estrela cadente realiza um. O que você sopra no aniversário?"),
        new("嘘，说出来就不灵了！", "Hush! Don't tell anybody!", "¡Chis! ¡No se lo cuentes a nadie!", "Psiu! Não conte a ninguém!"),
        "PS_Emotion01",
        $"""
        <object>
          <ClickLevelBehavior1 RightItem="#star; #well; #cake" ErrorItem="#frog; #cat; #wool"/>
          {Stage.Backdrop("night")}
          {Wish("star", "-1.7 2.9 -1", "CircleCollider2D radius=\"0.9\"", "0 -0.95")}
          {Wish("well", "-2.2 -2.4 -1", "BoxCollider2D size=\"2.2 2.8\"", "0 -1.65")}
          {Wish("cake", "2.5 -2.7 -1", "BoxCollider2D size=\"1.7 2\"", "0 -1.2")}
          {Stage.Standing("frog", 0.2f, -4.3f, 1.6f, 1.6f, Stage.Thing("frog"), 5, size: 0.4f)}
          {Stage.Standing("cat", -1.7f, -6.2f, 1.8f, 2.1f, Stage.Thing("cat"), 5, size: 0.5f)}
          <object name="wool" position="-0.3 -5.9 0"><ClickBehavior/><TouchSound/><CircleCollider2D radius="0.5"/>
            <object name="picture" scale="0.6 0.6 1"><SpriteRenderer sprite="{Stage.Thing("wool")}" sortingOrder="6"/></object></object>
        </object>
        """,
        static painter =>
        {
            // The glow fades to nothing at radius 160, inside the half width of 165, so no hard
            // edge shows at the picture's border.
            painter.Save("granted", 330, 330, static c => Glow(c, 165, 165, 160, Palette.Gold.WithAlpha(230), Palette.Gold.WithAlpha(0)));
            painter.Save("star", 300, 170, static c =>
            {
                // The tail fades out towards the upper right and lies behind the star, which hides
                // its blunt end.
                Light(c, "M134 84 L296 6 L160 136 Z", new(140, 100), new(296, 6), Palette.Cream.WithAlpha(210), Palette.Cream.WithAlpha(0));
                Outlined(c, 4, static c => Solid(c, Palette.Cream, "M140 46 L155 78 L190 82 L163 105 L172 140 L140 121 L108 140 L117 105 L90 82 L125 78 Z", 5));
            });
            painter.Save("well", 240, 290, static c =>
            {
                Outlined(c, 4.5f, static c =>
                {
                    // The well is built from back to front. The roof covers the tops of the posts,
                    // the wall their feet, and the rim the lower part of the bucket, so that it
                    // seems to hang inside.
                    Solid(c, Palette.Wood, "M48 80 H64 V200 H48 Z M176 80 H192 V200 H176 Z M56 116 H184 V128 H56 Z", 4);
                    Stroke(c, Palette.Cream, 4, "M120 122 V156");
                    Solid(c, Palette.Red, "M120 12 L226 88 H14 Z", 8);
                    Solid(c, Palette.Steel, "M100 152 H140 L134 186 H106 Z", 4);
                    Solid(c, Palette.Stone, "M24 186 H216 L206 278 H34 Z", 10);
                    Solid(c, Lighter(Palette.Stone, 0.3f), "M16 176 H224 V202 H16 Z", 5);
                });
                Stroke(c, Darker(Palette.Stone, 0.72f), 4, "M80 206 V238 M150 206 V238 M30 240 H208 M56 244 V274 M116 244 V274 M178 244 V274");
                // Each coin is a circle of radius 11 with its top at y - 10. The arc ends 0.1
                // beside its start, since one with equal ends would draw nothing.
                foreach ((int x, int y) in ((int, int)[])[(64, 172), (170, 170)]) // others have been here
                    Outlined(c, 3, c => Solid(c, Palette.Gold, $"M{x} {y - 10} a11 11 0 1 0 0.1 0 Z", 3));
            });
            painter.Save("cake", 180, 220, static c =>
            {
                // The light goes first and has its centre at 90 44, within the flame, so candle
                // and flame stand before it.
                Glow(c, 90, 44, 42, Palette.Gold.WithAlpha(150), Palette.Gold.WithAlpha(0));
                Outlined(c, 4, static c =>
                {
                    Solid(c, Palette.Blue, "M82 66 H98 V122 H82 Z", 3);
                    Solid(c, Palette.Amber, "M90 22 C100 36 106 46 102 56 C98 66 82 66 78 56 C74 46 80 36 90 22 Z", 4);
                    Solid(c, new(0xd8, 0x94, 0x58), "M28 140 H152 L138 208 H42 Z", 8);
                    // The icing comes last, because it hides the foot of the candle and the upper
                    // edge of the cake.
                    Solid(c, new(0xff, 0xd6, 0xdc), "M18 146 C8 120 36 102 54 108 C66 94 114 94 126 108 C144 102 172 120 162 146 C140 160 124 146 108 152 C96 162 84 162 72 152 C56 146 40 160 18 146 Z", 7);
                });
                // The folds begin at 166 or lower, just under the icing.
                Stroke(c, Darker(new(0xd8, 0x94, 0x58), 0.76f), 4, "M60 166 L66 200 M90 170 V202 M120 166 L114 200");
            });
        });

    /// <param name="said">Where the wish is told.</param>
    static string Wish(string name, string place, string collider, string said) => $"""
        <object name="{name}" position="{place}"><ClickBehavior/><TouchSound/><{collider}/>
          <PointerEvents><entry kind="Click" calls="#{name}/text SceneObject.SetActive true"/></PointerEvents>
          <object name="Done" active="false"><SpriteRenderer sprite="{Pictures}granted.png" sortingOrder="3"/></object>
          <object name="picture"><SpriteRenderer sprite="{Pictures}{name}.png" sortingOrder="4"/></object>
          <object name="text" position="{said} 0" active="false"><TextMesh fontSize="0.36" style="Bold" color="#fff4e0" alignment="MiddleCenter" sortingOrder="7"/></object></object>
        """;
}
