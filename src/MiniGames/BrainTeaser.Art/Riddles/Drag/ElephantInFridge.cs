/*
 * Sets up a riddle in two steps, where the elephant's target lies in the refrigerator only once
 * the door stands open. Fridge supplies the refrigerator, its door and the final picture, and the
 * scene adds the pairs of piece and target. The painter hands Fridge.Paint just what sticks out
 * from behind the shut door.
 */
namespace ryxTessolin.Art;

/// <summary>Everybody thinks about how large an elephant is, and nobody about opening the door.</summary>
static class ElephantInFridge
{
    const string Pictures = "casualgame/tessolin/riddles/elephantfridge/";

    /// <summary>
    /// The target "inside" hangs on the door, 2.8 to its left and 2.2 below. With the door at 0.8
    /// -2.3 it lies at -2 -4.5, in the refrigerator; with the door shut at x -2 it lies at x -4.8.
    /// </summary>
    public static readonly Riddle Riddle = new(56, "elephantfridge",
        new("把大象放进冰箱！", "Put the elephant into the fridge!", "¡Mete al elefante en la nevera!", "Ponha o elefante na geladeira!"),
        new("放东西进冰箱，第一步做什么？", "What do you do first with any fridge?", "¿Qué es lo primero con cualquier nevera?",
            "O que se faz primeiro com qualquer geladeira?"),
        new("开门，放进去，关门。就这么简单！", "Open it, put him in, shut it. Easy!", "Abrir, meterlo, cerrar. ¡Fácil!", "Abrir, colocar, fechar. Fácil!"),
        "PS_Emotion01",
        $"""
        <object>
          <DragLevelBehavior4 matchTotalNum="2" MergeSpeed="9" Precision="1.5" useNewPoses="false" IsReturn="true; true"
            DragBehaviors="#Before/door; #Before/elephant" TargetPoses="#Before/open; #Before/door/inside"/>
          {Stage.Backdrop("room", "#e4f0ff")}
          <object name="Before">
            {Fridge.Body(Pictures)}
            {Drags.Loose("elephant", "1 -5.8 0", Stage.Thing("elephant"), 8, "2 2.3", size: 0.62f, offset: "0 1.2")}
          </object>
          {Fridge.Shut(Pictures)}
          {Drags.Decoy("mouse", "2.5 1.1 0", Stage.Thing("mouse"), 7, "1 1.1", size: 0.3f, offset: "0 0.6")}
          {Stage.Still("shelf", "2.5 1 0", Stage.Thing("shelf"), 3)}
        </object>
        """,
        static painter =>
        {
            Fridge.Paint(painter, static c => Outlined(c, 5, static c =>
            {
                // An ear on one side, the trunk on the other.
                Solid(c, Animals.Elephant.Color, "M120 240 C20 220 0 330 40 380 C70 410 110 390 120 370 Z", 9);
                // The trunk starts at x 340, because the door, drawn later, reaches to 357 and
                // hides its root.
                Stroke(c, Animals.Elephant.Color, 34, "M340 420 C430 420 440 500 420 540 C410 570 440 580 444 556");
            }));
        });
}
