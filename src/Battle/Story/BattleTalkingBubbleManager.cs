namespace Ostra.Battle;

public class BattleTalkingBubbleManager : BattleComponent
{
    public void Show(BattleActorNode node, string? text) => throw new NotImplementedException();
}
