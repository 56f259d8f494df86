namespace Ostra.Battle;

public partial class BattleComponentHub
{
    public BattleFloatTextManager? textManager;
    public BattleTalkingBubbleManager? bubbleManager;
}
