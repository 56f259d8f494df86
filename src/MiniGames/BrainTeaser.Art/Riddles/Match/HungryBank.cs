/*
 * Builds a matching riddle in which carrot, bone and coin go to rabbit, dog and piggy bank, while
 * the snowman stands by and is no target. `Riddle` joins the texts, the scene and the painting
 * delegate. Each eater is painted twice, hungry and fed: the scene shows the hungry picture, and
 * `Fed` adds the other one as an inactive object in the same spot. `Bank` draws the piggy bank in
 * either mood.
 */
namespace ryxTessolin.Art;

/// <summary>Whoever has eaten smiles, and the snowman has his nose already. But one of the hungry eats coins.</summary>
static class HungryBank
{
    const string Pictures = "casualgame/tessolin/riddles/hungry/";

    /// <summary>
    /// Targets, Items and ItemPoses are matched by place, so the third entries send #coin to #bank
    /// and let it rest at #to-bank. The to- objects come from `Fed`, and their names must agree
    /// with that list.
    /// </summary>
    public static readonly Riddle Riddle = new(82, "hungry",
        new("喂饱所有肚子饿的！", "Feed all who are hungry!", "¡Da de comer a los hambrientos!", "Alimente quem está com fome!"),
        new("有的肚子，会叮当响。", "One belly jingles when it is full.", "Hay una panza que tintinea.", "Uma das barrigas tilinta."),
        new("存钱罐最爱吃硬币！", "A piggy bank lives on coins!", "¡La hucha come monedas!", "O cofrinho come moedas!"),
        "PS_Emotion01",
        $"""
        <object>
          <MatchLevelBehavior1 ItemSpeed="10" Targets="#rabbit; #dog; #bank" Items="#carrot; #bone; #coin" ItemPoses="#to-rabbit; #to-dog; #to-bank"/>
          {Stage.Backdrop("snow")}
          {Stage.Living("snowman", "-2 2.6 0", Pictures + "snowman.png", 1)}
          {Stage.Still("bank", "1.9 2.6 0", Pictures + "bank.png", 2)}
          {Stage.Still("rabbit", "2 -0.9 0", Pictures + "rabbit.png", 2)}
          {Stage.Still("dog", "-1.9 -1.1 0", Pictures + "dog.png", 2)}
          {Fed("rabbit", "2 -1.3 0", "0 0.4")}
          {Fed("dog", "-1.9 -1.3 0", "0 0.2")}
          {Fed("bank", "1.9 3.3 0", "0 -0.7")}
          {Pieces.Piece("coin", "-2.4 -3.9 0", Pictures + "coin.png", "1.5 1.5")}
          {Pieces.Piece("carrot", "-0.4 -3.9 0", Pictures + "carrot.png", "1.6 1.4")}
          {Pieces.Piece("bone", "1.6 -3.9 0", Pictures + "bone.png", "1.7 1.4")}
        </object>
        """,
        static painter =>
        {
            // The true gives the snowman his nose, so his face does not ask for the carrot.
            painter.Save("snowman", 228, 312, static c => At(c, 0, 0, 0.6f, static c => ColdCure.Snowman(c, true, Mood.Glad)));
            // The suffix becomes part of the file name: "" gives rabbit.png for the hungry one,
            // "-fed" gives rabbit-fed.png, which is the name that `Fed` asks for.
            foreach ((string name, Mood mood) in ((string, Mood)[])[("", Mood.Sad), ("-fed", Mood.Calm)])
            {
                // The with expression changes the mood on a copy, so the shared rabbit stays as it
                // is for other pictures.
                painter.Save("rabbit" + name, 190, 290, c => At(c, 95, 284, 0.6f, (Animals.Rabbit with { Mood = mood }).Draw));
                painter.Save("dog" + name, 260, 250, c => At(c, 120, 244, 0.7f, (Animals.Dog with { Mood = mood }).Draw));
                painter.Save("bank" + name, 290, 230, c => Bank(c, mood));
            }
            painter.Save("coin", 110, 110, static c =>
            {
                // An arc whose two ends are the same point is left out of a path. Ending at 55.1
                // instead of 55 keeps it, and the large-arc flag takes it nearly all the way round
                // the centre at 55, 55.
                Outlined(c, 4.5f, static c => Solid(c, Palette.Gold, "M55 8 A47 47 0 1 0 55.1 8 Z", 6));
                c.DrawCircle(55, 55, 32, Line(Palette.Amber, 6));
            });
            painter.Save("carrot", 150, 60, static c =>
            {
                Stroke(c, Palette.Green, 8, "M30 30 L8 14 M30 30 L4 30 M30 30 L8 48");
                ColdCure.Carrot(c, 40, 30);
            });
            painter.Save("bone", 160, 90, static c => Outlined(c, 4.5f, static c => Solid(c, Palette.Bone,
                "M44 32 H116 C110 4 140 2 142 22 C162 26 158 46 142 46 C160 52 158 72 138 70 C130 88 110 82 116 58 H44 C50 82 30 88 22 70 C2 72 0 52 18 46 C2 46 -2 26 18 22 C20 2 50 4 44 32 Z", 6)));
        });

    /// <summary>
    /// Makes the resting place for the food and, inside it, the fed picture. `from` is counted from
    /// `place`, and the two must add up to where the hungry animal stands, or the picture jumps:
    /// for the bank 3.3 - 0.7 = 2.6, for the rabbit -1.3 + 0.4 = -0.9. Layer 7 puts it above the
    /// hungry one on layer 2.
    /// </summary>
    static string Fed(string name, string place, string from) => $"""
        <object name="to-{name}" position="{place}"><object name="done" position="{from}" active="false"><SpriteRenderer sprite="{Pictures}{name}-fed.png" sortingOrder="7"/></object></object>
        """;

    /// <summary>
    /// Only the brow and the mouth depend on the mood, so the sad and the fed picture cover each
    /// other exactly.
    /// </summary>
    static void Bank(SKCanvas c, Mood mood)
    {
        SKColor pink = new(0xff, 0xa0, 0xb4);
        Outlined(c, 4.5f, c =>
        {
            // Legs, ear and tail go first, so that the body covers where they join; the snout
            // follows because it lies on the body.
            Solid(c, pink, "M70 180 H104 V222 H70 Z M176 180 H210 V222 H176 Z M196 70 L232 30 L240 84 Z", 5);
            Stroke(c, pink, 11, "M34 110 Q6 110 14 86");
            Solid(c, pink, "M140 44 C220 44 240 90 246 106 L268 112 V146 L242 152 C226 190 190 200 140 200 C70 200 30 170 30 122 C30 74 70 44 140 44 Z", 13);
            Solid(c, Darker(pink, 0.9f), "M254 104 C274 100 280 150 256 154 C244 150 244 110 254 104 Z", 4);
        });
        Stroke(c, Palette.Plum, 10, "M108 60 H166");
        Eye(c, 216, 104, 13, 18);
        // Sad bends the mouth upwards in the middle, from 160 towards 146, and adds a brow. Any
        // other mood gets the smile, which dips from 156 towards 168.
        Stroke(c, Palette.Ink, 4.5f, mood == Mood.Sad ? "M204 84 L226 76 M226 160 Q238 146 250 158" : "M224 156 Q238 168 250 156");
        Stroke(c, SKColors.White.WithAlpha(190), 9, "M60 96 Q72 72 96 66");
    }
}
