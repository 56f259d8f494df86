namespace ryxTessolin.Art;

/// <summary>Somebody sits on the throne, but the king is whoever wears his coat.</summary>
static class LostCrown
{
    const string Pictures = "casualgame/tessolin/riddles/crown/";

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
          {Swinging.Item("crown", "2.4 3.4 0", "-2.5 3.4 0; 2.5 3.4 0", 2.6f, "BoxCollider2D size=\"1.1 0.5\" offset=\"0 -0.1\"", Pictures + "crown.png", 9, "IsListenClick=\"true\"")}
          {Stage.Still("throne", "0 -2.3 0", Pictures + "throne.png", 2)}
          {Swinging.Mark("king", "2.2 -2.5 0", "BoxCollider2D size=\"1.3 3.2\"", Pictures + "king.png", 5)}
          {Swinging.Mark("thief", "0 -1.9 0", "BoxCollider2D size=\"1.3 3.2\"", Pictures + "thief.png", 5)}
          {Swinging.Mark("cook", "-2.2 -2.4 0", "BoxCollider2D size=\"1.3 3.2\"", Pictures + "cook.png", 5)}
          {Swinging.Trap("floor", "0 -5", "20 1")}
        </object>
        """,
        static painter =>
        {
            painter.Save("crown", 150, 100, static c => Crown(c, 75, 92));
            painter.Save("king", 260, 350, static c => Stand(c, 260, 350, King with { Mood = Mood.Sad }));
            painter.Save("glad", 260, 350, static c => Stand(c, 260, 350, King));
            painter.Save("thief", 230, 350, static c => Stand(c, 230, 350, People.Thief));
            painter.Save("cook", 230, 390, static c => Stand(c, 230, 390, People.Cook));
            painter.Save("throne", 300, 470, static c => Outlined(c, 5, static c =>
            {
                Solid(c, Palette.Gold, "M40 460 V120 C40 60 90 20 150 12 C210 20 260 60 260 120 V460 H224 V400 H76 V460 Z", 10);
                Solid(c, Palette.Red, "M72 380 V130 C76 84 110 60 150 54 C190 60 224 84 228 130 V380 Z", 8);
                c.DrawCircle(150, 30, 13, Fill(Palette.Blue));
            }));
        });

    static readonly SKColor hair = new(0xb8, 0x6a, 0x34);

    static Person King => People.King with
    {
        Worn = static c =>
        {
            Solid(c, hair, "M-84 -270 C-90 -196 -40 -160 0 -160 C40 -160 90 -196 84 -270 C60 -248 44 -264 0 -260 C-44 -264 -60 -248 -84 -270 Z", 7);
            Solid(c, SKColors.White, "M-64 -206 C-40 -220 40 -220 64 -206 C70 -190 62 -176 50 -176 C20 -158 -20 -158 -50 -176 C-62 -176 -70 -190 -64 -206 Z", 5);
            Solid(c, hair, "M-58 -250 C-40 -200 40 -200 58 -250 C40 -262 -40 -262 -58 -250 Z", 4);
            Solid(c, hair, "M-88 -296 C-96 -350 -50 -384 0 -382 C50 -384 96 -350 88 -296 C70 -330 30 -340 0 -340 C-30 -340 -70 -330 -88 -296 Z", 5);
        },
    };

    static void Stand(SKCanvas c, float width, float height, Person person)
    {
        c.Translate(width / 2, height - 8);
        c.Scale(0.86f);
        person.Draw(c);
    }

    /// <summary>The place is the middle of its rim.</summary>
    public static void Crown(SKCanvas c, float x, float y)
    {
        c.Save();
        c.Translate(x, y);
        Outlined(c, 4, static c =>
        {
            Solid(c, Palette.Gold, "M-56 0 L-66 -66 L-32 -38 L0 -80 L32 -38 L66 -66 L56 0 C30 8 -30 8 -56 0 Z", 6);
            foreach (int at in (int[])[-34, 0, 34]) c.DrawCircle(at, -16, 7, Fill(at == 0 ? Palette.Red : Palette.Blue));
        });
        c.Restore();
    }
}
