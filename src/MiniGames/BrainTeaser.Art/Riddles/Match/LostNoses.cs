/*
 * Builds a matching riddle in which trunk, snout and carrot go back to the faces of elephant, pig
 * and snowman. `Riddle` joins the texts, the scene and the painting delegate. The local function
 * `Noseless` paints an animal with `Blank` in place of its own details, and the missing nose is
 * painted as a separate piece at the same scale. The rabbit is in the scene but in none of the
 * lists, so nothing can be matched to it.
 */
namespace ryxTessolin.Art;

/// <summary>The rabbit looks at the carrot, but it has a nose already.</summary>
static class LostNoses
{
    const string Pictures = "casualgame/tessolin/riddles/noses/";

    /// <summary>
    /// The at- positions follow from how the pictures are cut, at 100 pixels a unit. The pig's
    /// origin is 302 - 155 = 147 below its picture's middle, the snout's 185 - 35 = 150, so the
    /// snout belongs 3 pixels higher: 2.7 + 0.03 = 2.73. A change of size or offset in the painting
    /// needs a new position here.
    /// </summary>
    public static readonly Riddle Riddle = new(34, "noses",
        new("把鼻子还给大家！", "Give everybody their nose back!", "¡Devuelve a cada uno su nariz!", "Devolva o nariz de cada um!"),
        new("谁的脸上还少了点什么？", "Whose face lacks something?", "¿A qué cara le falta algo?", "Em que rosto falta algo?"),
        new("胡萝卜也能当鼻子！", "A carrot is a nose, too!", "¡Una zanahoria también es una nariz!", "Cenoura também é nariz!"),
        "PS_Emotion01",
        $"""
        <object>
          <MatchLevelBehavior1 ItemSpeed="10" Targets="#elephant; #pig; #snowman" Items="#trunk; #snout; #carrot" ItemPoses="#at-elephant; #at-pig; #at-snowman"/>
          {Stage.Backdrop("snow")}
          {Stage.Still("elephant", "-1.9 2.7 0", Pictures + "elephant.png", 2)}
          {Stage.Still("pig", "2 2.7 0", Pictures + "pig.png", 2)}
          {Stage.Still("snowman", "-1.9 -0.8 0", Pictures + "snowman.png", 2)}
          {Stage.Living("rabbit", "2.2 -2.3 0", Stage.Thing("rabbit"), 2, size: 0.6f)}
          <object name="at-elephant" position="-1.67 2.385 0"/>
          <object name="at-pig" position="2 2.73 0"/>
          <object name="at-snowman" position="-1.6 -0.27 0"/>
          {Pieces.Piece("trunk", "-2.5 -3.7 0", Pictures + "trunk.png", "1.5 1.6")}
          {Pieces.Piece("snout", "-0.5 -3.8 0", Pictures + "snout.png", "1.5 1.4")}
          {Pieces.Piece("carrot", "1.5 -3.8 0", Pictures + "carrot.png", "1.6 1.2")}
        </object>
        """,
        static painter =>
        {
            Noseless("elephant", Animals.Elephant);
            Noseless("pig", Animals.Pig);
            // The false leaves out the nose, which comes back as the carrot.
            painter.Save("snowman", 228, 312, static c => At(c, 0, 0, 0.6f, static c => ColdCure.Snowman(c, false)));
            painter.Save("trunk", 110, 150, static c => At(c, 32, 190, 0.75f, Animals.Trunk));
            painter.Save("snout", 90, 70, static c => At(c, 45, 185, 0.75f, Animals.Snout));
            painter.Save("carrot", 110, 50, static c => At(c, 25, 25, 0.75f, static c => ColdCure.Carrot(c, 0, 0)));

            void Noseless(string name, Animal animal) =>
                painter.Save(name, 300, 310, c => At(c, 150, 302, 0.75f, (animal with { Details = Blank }).Draw));
        });

    /// <summary>
    /// Stands in for an animal's own details: sad eyes and a mouth that bends down at its ends. It
    /// serves both elephant and pig, so its coordinates must suit both heads.
    /// </summary>
    static void Blank(SKCanvas c)
    {
        Faces.Eyes(c, Mood.Sad, -244, 50, 1.1f);
        Stroke(c, Palette.Ink, 4.5f, "M-16 -166 Q0 -178 16 -166");
    }
}
