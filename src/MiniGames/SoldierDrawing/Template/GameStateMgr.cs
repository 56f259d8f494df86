/*
 * Starts the battle through BattleMgr and logs a reminder when SameState is called.
 */
namespace TraxenEnter;

public class GameStateMgr : GameStateMgr<GameStateMgr, GameState, TraxenEnter>
{
    protected override void SameState() => Log.Info("The Same State, Please Check Code");
    protected override void StartBattle() => BattleMgr.Instance.StartBattle();
}
