namespace Ostra.Battle;

/// <summary>The shapes of bubbles, and the emblems of the camps.</summary>
public class BattleTalkingBubbleCollection : DataAsset
{
    public List<BattleTalkingBubble> bubbles = [];
    public List<BattleIntroductionBubble> introductionBubbles = [];
    public List<Sprite> camps = [];
    [Runtime] public List<BattleTalkingBubble> temp = [];

    protected override void OnEnabled() => temp = [];

    /// <summary>One that suits the node, by the battle's own lot: a replay shows the same.</summary>
    public BattleTalkingBubble? SelectTalkingBubble(BubbleStyle styleFlag, BattleRandom? random)
    {
        temp.Clear();
        foreach (BattleTalkingBubble bubble in bubbles)
            if ((bubble.style & styleFlag) != 0) temp.Add(bubble);
        return temp.Count == 0 ? null : temp[random?.Range(0, temp.Count) ?? 0];
    }

    public BattleIntroductionBubble? SelectIntroductionBubble(BubbleStyle styleFlag) =>
        introductionBubbles.Find(bubble => (bubble.style & styleFlag) != 0);

    /// <param name="campID">From 1 on.</param>
    public Sprite? GetSpriteByCampID(int campID) => campID >= 1 && campID <= camps.Count ? camps[campID - 1] : null;
}
