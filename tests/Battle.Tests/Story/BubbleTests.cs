/*
 * Tests the two kinds of speech on a battle's canvas: fixed labels that get their words from a
 * static event, and bubbles made when somebody speaks. The constructor builds a manager with two
 * labels and one inactive bubble as a template. The tests call the manager's notices themselves,
 * in the order a battle would, and then look at what is visible or still in its list.
 */
using ContentBuilder;

namespace Battle.Tests;

public sealed class BubbleTests : IDisposable
{
    readonly ReportStage stage = new();
    readonly BattleTalkingBubbleManager bubbles;

    public BubbleTests()
    {
        // A bubble is at most 120 wide and its text is set in by 10 on each side, so long words
        // have to wrap. The curves of the style have their last key at 1.
        SceneObject canvas = EngineObject.Copy(Markup.Make<SceneObject>("""
            <object size="720 1280">
              <BattleTalkingBubbleManager staticBubbles="#label_0; #label_1"><style><BattleTalkingBubbleStyle scale="0 1; 1 1" alpha="0 1; 1 1"/></style></BattleTalkingBubbleManager>
              <object name="label_0"><BattleStaticBubble bubbleId="7"/><Text/></object>
              <object name="label_1"><BattleStaticBubble bubbleId="8"/><Text/></object>
              <object name="bubble" size="100 60" active="false"><BattleTalkingBubble maxWidth="120"/><Image/><object name="words" stretch="true" offsets="10 10 -10 -10"><Text fontSize="20"/></object></object>
            </object>
            """))!;
        bubbles = canvas.Get<BattleTalkingBubbleManager>()!;
    }

    public void Dispose()
    {
        // The event is static, so the function of one test would otherwise answer in the next.
        BattleEvent.OnRequireBubbleText = null;
        stage.Dispose();
    }

    [Fact]
    public void Labels_without_words_stay_hidden_also_in_the_replay()
    {
        // Only label 7 has words; label 8 gets null.
        BattleEvent.OnRequireBubbleText = static id => id == 7 ? "the gate" : null;
        bubbles.LayoutLoaded();
        bubbles.staticBubbles[0].SceneObject.Active = false; // its hero died
        // Reset brings back the label that was hidden during the battle, but must not show the one
        // that has no words.
        bubbles.Reset();
        Assert.Equal([true, false], bubbles.staticBubbles.Select(static label => label.SceneObject.Active));
    }

    [Fact]
    public void What_somebody_says_ends_with_him_and_all_that_is_said_with_the_battle()
    {
        BattleActorNode[] nodes = [.. ((uint[])[1, 2]).Select(id => stage.Add(id).node!)];
        bubbles.collection = DataAsset.Create<BattleTalkingBubbleCollection>();
        bubbles.collection.bubbles.Add(bubbles.Transform.Find("bubble")!.Get<BattleTalkingBubble>()!);
        // The nodes below ask for this same style, so the manager has a bubble to show for them.
        bubbles.collection.bubbles[0].style = BubbleStyle.TopLeft;
        foreach (BattleActorNode node in nodes)
        {
            (node.card, node.bubbleStyle) = (Effects.Hero(node), BubbleStyle.TopLeft);
            bubbles.Show(node, "Ha!");
        }
        Assert.Equal(2, bubbles.dynamicBubbles.Count);
        // Only the bubble of role 1 goes; the one of role 2 stays until Reset takes all that are
        // left.
        bubbles.NotifyDead(stage.Player.roles[1]);
        Assert.Same(nodes[1], Assert.Single(bubbles.dynamicBubbles).speaker);
        bubbles.Reset();
        Assert.Empty(bubbles.dynamicBubbles);
    }

    [Theory]
    [InlineData("Oh.")]
    [InlineData("Unbelievable adventurers everywhere nowadays")]
    [InlineData("睡了一千年，起床气很大。谁在那里？")]
    public void Bubbles_hold_all_that_is_said(string words)
    {
        // The inactive bubble itself is given as the template, without a speaker's node. The cases
        // are a short word, long words and Chinese text that has no spaces to break at.
        bubbles.Show(bubbles.Transform.Find("bubble")!.SceneObject, words, default);
        stage.Step(0.1);
        Text text = Assert.Single(bubbles.dynamicBubbles).text!;
        // The height that the wrapped text needs must fit into the box it was given; 0.01 allows
        // for rounding.
        Assert.True(text.PreferredHeight <= text.Layout!.Size.Y + 0.01f);
        // 1.2 seconds have passed in all, more than the style's curves last, so the bubble has
        // ended by itself.
        stage.Step(1.1);
        Assert.Empty(bubbles.dynamicBubbles);
    }
}
