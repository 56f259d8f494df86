/*
 * Turns the refrigerator riddle round: the elephant has to come out before the giraffe's target
 * lies inside. The door and the giraffe are the two counted pieces, while the elephant follows its
 * own rule from Drags.Stuck. Fridge and LongNeck supply the drawings.
 */
namespace ryxTessolin.Art;

/// <summary>One knows by now how that is done: open it, put it in. But somebody is still inside.</summary>
static class GiraffeInFridge
{
    const string Pictures = "casualgame/tessolin/riddles/giraffefridge/";

    /// <summary>
    /// The giraffe's target hangs on the elephant, not on the door. Once the elephant is at 2.6
    /// -4.8, the offset -4.6 0.3 puts it at -2 -4.5, where the elephant stood. Order 4 keeps the
    /// elephant between the refrigerator, 3, and its door, 6.
    /// </summary>
    public static readonly Riddle Riddle = new(72, "giraffefridge",
        new("把长颈鹿放进冰箱！", "Now put the giraffe into the fridge!", "¡Ahora mete a la jirafa en la nevera!", "Agora ponha a girafa na geladeira!"),
        new("冰箱里还有位置吗？", "Is there still room?", "¿Queda sitio dentro?", "Ainda há espaço lá dentro?"),
        new("大象出来，长颈鹿进去！", "Out with the elephant, in with the giraffe!", "¡Fuera el elefante, dentro la jirafa!", "Sai o elefante, entra a girafa!"),
        "PS_Emotion03",
        $"""
        <object>
          <DragLevelBehavior4 matchTotalNum="2" MergeSpeed="9" Precision="1.5" useNewPoses="false" IsReturn="true; true"
            DragBehaviors="#Before/door; #Before/giraffe" TargetPoses="#Before/open; #elephant/inside"/>
          {Stage.Backdrop("room", "#e4f4c8")}
          {Drags.Stuck("elephant", "-2 -4.5 0", Stage.Thing("elephant"), 4, "2 2.2", "#out", """<object name="inside" position="-4.6 0.3 0"/>""", 0.58f, offset: "0 1.2")}
          {Stage.Place("out", "2.6 -4.8 0")}
          <object name="Before">
            {Fridge.Body(Pictures)}
            {Drags.Loose("giraffe", "0.7 -6.2 0", Pictures + "giraffe.png", 8, "1.7 3", size: 0.62f, offset: "0 1.5")}
          </object>
          {Fridge.Shut(Pictures)}
        </object>
        """,
        static painter =>
        {
            Fridge.Paint(painter, static c =>
            {
                // Fridge.Paint goes on with the same canvas. Without Save and Restore, the door
                // would be shifted by 10 6 as well.
                c.Save();
                c.Translate(10, 6);
                LongNeck.Giraffe(c);
                c.Restore();
            });
            painter.Save("giraffe", 330, 500, LongNeck.Giraffe, "0.5 0.02");
        });
}
