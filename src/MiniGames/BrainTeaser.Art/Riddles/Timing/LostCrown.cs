/*
 * Declares a riddle in which a swinging crown must be dropped on the right one of three people.
 * The scene names crown and king for the level behavior; thief, cook and floor are the other
 * things it can meet. The callback paints the people through Stand, and the property King supplies
 * the shared king with hair in place of his crown. The crown itself is a picture from Stage.
 */
namespace ryxTessolin.Art;

/// <summary>Somebody sits on the throne, but the king is whoever wears his coat.</summary>
static class LostCrown
{
    const string Pictures = "casualgame/tessolin/riddles/crown/";

    /// <summary>
    /// The crown starts at x 2.4 and swings between -2.5 and 2.5, so its path leads over all three
    /// people, who stand at 2.2, 0 and -2.2. They have colliders of one size, and nothing but the
    /// name king singles out the right one.
    /// </summary>
    public static readonly Riddle Riddle = new(22, "crown",
        new("把王冠还给国王！", "Give the king his crown back!", "¡Devuélvele la corona al rey!", "Devolva a coroa ao rei!"),
        new("坐在宝座上的，就一定是国王吗？", "Is whoever sits on the throne a king?", "¿Es rey quien se sienta en el trono?", "Quem senta no trono é rei?"),
        new("宝座谁都能坐！", "Anybody can sit on a throne!", "¡En un trono se sienta cualquiera!", "Qualquer um senta num trono!"),
        "PS_Emotion01",
        $"""
        <object>
          <ItemMoveLevelBehavior Item1="#crown" Item2="#king" Threshold="-1.7" offset2="0 1.95 0" Win2="{Pictures}glad.png" CompletePos1="#head" Ani="#miss"/>
          <object name="head" position="2.2 -0.88"/>{Swinging.Miss("0 1.6 0")}
          {Stage.Backdrop("theatre")}
          {Swinging.Item("crown", "2.4 3.4 0", "-2.5 3.4 0; 2.5 3.4 0", 2.6f, "BoxCollider2D size=\"1.1 0.5\" offset=\"0 -0.1\"", Stage.Thing("crown"), 9, "IsListenClick=\"true\"")}
          {Stage.Still("throne", "0 -2.3 0", Pictures + "throne.png", 2)}
          {Swinging.Mark("king", "2.2 -2.5 0", "BoxCollider2D size=\"1.3 3.2\"", Pictures + "king.png", 5)}
          {Swinging.Mark("thief", "0 -1.9 0", "BoxCollider2D size=\"1.3 3.2\"", Pictures + "thief.png", 5)}
          {Swinging.Mark("cook", "-2.2 -2.4 0", "BoxCollider2D size=\"1.3 3.2\"", Pictures + "cook.png", 5)}
          {Swinging.Trap("floor", "0 -5", "20 1")}
        </object>
        """,
        static painter =>
        {
            painter.Save("king", 260, 350, static c => Stand(c, 260, 350, King with { Mood = Mood.Sad }));
            // Size and footing equal the sad king's, so he stays in place when this picture
            // replaces the other.
            painter.Save("glad", 260, 350, static c => Stand(c, 260, 350, King));
            painter.Save("thief", 230, 350, static c => Stand(c, 230, 350, People.Thief));
            // The cook's picture is 90 units taller. The pivot at 0.443 * 440, about 195 above the
            // lower edge, sits below its middle, so the extra height goes mostly upwards.
            painter.Save("cook", 230, 440, static c => Stand(c, 230, 440, People.Cook), "0.5 0.443");
            painter.Save("throne", 300, 470, static c => Outlined(c, 5, static c =>
            {
                Solid(c, Palette.Gold, "M40 460 V120 C40 60 90 20 150 12 C210 20 260 60 260 120 V460 H224 V400 H76 V460 Z", 10);
                Solid(c, Palette.Red, "M72 380 V130 C76 84 110 60 150 54 C190 60 224 84 228 130 V380 Z", 8);
                c.DrawCircle(150, 30, 13, Fill(Palette.Blue));
            }));
        });

    /// <summary>Where his crown was, he has hair.</summary>
    static Person King => People.King with
    {
        Worn = static c =>
        {
            // Setting Worn replaces all that the shared king wears there, so the beard has to be
            // drawn again before the hair. The shared king is named with People in front, as the
            // bare name would call this property again without end.
            People.RoyalBeard(c);
            Solid(c, People.King.Hair, "M-88 -296 C-96 -350 -50 -384 0 -382 C50 -384 96 -350 88 -296 C70 -330 30 -340 0 -340 C-30 -340 -70 -330 -88 -296 Z", 5);
        },
    };

    /// <summary>
    /// Moves the origin to the middle, 8 units above the lower edge, and only then scales, so the
    /// feet stay there at any scale. For 260 by 350 that is 130 342; scaling first would shrink the
    /// shift as well.
    /// </summary>
    static void Stand(SKCanvas c, float width, float height, Person person)
    {
        c.Translate(width / 2, height - 8);
        c.Scale(0.86f);
        person.Draw(c);
    }
}
