/*
 * Draws people and animals, one picture apiece into the same folder. Run goes through two tables
 * and some single calls, handing a drawing routine to the local Save, which puts the figure's
 * origin on the ground and the pivot on the same spot. The fish alone goes straight to the
 * painter.
 */
namespace ryxTessolin.Art;

/// <summary>People and animals as pictures. Who stands on the ground has his pivot there.</summary>
sealed class Company : Generator
{
    public override void Run(GeneratorOutput output)
    {
        RiddlePainter painter = new(output, "casualgame/tessolin/things/");

        foreach ((string name, Person person, float size) in ((string, Person, float)[])
        [
            ("boy", People.Boy, 0.86f), ("girl", People.Girl, 0.86f), ("father", People.Father, 1), ("mother", People.Mother, 1),
            ("grandfather", People.Grandfather, 0.96f), ("grandmother", People.Grandmother, 0.92f), ("king", People.King, 1),
            ("thief", People.Thief, 1), ("cook", People.Cook, 0.96f),
            ("boy-sad", People.Boy with { Mood = Mood.Sad }, 0.86f), ("girl-sad", People.Girl with { Mood = Mood.Sad }, 0.86f),
            ("boy-asleep", People.Boy with { Mood = Mood.Asleep }, 0.86f),
        ]) Save(name, 310, 475, person.Draw, size);
        Save("strongman", 400, 380, static c => People.Strong(c, Mood.Calm));
        Save("baby", 250, 310, static c => People.Baby(c, Mood.Glad));
        Save("baby-sad", 250, 310, static c => People.Baby(c, Mood.Sad));

        foreach ((string name, Animal animal) in ((string, Animal)[])
        [
            ("cat", Animals.Cat), ("cat-asleep", Animals.Cat with { Mood = Mood.Asleep }), ("dog", Animals.Dog),
            ("dog-sad", Animals.Dog with { Mood = Mood.Sad }),
            ("bear", Animals.Bear), ("lion", Animals.Lion), ("monkey", Animals.Monkey), ("pig", Animals.Pig), ("cow", Animals.Cow),
            ("elephant", Animals.Elephant), ("mouse", Animals.Mouse), ("frog", Animals.Frog),
        ]) Save(name, 390, 405, animal.Draw);
        Save("rabbit", 250, 475, Animals.Rabbit.Draw);
        Save("penguin", 280, 345, Animals.Penguin);
        Save("hen", 330, 330, Animals.Hen);
        Save("bird", 330, 320, Animals.Bird);
        Save("chick", 230, 245, Animals.Chick);
        // A fish has no ground: its origin goes near the middle of the picture, and no pivot is
        // given.
        painter.Save("fish", 350, 240, static c =>
        {
            c.Translate(180, 124);
            Animals.Fish(c);
        });

        // Translating after scaling counts in unscaled units: the origin lands in the middle, 8
        // above the lower edge. The boy's 310 by 475 at 0.86 becomes 266 by 408, cut to whole
        // numbers. The pivot is a share of the height from below, 8 / 475 or 0.017, and so holds
        // at any size.
        void Save(string name, int width, int height, Action<SKCanvas> draw, float size = 1) =>
            painter.Save(name, (int)(width * size), (int)(height * size), c =>
            {
                c.Scale(size);
                c.Translate(width / 2f, height - 8);
                draw(c);
            }, FormattableString.Invariant($"0.5 {8f / height:0.###}"));
    }
}
