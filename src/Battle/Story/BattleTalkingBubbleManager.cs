namespace Ostra.Battle;

public class BattleTalkingBubbleManager : BattleComponent;
