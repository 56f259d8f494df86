/*
 * Ends a battle from a button, switching the state to GameOver before the host hears the result.
 */
namespace TraxenEnter;

public class BattleWindow : BaseWindowWrapper<BattleWindow>
{
    /// <summary>For buttons that end the level.</summary>
    public void End(bool won)
    {
        GameStateMgr.Instance.SwitchState(GameState.GameOver);
        if (won) TraxenEnter.Instance.Finish();
        else TraxenEnter.Instance.Fail();
    }
}
