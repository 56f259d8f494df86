/*
 * Declares a riddle in which a baby gets a toy and is then rocked to sleep by shaking. The scene
 * holds a waking and a sleeping baby at the same spot behind one cradle, a slot for the toy, a
 * sign that explains the key, and three toys. Toy writes each of these together with its home, and
 * the level behavior lists both. The callback paints the pictures, whose names must match those in
 * the markup; the waking baby comes from Stage.
 */
namespace ryxTessolin.Art;

/// <summary>Milk, a bear and a rattle aren't enough. A cradle has to be rocked, and here the whole device is the cradle.</summary>
static class RestlessBaby
{
    const string Pictures = "casualgame/tessolin/riddles/cradle/", Moves = "casualgame/tessolin/moves/";

    /// <summary>
    /// Items and ResetPos belong together by their order, so a toy added to one list needs its home
    /// at the same point in the other. Both babies stand at -0.5 -0.9 with orders 3 and 4, and the
    /// cradle with 5 hides the lower part of either. The sleeping one starts with its picture
    /// inactive and its animator disabled. The phone is an object of its own because only it rocks,
    /// not the whole sign.
    /// </summary>
    public static readonly Riddle Riddle = new(41, "cradle",
        new("宝宝不肯睡，哄哄他吧！", "The baby won't sleep. Help!", "El bebé no se duerme. ¡Ayuda!", "O bebê não dorme. Ajude!"),
        new("给他玩具，再摇手机（Tab 键），摇到沙子漏完。", "Give him a toy, then rock the phone (Tab key) until the sand has run out.",
            "Dale un juguete y mece el móvil (tecla Tab) hasta que caiga toda la arena.",
            "Dê um brinquedo e balance o celular (tecla Tab) até a areia acabar."),
        new("摇啊摇，睡着了……", "Rock-a-bye… good night!", "A la nana, nanita… ¡buenas noches!", "Nana, neném… boa noite!"),
        "PS_Emotion01",
        $"""
        <object>
          <ShakeLevelBehavior1 strength="2" FragSpeed="10" LoadTime="2.5" TargetPos="#slot" False="#false"
            Items="#bottle; #bear; #rattle" ResetPos="#bottle-home; #bear-home; #rattle-home"/>
          {Stage.Backdrop("bedroom")}
          <object name="sign" position="-1.7 3 0"><SpriteRenderer sprite="{Pictures}sign.png" sortingOrder="2"/>
            <object name="phone" position="-1.3 0.05 0"><Animator controller="{Moves}rocking.xml"/><SpriteRenderer sprite="{Pictures}phone.png" sortingOrder="3"/></object>
            {Stage.Label("Tab", "0.02 0.3 0", 0.4f, order: 4)}</object>
          <object name="Before"><object name="Target" position="-0.5 -0.9 0"><Animator controller="{Moves}rocking.xml"/><SpriteRenderer sprite="{Stage.Thing("baby-sad")}" sortingOrder="3"/></object></object>
          <object name="SleepingBaby" position="-0.5 -0.9 0"><Animator enabled="false" controller="{Moves}asleep.xml"/>
            <object name="baby" active="false"><SpriteRenderer sprite="{Pictures}asleep.png" sortingOrder="4"/></object></object>
          {Stage.Still("cradle", "0 -0.9 0", Pictures + "cradle.png", 5)}
          {Pieces.Slot("slot", "1.15 0.2 0", 0.8f)}
          <object name="false" position="0 1 0"/>
          {Toy("bottle", "-2.2 -4 0")}{Toy("bear", "0 -4 0")}{Toy("rattle", "2.1 -3.9 0")}
        </object>
        """,
        static painter =>
        {
            // The baby's origin is 8 units above the lower edge, and 8 / 310 gives the pivot
            // 0.0258. The object's position is thus the baby's origin, not the middle of the
            // picture.
            painter.Save("asleep", 250, 310, static c => At(c, 125, 302, 1, static c => People.Baby(c, Mood.Asleep)), "0.5 0.0258");
            painter.Save("cradle", 460, 250, static c => Outlined(c, 5, static c =>
            {
                // Rocker, body and rim follow one another so that each covers the upper or lower
                // edge of the last.
                Solid(c, Palette.Wood, "M20 214 C120 256 340 256 440 214 L430 196 C330 230 130 230 30 196 Z", 6);
                Solid(c, new(0x9c, 0xc8, 0xf0), "M24 62 C150 96 310 96 436 62 L400 200 C320 222 140 222 60 200 Z", 12);
                Solid(c, Palette.Cream, "M14 40 C150 80 310 80 446 40 L440 82 C310 118 150 118 20 82 Z", 7);
            }));
            // The key is held as long as sand runs.
            painter.Save("sign", 390, 190, static c =>
            {
                Outlined(c, 4, static c => Solid(c, Palette.Cream, "M14 12 H376 V178 H14 Z", 6));
                // The key's middle is at 197 65, and the sign's at 195 95. That is why the label
                // Tab stands at 0.02 0.3 in the scene; whoever moves the key has to move the label
                // too.
                Outlined(c, 3.4f, static c => Solid(c, Palette.Steel, "M150 36 H244 V94 H150 Z", 5));
                // Painted after the key, so the fingertip rests on it.
                Outlined(c, 3, static c =>
                    Solid(c, Palette.Skin, "M188 166 C178 150 170 140 172 130 C178 124 186 132 188 136 V98 C188 88 204 88 204 98 V124 C216 122 230 128 228 142 L222 166 Z", 4));
                Outlined(c, 3, static c =>
                {
                    // The glass is filled first and the sand painted last, outside the outline.
                    // The thin stroke through the neck, near y 95, shows that the sand is still
                    // running.
                    Shape(c, SKColors.White, "M290 44 H346 C346 78 326 84 322 95 C326 106 346 112 346 146 H290 C290 112 310 106 314 95 C310 84 290 78 290 44 Z");
                    Solid(c, Palette.Wood, "M280 32 H356 V46 H280 Z M280 144 H356 V158 H280 Z", 3);
                });
                Shape(c, Palette.Amber, "M298 64 H338 C334 78 322 84 318 94 C314 84 302 78 298 64 Z M296 144 C298 126 310 118 318 116 C326 118 338 126 340 144 Z");
                Stroke(c, Palette.Amber, 4, "M318 94 V120");
            });
            painter.Save("phone", 90, 130, static c =>
            {
                Outlined(c, 3.4f, static c => Solid(c, Palette.Plum, "M24 12 H66 Q74 12 74 20 V110 Q74 118 66 118 H24 Q16 118 16 110 V20 Q16 12 24 12 Z", 3));
                Shape(c, Palette.Day, "M23 24 H67 V100 H23 Z");
            });
            painter.Save("bottle", 110, 190, static c => Outlined(c, 4.5f, static c =>
            {
                Solid(c, new(0xec, 0xb8, 0x78), "M55 6 C72 6 68 30 76 42 H34 C42 30 38 6 55 6 Z", 4);
                Solid(c, Palette.Blue, "M24 40 H86 V62 H24 Z", 4);
                Solid(c, SKColors.White, "M22 62 H88 C100 90 98 160 92 182 H18 C12 160 10 90 22 62 Z", 7);
                Stroke(c, Palette.Steel, 5, "M66 96 H84 M70 122 H86 M66 148 H86");
            }));
            painter.Save("bear", 180, 190, static c => At(c, 90, 184, 0.5f, Animals.Bear.Draw));
            painter.Save("rattle", 130, 190, static c => Outlined(c, 4.5f, static c =>
            {
                Stroke(c, Palette.Cream, 17, "M65 100 V178");
                // The arc ends at 65.1 and not at 65, because an SVG arc that ends where it starts
                // is left out. With 0.1 between them the long way round makes an almost full
                // circle, which Z closes. It reaches down to y 106 and so covers the top of the
                // stick, which begins at 100.
                Solid(c, Palette.Red, "M65 10 A48 48 0 1 0 65.1 10 Z", 8);
                Solid(c, Palette.Cream, "M18 48 H112 V68 H18 Z", 3);
            }));
        });

    /// <summary>
    /// One name serves for the piece, its home and its picture file, so it must equal a name saved
    /// by the painter. Piece and home get the same place: the toy starts exactly where it belongs
    /// when it is put back.
    /// </summary>
    static string Toy(string name, string place) =>
        Pieces.Piece(name, place, $"{Pictures}{name}.png", "1.8 1.9") + Pieces.Home(name, place);
}
