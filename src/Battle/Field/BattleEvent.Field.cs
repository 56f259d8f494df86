/*
 * Adds a static delegate that gets a node as argument.
 */
namespace Ostra.Battle;

public partial class BattleEvent
{
    public delegate void ClickNodeHandler(BattleActorNode node);
    public static ClickNodeHandler? OnClickNodeHandler;
}
