/*
 * Writes four animation clips, one for each card, and the controller that plays them. A trigger
 * MoveN leads from Rest to the state of that name, which plays pileN.xml and then returns to Rest.
 * Card numbers tie triggers, states, clips and object paths together.
 */
namespace ryxTessolin.Art;

/// <summary>How the top card of a pile goes below the others: aside, beneath them, and back.</summary>
sealed class Piles : Generator
{
    public override void Run(GeneratorOutput output)
    {
        const string folder = "casualgame/tessolin/moves/";
        int[] cards = [1, 2, 3, 4];
        // SubSortOrder is called at 0.2, when the card is farthest aside at x 3, so its order
        // changes before it slides back.
        foreach (int card in cards)
            output.Text($"{folder}pile{card}.xml", $"""
                <AnimationClip>
                  <curve path="card{card}/card" field="position.x" keys="0 0; 0.2 3; 0.4 0" smooth="true"/>
                  <curve path="card{card}/card" field="rotation.z" keys="0 0; 0.2 -12; 0.4 0" smooth="true"/>
                  <event time="0.2" method="SubSortOrder"/>
                </AnimationClip>
                """);
        output.Text($"{folder}pile.xml", $"""
            <AnimatorController triggers="{string.Join("; ", cards.Select(static card => $"Move{card}"))}">
              <state name="Rest"/>
              {string.Concat(cards.Select(static card => $"""
              <state name="Move{card}" clip="./pile{card}.xml"/>
              <transition from="Rest" to="Move{card}" when="Move{card}"/>
              <transition from="Move{card}" to="Rest" after="1"/>
              """))}
            </AnimatorController>
            """);
    }
}
