/*
 * Builds a riddle with four sleepers, of whom only the girl can open her eyes. Bed writes the
 * layout of one bed with its snoring "z", and Sleeper paints the matching picture. The two meet
 * through the name, since Bed reads the file that the painter saved under it. A second picture of
 * the girl, awake, serves both for her peeping and for the end.
 */
namespace ryxTessolin.Art;

/// <summary>All four snore, one of them loudest. Who watches for a moment sees him open his eyes.</summary>
static class FalseSleeper
{
    const string Pictures = "casualgame/tessolin/riddles/sleepers/";

    /// <summary>
    /// "awake" lies exactly on the girl's bed at -1.8, -2.6. Its sorting order of 5 is above her
    /// sleeping picture with 3 and the peeping one with 4.
    /// </summary>
    public static readonly Riddle Riddle = new(46, "sleepers",
        new("谁在装睡？", "Who only pretends to sleep?", "¿Quién se hace el dormido?", "Quem só finge que dorme?"),
        new("别急，盯着大家的眼睛。", "Be patient, and watch their eyes.", "Paciencia: mira bien sus ojos.", "Calma: observe os olhos deles."),
        new("偷看被抓住啦！", "Caught peeping!", "¡Te pillé espiando!", "Pego espiando!"),
        "PS_Emotion01",
        $"""
        <object>
          <ClickLevelBehavior0 MainItem="#girl" OtherItems="#boy; #grandfather; #king" useAni="true"/>
          {Stage.Backdrop("room", "#8c90c8")}
          {Bed("boy", "-1.8 1.9 0", 0.8f)}
          {Bed("grandfather", "1.8 1.9 0", 1.1f)}
          {Bed("girl", "-1.8 -2.6 0", 0.9f, $"""<object name="open" active="false"><SpriteRenderer sprite="{Pictures}girl-awake.png" sortingOrder="4"/></object>""")}
          {Bed("king", "1.8 -2.6 0", 1.5f)}
          <object name="Done" active="false">{Stage.Still("awake", "-1.8 -2.6 0", Pictures + "girl-awake.png", 5)}</object>
        </object>
        """,
        static painter =>
        {
            Save("boy", People.Boy, Palette.Blue);
            Save("girl", People.Girl, Palette.Green);
            Save("grandfather", People.Grandfather, Palette.Red);
            Save("king", People.King, new(0x9c, 0x62, 0xb8));
            // It has the size and the green blanket of the sleeping picture, so that only the face
            // seems to change.
            painter.Save("girl-awake", 300, 420, static c => Sleeper(c, People.Girl with { Mood = Mood.Calm }, Palette.Green));
            painter.Save("z", 60, 60, static c => Outlined(c, 3, static c => Stroke(c, Palette.Cream, 9, "M14 14 H46 L14 46 H46")));

            void Save(string name, Person person, SKColor blanket) =>
                painter.Save(name, 300, 420, c => Sleeper(c, person with { Mood = Mood.Asleep }, blanket));
        });

    /// <summary>
    /// A bed with something in more gets the "peeking" moves, the others "resting", so passing
    /// anything there changes the animation too. Invariant formatting keeps 0.8 from becoming "0,8"
    /// in some cultures. The snore's size is set on "sound", apart from the animated "z" inside it.
    /// </summary>
    static string Bed(string name, string place, float snore, string more = "") => FormattableString.Invariant($"""
        <object name="{name}" position="{place}"><ClickBehavior/><TouchSound/><BoxCollider2D size="3 4.2"/>
          <Animator controller="casualgame/tessolin/moves/{(more.Length > 0 ? "peeking" : "resting")}.xml"/>
          <SpriteRenderer sprite="{Pictures}{name}.png" sortingOrder="3"/>{more}
          <object name="sound" position="0.9 1.2 0" scale="{snore} {snore} 1"><object name="z"><Animator controller="casualgame/tessolin/moves/snoring.xml"/>
            <SpriteRenderer sprite="{Pictures}z.png" sortingOrder="6"/></object></object>
        </object>
        """);

    /// <summary>In bed, seen from above.</summary>
    static void Sleeper(SKCanvas c, Person person, SKColor blanket)
    {
        Outlined(c, 4, static c =>
        {
            Solid(c, Palette.Wood, "M16 10 C60 -2 240 -2 284 10 V410 H16 Z", 9);
            Solid(c, SKColors.White, "M34 40 H266 V400 H34 Z", 5);
            Solid(c, new(0xe4, 0xe8, 0xf6), "M58 60 C100 48 200 48 242 60 C252 100 252 150 242 182 C200 192 100 192 58 182 C48 150 48 100 58 60 Z", 7);
        });
        c.Save();
        // Cuts the person off at 240. This comes before the shift and scale, so it counts in
        // picture pixels. The blanket starts at 204 or higher and hides the cut, which is why it
        // has to be painted last.
        c.ClipRect(new(0, 0, 300, 240));
        c.Translate(150, 334);
        c.Scale(0.72f);
        person.Draw(c);
        c.Restore();
        Outlined(c, 4, c =>
        {
            Solid(c, blanket, "M28 204 C100 186 200 186 272 204 V402 C200 412 100 412 28 402 Z", 9);
            Solid(c, Lighter(blanket, 0.55f), "M28 200 C100 182 200 182 272 200 V236 C200 220 100 220 28 236 Z", 5);
        });
    }
}
